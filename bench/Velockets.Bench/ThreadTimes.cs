using System.Globalization;

namespace Velockets.Bench;

/// <summary>Processor time by thread name, in the program and in the system, as Linux counts it.</summary>
internal static class ThreadTimes
{
    private const double TicksPerSecond = 100;

    public static Dictionary<string, (double Program, double System)> Read()
    {
        var times = new Dictionary<string, (double Program, double System)>();
        if (!OperatingSystem.IsLinux()) return times;

        foreach (var thread in Directory.GetDirectories("/proc/self/task"))
        {
            try
            {
                var stat = File.ReadAllText(Path.Combine(thread, "stat"));
                var nameEnd = stat.LastIndexOf(')');
                var name = stat[(stat.IndexOf('(') + 1)..nameEnd];
                var fields = stat[(nameEnd + 2)..].Split(' ');
                var known = times.GetValueOrDefault(name);
                times[name] = (known.Program + Seconds(fields[11]), known.System + Seconds(fields[12]));
            }
            catch (IOException)
            {
                // The thread has ended meanwhile.
            }
        }

        return times;
    }

    private static double Seconds(string ticks) => double.Parse(ticks, CultureInfo.InvariantCulture) / TicksPerSecond;
}
