namespace Tharn.Meta;

/// <summary>Counts a player's rewarded videos at one place. It starts anew each day, or some time after its first video.</summary>
public sealed class VideoViewCounter(BundleUnion attributes, BundlePath countPath, BundlePath resetAtPath)
{
    /// <summary>Stands for a counter that was never reset.</summary>
    public static readonly DateTimeOffset DefaultLastResetAt = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private readonly IntProperty _count = new(attributes, countPath, 0);
    private readonly DateTimeProperty _lastResetAt = new(attributes, resetAtPath, DefaultLastResetAt);

    public int Count => _count.Get();

    public DateTimeOffset LastResetAt => _lastResetAt.Get();

    /// <summary>The first view after a reset says when the count began.</summary>
    public void Add(DateTimeOffset now)
    {
        if (Count == 0) _lastResetAt.Set(now.ToUniversalTime());
        _count.Inc(1);
    }

    /// <summary>Before the time of day, the day is still yesterday's.</summary>
    public void ResetDaily(DateTimeOffset now, TimeSpan timeOfDay)
    {
        var dayBegan = new DateTimeOffset((now.UtcDateTime - timeOfDay).Date, TimeSpan.Zero) + timeOfDay;
        Observation.ChangesAt(dayBegan.AddDays(1));
        if (LastResetAt < dayBegan) Reset(now);
    }

    public void ResetAfter(TimeSpan period, DateTimeOffset now)
    {
        if ((LastResetAt + period).IsOver(now)) Reset(now);
    }

    public TimeSpan TimeTillReset(TimeSpan period, DateTimeOffset now)
    {
        var left = LastResetAt + period - now;
        return left > TimeSpan.Zero ? left : TimeSpan.Zero;
    }

    private void Reset(DateTimeOffset now)
    {
        if (Count == 0) return;
        _count.Set(0);
        _lastResetAt.Set(now.ToUniversalTime());
    }
}
