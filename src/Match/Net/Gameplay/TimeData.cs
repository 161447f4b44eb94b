using Engine;

namespace Tharn.Net.Gameplay;

/// <summary>The time of one frame, in seconds.</summary>
public readonly record struct TimeData(float UnscaledDeltaTime, double UnscaledRealTimeSinceStartUp, double ScaledRealTimeSinceStartUp)
{
    public static TimeData Of(ITime time) => new((float)time.UnscaledDeltaTime, time.UnscaledTime, time.ScaledTime);
}
