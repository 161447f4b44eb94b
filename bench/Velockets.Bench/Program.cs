using System.Diagnostics;
using Velockets.Bench;

const int WarmUp = 2000;
const int Measured = 5000;

// Messages on their way at once: enough to keep every thread busy, few enough for the system's buffers.
var numbers = args.Where(arg => int.TryParse(arg, out _)).Select(int.Parse).ToArray();
int[] windows = numbers.Length > 0 ? numbers : [1000, 4000];
var showThreads = args.Contains("--threads");

Console.WriteLine($"{Traffic.MessageSize}-byte messages from a client to a server over loopback; both ends in this process.");
Console.WriteLine(
    $"{"",-20}{"window",7}  {"library",-11}{"messages/s",12}{"CPU us/message",16}{"cores",7}{"allocated/message",19}{"repeated",10}");
foreach (var (name, reliable, loss) in new[] { ("unreliable", false, 0.0), ("reliable", true, 0.0), ("reliable, 5 % lost", true, 0.05) })
{
    foreach (var window in windows)
    {
        foreach (var create in new Func<double, ILibrary>[] { loss => new LiteNetLibPair(loss), loss => new VelocketsPair(loss) })
        {
            using var library = create(loss);
            var traffic = new Traffic();
            Run(library, traffic, window, reliable, WarmUp);

            using var process = Process.GetCurrentProcess();
            var threads = ThreadTimes.Read();
            var cpu = process.TotalProcessorTime;
            var allocated = GC.GetTotalAllocatedBytes();
            var before = (traffic.Received, traffic.Repeated);
            var time = Stopwatch.StartNew();
            Run(library, traffic, window, reliable, Measured);
            var seconds = time.Elapsed.TotalSeconds;
            allocated = GC.GetTotalAllocatedBytes() - allocated;
            process.Refresh();
            var used = process.TotalProcessorTime - cpu;
            var received = traffic.Received - before.Received;

            Console.WriteLine(
                $"{name,-20}{window,7}  {library.Name,-11}{received / seconds,12:N0}{used.TotalMicroseconds / received,16:N2}"
                + $"{used.TotalSeconds / seconds,7:N2}{(double)allocated / received,19:N2}"
                + $"{(traffic.Repeated - before.Repeated) / (double)received,10:P1}");
            if (showThreads)
            {
                foreach (var (thread, (program, system)) in ThreadTimes.Read())
                {
                    var (programBefore, systemBefore) = threads.GetValueOrDefault(thread);
                    if (program + system - programBefore - systemBefore > 0.1)
                    {
                        Console.WriteLine(
                            $"{"",30}{thread,-16} program {(program - programBefore) * 1e6 / received,6:N2} us/message,"
                            + $" system {(system - systemBefore) * 1e6 / received,6:N2}");
                    }
                }
            }
        }
    }
}

static void Run(ILibrary library, Traffic traffic, int window, bool reliable, int milliseconds)
{
    const int Batch = 200;
    var time = Stopwatch.StartNew();
    var lastArrival = 0L;
    while (time.ElapsedMilliseconds < milliseconds)
    {
        var free = (int)Math.Min(Batch, window - traffic.OnTheWay);
        if (free > 0)
        {
            library.Send(traffic, free, reliable);
        }

        var received = traffic.Received;
        library.Receive(traffic);
        if (traffic.Received > received)
        {
            lastArrival = time.ElapsedMilliseconds;
        }
        else if (!reliable && time.ElapsedMilliseconds - lastArrival > 50)
        {
            traffic.GiveUp();
        }
        else if (free <= 0)
        {
            Thread.Yield();
        }
    }
}
