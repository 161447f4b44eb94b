using Nexarch.Sandbox;

namespace Backend.Silo;

/// <summary>
/// Orleans's clock, which goes on evenly whatever happens to the machine's. With the machine's own, a clock that was put back by an hour
/// would stop Orleans's timers and keep every new player out for that hour.
/// </summary>
internal sealed class EvenTime : TimeProvider
{
    private readonly ServerTimeFactory _time = new(DateTime.UtcNow);

    public override DateTimeOffset GetUtcNow() => new(_time.UtcNow);
}
