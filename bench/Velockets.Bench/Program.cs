using System.Diagnostics;
using Velockets.Bench;

const int Rounds = 5;
const int WarmUp = 1000;
const int Measured = 2000;

// Messages on their way at once: enough to keep every thread busy, few enough for the system's buffers.
const int Window = 4000;

(string Name, bool Reliable, double Loss)[] lines =
    [("unreliable", false, 0), ("reliable", true, 0), ("reliable, 5 % lost", true, 0.05)];
Func<double, ILibrary>[] libraries = [loss => new LiteNetLibPair(loss), loss => new VelocketsPair(loss)];
var only = args.FirstOrDefault(arg => !arg.StartsWith('-'));
var showThreads = args.Contains("--threads");

Console.WriteLine(
    $"{Traffic.MessageSize}-byte messages from a client to a server over loopback, both ends in this process;"
    + $" the middle of {Rounds} rounds.");
Console.WriteLine(
    $"{"",-20}{"library",-11}{"messages/s",12}{"CPU us/message",16}{"cores",7}{"allocated/message",19}{"repeated",10}");
foreach (var (name, reliable, loss) in lines.Where(line => only == null || line.Name == only))
{
    // The libraries take turns, so that a busy moment of the machine meets both.
    var results = libraries.Select(_ => new List<Result>()).ToArray();
    for (var round = 0; round < Rounds; round++)
    {
        for (var i = 0; i < libraries.Length; i++)
        {
            using var library = libraries[i](loss);
            results[i].Add(Measure(library, reliable));
        }
    }

    foreach (var result in results.Select(rounds => rounds.OrderBy(round => round.CpuPerMessage).ElementAt(Rounds / 2)))
    {
        Console.WriteLine(
            $"{name,-20}{result.Library,-11}{result.Rate,12:N0}{result.CpuPerMessage,16:N2}{result.Cores,7:N2}"
            + $"{result.Allocated,19:N2}{result.Repeated,10:P1}");
        foreach (var (thread, program, system) in showThreads ? result.Threads : [])
            Console.WriteLine($"{"",20}{thread,-16} program {program,6:N2} us/message, system {system,6:N2}");
    }
}

static Result Measure(ILibrary library, bool reliable)
{
    var traffic = new Traffic();
    Run(library, traffic, reliable, WarmUp);

    using var process = Process.GetCurrentProcess();
    var threadsBefore = ThreadTimes.Read();
    var cpuBefore = process.TotalProcessorTime;
    var allocatedBefore = GC.GetTotalAllocatedBytes();
    var (receivedBefore, repeatedBefore) = (traffic.Received, traffic.Repeated);
    var time = Stopwatch.StartNew();
    Run(library, traffic, reliable, Measured);
    var seconds = time.Elapsed.TotalSeconds;
    var allocated = GC.GetTotalAllocatedBytes() - allocatedBefore;
    process.Refresh();
    var cpu = process.TotalProcessorTime - cpuBefore;
    double received = traffic.Received - receivedBefore;
    var threads = ThreadTimes.Read()
        .Select(now => (now.Key, Now: now.Value, Before: threadsBefore.GetValueOrDefault(now.Key)))
        .Select(thread => (
            thread.Key,
            (thread.Now.Program - thread.Before.Program) * 1e6 / received,
            (thread.Now.System - thread.Before.System) * 1e6 / received))
        .Where(thread => thread.Item2 + thread.Item3 > 0.02)
        .ToArray();
    return new Result(
        library.Name,
        received / seconds,
        cpu.TotalMicroseconds / received,
        cpu.TotalSeconds / seconds,
        allocated / received,
        (traffic.Repeated - repeatedBefore) / received,
        threads);
}

static void Run(ILibrary library, Traffic traffic, bool reliable, int milliseconds)
{
    const int Batch = 200;
    const int LostAfter = 50;
    var time = Stopwatch.StartNew();
    var lastArrival = 0L;
    while (time.ElapsedMilliseconds < milliseconds)
    {
        var free = (int)Math.Min(Batch, Window - traffic.OnTheWay);
        if (free > 0) library.Send(traffic, free, reliable);

        var received = traffic.Received;
        library.Receive(traffic);
        if (traffic.Received > received)
        {
            lastArrival = time.ElapsedMilliseconds;
        }
        else if (!reliable && time.ElapsedMilliseconds - lastArrival > LostAfter)
        {
            traffic.GiveUp();
            lastArrival = time.ElapsedMilliseconds;
        }
        else if (free <= 0)
        {
            Thread.Yield();
        }
    }
}

internal sealed record Result(
    string Library,
    double Rate,
    double CpuPerMessage,
    double Cores,
    double Allocated,
    double Repeated,
    (string Name, double Program, double System)[] Threads);
