using System.Globalization;
using Engine;

namespace Client.Tools;

/// <summary>
/// Writes results as lines that can be compared with those of another build: benchmark, content, frames, rate and milliseconds.
/// </summary>
public static class BenchmarkReport
{
    public const string Folder = "BenchmarkResults";

    public static string Format(IEnumerable<BenchmarkResult> results) => string.Concat(results
        .OrderBy(result => result.Benchmark, StringComparer.Ordinal).ThenBy(result => result.Content, StringComparer.Ordinal)
        .Select(result => string.Create(
            CultureInfo.InvariantCulture, $"{result.Benchmark},{result.Content},{result.Frames:D},{result.Fps:F2},{result.Time:F2}\n")));

    /// <summary>Into the clipboard, and into a file of this moment.</summary>
    public static void CopyAndSave(IEnumerable<BenchmarkResult> results)
    {
        var text = Format(results);
        Runtime.Current.Outside.Clipboard = text;
        try
        {
            var folder = Directory.CreateDirectory(Path.Combine(Device.PersistentFolder, Folder)).FullName;
            File.WriteAllText(Path.Combine(folder, DateTime.Now.ToString("yy_MM_dd_HH_mm_ss", CultureInfo.InvariantCulture) + ".csv"),
                text);
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
        }
    }
}
