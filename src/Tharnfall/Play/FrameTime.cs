using Engine;

namespace Tharnfall.Play;

/// <summary>The frames' own clock as the game wants it: a slow frame is a long one, not a lost one.</summary>
internal sealed class FrameTime(FrameClock clock) : ITime
{
    public double TimeScale { get; set; } = 1;

    public double DeltaTime => clock.DeltaTime;

    public double UnscaledDeltaTime => clock.UnscaledDeltaTime;

    public double ScaledTime => clock.Time;

    public double UnscaledTime => clock.UnscaledTime;

    public long ElapsedMilliseconds => (long)(clock.UnscaledTime * 1000);

    public void ResetScaledTime()
    {
    }
}
