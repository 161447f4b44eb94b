namespace Nexarch.TestGame;

/// <summary>Stands still until a test turns it, so that nothing is ever late by chance.</summary>
public sealed class TurnedClock : TimeProvider
{
    private long _now;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => Interlocked.Read(ref _now);

    public void Turn(double seconds) => Interlocked.Add(ref _now, TimeSpan.FromSeconds(seconds).Ticks);
}
