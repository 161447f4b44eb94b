using Engine;

namespace Tharn.Net.Gameplay;

/// <summary>The time of one frame, in seconds.</summary>
public readonly record struct TimeData(float UnscaledDeltaTime, double UnscaledRealTimeSinceStartUp, double ScaledRealTimeSinceStartUp)
{
    /// <summary>The share of real time that the game's own time leaves out: 0 as a rule, nearly 1 behind the result.</summary>
    public float Slowdown { get; init; }

    public float ScaledDeltaTime => UnscaledDeltaTime * (1 - Slowdown);

    public static TimeData Of(ITime time) =>
        new((float)time.UnscaledDeltaTime, time.UnscaledTime, time.ScaledTime) { Slowdown = (float)(1 - time.TimeScale) };
}
