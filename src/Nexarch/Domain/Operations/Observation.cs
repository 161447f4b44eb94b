namespace Nexarch.Domain.Model;

/// <summary>
/// What the rules that run on this thread look at, while the engine wants to know: live data reports here what is read of it, and rules
/// ask <c>HasCome</c> instead of comparing with the time. So nobody has to list what a rule depends on.
/// </summary>
public sealed class Observation : IDisposable
{
    [ThreadStatic]
    private static Observation? _current;

    private readonly ObservedThings _things;
    private readonly DateTimeOffset _now;

    public Observation(ObservedThings things, DateTimeOffset now)
    {
        (_things, _now) = (things, now);
        _current = this;
    }

    public static bool IsOn => _current is not null;

    /// <summary>The first moment at which time alone may make the rules decide otherwise.</summary>
    public DateTimeOffset HoldsUntil { get; private set; } = DateTimeOffset.MaxValue;

    /// <param name="thing">The path of an attribute, or the type of the event that would change the thing.</param>
    public static void Saw(object thing) => _current?._things.Add(thing);

    /// <summary>The rules looked at something that is gone with this operation.</summary>
    public static void SawPassingThing() => _current?.HoldsUntil = DateTimeOffset.MinValue;

    public static void ChangesAt(DateTimeOffset moment)
    {
        if (_current is { } current && current._now < moment && moment < current.HoldsUntil) current.HoldsUntil = moment;
    }

    public void Dispose() => _current = null;
}

/// <summary>How rules ask for the time.</summary>
public static class ObservedTime
{
    /// <summary>So much the clocks of several backends may differ.</summary>
    private static readonly TimeSpan Tolerance = TimeSpan.FromHours(1);

    extension(DateTimeOffset moment)
    {
        public bool HasCome(DateTimeOffset now)
        {
            Observation.ChangesAt(moment);
            return now >= moment;
        }

        /// <summary>The moment itself does not count.</summary>
        public bool IsOver(DateTimeOffset now) => moment == DateTimeOffset.MaxValue ? false : moment.AddTicks(1).HasCome(now);

        /// <summary>
        /// Something has happened at this moment, which has not come: the clock was wrong then, and has been put back. Whoever counts from
        /// such a moment would wait until it comes.
        /// </summary>
        public bool WasWrong(DateTimeOffset now) => moment > DateTimeOffset.MinValue + Tolerance && !(moment - Tolerance).HasCome(now);

        /// <summary>Whether so much time has gone by since.</summary>
        public bool IsLongerAgoThan(TimeSpan span, DateTimeOffset now)
        {
            if (span < DateTimeOffset.MaxValue - moment) Observation.ChangesAt(moment + span);

            return now - moment >= span;
        }
    }
}
