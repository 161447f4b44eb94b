namespace Tharn.Meta;

/// <summary>Counts a player's rewarded videos. It starts anew each day, or some time after its first video.</summary>
public sealed class VideoViewCounter
{
    /// <summary>Stands for a counter that was never reset.</summary>
    private static readonly DateTimeOffset Never = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private readonly IntProperty _count;
    private readonly DateTimeProperty _lastResetAt;
    private readonly TimeSpan _time;
    private readonly bool _isDaily;

    private VideoViewCounter(BundleUnion attributes, BundlePath countPath, BundlePath resetAtPath, TimeSpan time, bool isDaily)
    {
        _count = new IntProperty(attributes, countPath, 0);
        _lastResetAt = new DateTimeProperty(attributes, resetAtPath, Never);
        (_time, _isDaily) = (time, isDaily);
    }

    public int Count => _count.Get();

    /// <summary>None once the time is over, also for a player who is only looked at.</summary>
    public int CountAt(DateTimeOffset now) => IsOver(now) ? 0 : Count;

    /// <param name="begin">The time of day (UTC) at which a day begins.</param>
    public static VideoViewCounter Daily(BundleUnion attributes, BundlePath countPath, BundlePath resetAtPath, TimeSpan begin) =>
        new(attributes, countPath, resetAtPath, begin, isDaily: true);

    /// <param name="period">So long after its first video it starts anew.</param>
    public static VideoViewCounter Lasting(BundleUnion attributes, BundlePath countPath, BundlePath resetAtPath, TimeSpan period) =>
        new(attributes, countPath, resetAtPath, period, isDaily: false);

    /// <summary>The first view after a reset says when the count began.</summary>
    public void Add(DateTimeOffset now)
    {
        if (Count == 0) _lastResetAt.Set(now.ToUniversalTime());
        _count.Inc(1);
    }

    public void TryReset(DateTimeOffset now)
    {
        if (!IsOver(now) || Count == 0) return;
        _count.Set(0);
        _lastResetAt.Set(now.ToUniversalTime());
    }

    /// <summary>Never below zero.</summary>
    public TimeSpan TimeTillReset(DateTimeOffset now)
    {
        var left = (_isDaily ? GetMorning(now).AddDays(1) : _lastResetAt.Get() + _time) - now;
        return left > TimeSpan.Zero ? left : TimeSpan.Zero;
    }

    private bool IsOver(DateTimeOffset now)
    {
        if (_lastResetAt.Get().WasWrong(now)) return true;
        if (!_isDaily) return (_lastResetAt.Get() + _time).IsOver(now);
        var morning = GetMorning(now);
        Observation.ChangesAt(morning.AddDays(1));
        return _lastResetAt.Get() < morning;
    }

    /// <summary>When the present day began: before the time of day, that was yesterday.</summary>
    private DateTimeOffset GetMorning(DateTimeOffset now) => new DateTimeOffset((now.UtcDateTime - _time).Date, TimeSpan.Zero) + _time;
}
