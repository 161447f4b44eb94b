using Engine;

namespace Tharnfall;

/// <summary>Game time that follows the frames, however slow they are drawn.</summary>
internal sealed class FrameTime(FrameClock clock) : ITime
{
    public double TimeScale { get; set; } = 1;

    public double UnscaledDeltaTime => clock.UnscaledDeltaTime;

    public double ScaledTime => clock.Time;

    public double UnscaledTime => clock.UnscaledTime;

    public long ElapsedMilliseconds => (long)(clock.UnscaledTime * 1000);

    public void ResetScaledTime()
    {
    }
}
