using Engine;
using Velockets.Testing;

namespace Match.Tests.Gameplay;

/// <summary>The clock of a client on a simulated line.</summary>
internal sealed class LineTime(SimulatedNetwork network) : ITimeService
{
    public double TimeScale { get; set; } = 1;

    public double UnscaledDeltaTime { get; private set; }

    public double ScaledTime => UnscaledTime;

    public double UnscaledTime { get; private set; }

    public long ElapsedMilliseconds => network.Now;

    public void UpdateCurrentTime()
    {
        var now = network.Now / 1000d;
        UnscaledDeltaTime = now - UnscaledTime;
        UnscaledTime = now;
    }

    public void ResetScaledTime()
    {
    }
}
