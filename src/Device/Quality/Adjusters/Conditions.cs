using Engine;
using VX.Common.Engine;

namespace VX.QualityManager;

/// <summary>Says whether it is time to change the quality.</summary>
public interface ICondition
{
    bool IsInCondition();
}

public sealed class BoolCondition(bool condition) : ICondition
{
    public bool IsInCondition() => condition;
}

public sealed class FuncCondition(Func<bool>? condition) : ICondition
{
    public bool IsInCondition() => condition?.Invoke() ?? false;
}

/// <param name="targetTime">Seconds.</param>
/// <param name="isLessThan">Before that time; otherwise after it.</param>
public sealed class TimeSinceStartupCondition(float targetTime, bool isLessThan) : ICondition
{
    public bool IsInCondition() => Runtime.Current.Clock.UnscaledTime is var time && (isLessThan ? time < targetTime : time > targetTime);
}

/// <summary>Compares the average of the last frames.</summary>
public sealed class FPSCondition : ICondition
{
    private readonly FPSCounterSingletonBehavior _counter = FPSCounterSingletonBehavior.Instance;
    private readonly int _framesCount;

    /// <param name="isLessThan">Slower than that; otherwise faster.</param>
    public FPSCondition(int framesCount, float targetFps, bool isLessThan) =>
        (_framesCount, TargetFps, IsLessThan) = (framesCount, targetFps, isLessThan);

    public float TargetFps { get; }

    public bool IsLessThan { get; }

    public bool IsInCondition() => _counter.GetAverageFps(_framesCount) is var fps && (IsLessThan ? fps < TargetFps : fps > TargetFps);
}
