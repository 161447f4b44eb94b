namespace Engine;

/// <summary>
/// Simulated time that moves a twentieth of a second with every update, for servers and bots that run as fast as they can.
/// </summary>
public sealed class SpeedUpTimeService : ITimeService
{
    /// <summary>The step as single precision has it; running sums are compared with recorded ones.</summary>
    private const double Step = 0.05f;

    private double _prevTime;

    public double TimeScale { get; set; } = 1;

    /// <summary>Scaled seconds of the last update.</summary>
    public double DeltaTime { get; private set; }

    public double UnscaledDeltaTime { get; private set; }

    public double ScaledTime { get; private set; }

    public double UnscaledTime { get; private set; }

    /// <summary>In whole seconds.</summary>
    public long ElapsedMilliseconds => double.IsInfinity(_prevTime) ? 0 : (long)_prevTime * 1000;

    public void UpdateCurrentTime()
    {
        DeltaTime = TimeScale * Step;
        UnscaledDeltaTime = Step;
        ScaledTime += TimeScale * Step;
        UnscaledTime = _prevTime += Step;
    }

    public void ResetScaledTime() => ScaledTime = UnscaledTime;
}
