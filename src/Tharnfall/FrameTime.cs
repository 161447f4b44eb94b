using Engine;

namespace Tharnfall;

/// <summary>Game time that follows the frames, however slow they are drawn.</summary>
internal sealed class FrameTime(FrameClock clock) : ITimeService
{
    public double TimeScale
    {
        get => clock.TimeScale;
        set => clock.TimeScale = (float)value;
    }

    public double UnscaledDeltaTime => clock.UnscaledDeltaTime;

    public double ScaledTime => clock.Time;

    public double UnscaledTime => clock.UnscaledTime;

    public long ElapsedMilliseconds => (long)(clock.UnscaledTime * 1000);

    /// <summary>The frame clock has gone on by itself.</summary>
    public void UpdateCurrentTime()
    {
    }

    public void ResetScaledTime()
    {
    }
}
