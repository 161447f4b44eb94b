using System.Globalization;

namespace Backend.Clients;

/// <summary>How many connections a process can bear.</summary>
public static class Capacity
{
    /// <summary>For the program, its database and its logs. Without them it could store nothing, and soon not go on at all.</summary>
    private const int KeptFiles = 512;

    /// <summary>With room for what its player does.</summary>
    private const int BytesForEach = 200 * 1024;

    /// <summary>Other systems than Linux let a .NET process open at least so many.</summary>
    private const int UsualLimit = 10_000;

    /// <summary>Each is a file, and all of them together may take half of the memory.</summary>
    /// <exception cref="IOException">There is room for none.</exception>
    public static int CountConnections()
    {
        var files = ReadFileLimit("/proc/self/limits");
        if (files <= KeptFiles)
        {
            throw new IOException(
                $"A backend needs {KeptFiles} files for itself and one for each client, and this one may open {files}: raise \"ulimit -Hn\".");
        }

        var memory = GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / 2 / BytesForEach;
        return (int)Math.Clamp(files - KeptFiles, 1, Math.Max(memory, 1));
    }

    /// <summary>The line is "Max open files", the limit that holds, and the highest that the process may choose.</summary>
    private static long ReadFileLimit(string file)
    {
        const string Name = "Max open files";
        if (!File.Exists(file)) return UsualLimit;
        var line = File.ReadLines(file).First(line => line.StartsWith(Name, StringComparison.Ordinal));
        var value = line[Name.Length..].Split(' ', StringSplitOptions.RemoveEmptyEntries)[0];
        return long.TryParse(value, CultureInfo.InvariantCulture, out var limit) ? limit : int.MaxValue;
    }
}
