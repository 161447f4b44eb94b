using System.Diagnostics;
using Engine;
using Tharn.Common.Logger;

namespace Client.Diagnostics;

/// <summary>
/// Measures from one place of the code to another, in frames and milliseconds, and writes both to the log. For as long as somebody looks
/// for something.
/// </summary>
public static class TimeLog
{
    private static readonly Dictionary<string, (int Frame, long Started)> Cache = [];

    private static int Frame => Runtime.Current.Clock.Frame;

    /// <exception cref="ArgumentException">It is running already.</exception>
    public static void Start(string id)
    {
        Cache.Add(id, (Frame, Stopwatch.GetTimestamp()));
        Log.Info($"****************TimeLog ID: {id} Start frame: {Frame}");
    }

    public static void Finish(string id)
    {
        if (!Cache.Remove(id, out var start))
        {
            Log.Error($"No timer with id {id} was started!");
            return;
        }

        var duration = Math.Ceiling(Stopwatch.GetElapsedTime(start.Started).TotalMilliseconds);
        Log.Info($"****************TimeLog ID: {id} Finish frame: {Frame} Frames: {Frame - start.Frame} Duration: {duration} ms");
    }
}
