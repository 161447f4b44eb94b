using System.Diagnostics;

namespace Engine;

/// <summary>
/// The time of the current frame, in seconds. Scaled time follows <see cref="TimeScale"/>; unscaled time does not.
/// All values stand still during a frame, except <see cref="RealTime"/>.
/// </summary>
public sealed class FrameClock
{
    /// <summary>In real time, a frame that took longer counts as this long for scaled time, so that a hitch is no jump.</summary>
    public const float LongestDelta = 1f / 3;

    private readonly long _started = Stopwatch.GetTimestamp();
    private double _sceneLoadedAt;

    /// <summary>Counts from 1, so that 0 can mean "never".</summary>
    public int Frame { get; private set; } = 1;

    public float DeltaTime { get; private set; }

    public float UnscaledDeltaTime { get; private set; }

    public double Time { get; private set; }

    public double UnscaledTime { get; private set; }

    public double TimeSinceSceneLoad => Time - _sceneLoadedAt;

    public float TimeScale { get; set; } = 1;

    /// <summary>Seconds since the start, running on within a frame.</summary>
    public double RealTime => Stopwatch.GetElapsedTime(_started).TotalSeconds;

    /// <summary>Frames per second that the process aims at; 0 is as fast as it can.</summary>
    public int TargetRate { get; set; } = 30;

    internal void Advance(double seconds, float longestDelta)
    {
        Frame++;
        UnscaledDeltaTime = (float)seconds;
        UnscaledTime += seconds;
        DeltaTime = Math.Min(UnscaledDeltaTime, longestDelta) * TimeScale;
        Time += DeltaTime;
    }

    internal void SceneLoaded() => _sceneLoadedAt = Time;
}
