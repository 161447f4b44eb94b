/*
 * Turns a stopwatch, running since construction, into the steps and sums that a frame reads.
 * UpdateCurrentTime must run once per frame: between its calls only ElapsedMilliseconds moves on
 * by itself, so readers within a frame agree.
 */
using System.Diagnostics;

namespace Engine;

/// <summary>Real time. Its scale is also the frame clock's, so that animations slow down with the game.</summary>
public sealed class EngineTimeService : ITimeService
{
    private readonly Stopwatch _sw = Stopwatch.StartNew();
    private double _prevTime;
    private double _timeScale = 1;

    public EngineTimeService() => _prevTime = _sw.Elapsed.TotalSeconds;

    public double TimeScale
    {
        get => _timeScale;
        set
        {
            _timeScale = value;
            Runtime.Current.Clock.TimeScale = (float)value;
        }
    }

    /// <summary>Scaled seconds of the last update.</summary>
    public double DeltaTime { get; private set; }

    public double UnscaledDeltaTime { get; private set; }

    public double ScaledTime { get; private set; }

    public double UnscaledTime { get; private set; }

    public long ElapsedMilliseconds => _sw.ElapsedMilliseconds;

    public void UpdateCurrentTime()
    {
        var now = _sw.Elapsed.TotalSeconds;
        UnscaledDeltaTime = now - _prevTime;
        // The scale in force now applies to the whole step since the last update.
        DeltaTime = UnscaledDeltaTime * _timeScale;
        ScaledTime += DeltaTime;
        // Taken from the stopwatch rather than summed, so rounding errors don't pile up.
        UnscaledTime = _prevTime = now;
    }

    public void ResetScaledTime() => ScaledTime = UnscaledTime;
}
