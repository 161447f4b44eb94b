namespace Tharn.Meta;

/// <summary>Videos that train a creature of the player's choice.</summary>
public sealed class TharnExpVideoAd(ProfileUnion profile, TharnExpVideoAdSettings settings, VideoAdGlobal globalVideoAd)
{
    private readonly VideoViewCounter _views = new(profile.Attributes, "ad/exp/view_count", "ad/exp/reset_at");

    public int ViewCount => _views.Count;

    public int MaxViewCount => settings.LimitAffectsByGlobalLimit && globalVideoAd.MaxViewCount.TryGetValue(out var limit)
        ? Math.Min(limit, settings.ViewLimit)
        : settings.ViewLimit;

    public TharnExpVideoAdSettings Settings => settings;

    /// <summary>Nothing while there is nothing to reset.</summary>
    public Option<TimeSpan> TimeToReset(DateTimeOffset now) => ViewCount == 0 ? default : Option.Some(TimeTillReset(now));

    public TimeSpan TimeTillReset(DateTimeOffset now) => _views.TimeTillReset(settings.ViewLimitResetTime, now);

    public bool IsVideoAdLimitReached() =>
        (settings.LimitAffectsByGlobalLimit && globalVideoAd.IsLimitReached) || ViewCount >= settings.ViewLimit;

    public void RegisterViewAndGrantExp(TharnInventory inventory, ITharnAnalytics analytics, ItemId tharnId, DateTimeOffset now)
    {
        if (IsVideoAdLimitReached()) throw new TharnException("Can't grant exp to tharn, because view limit is reached.");
        inventory.GetTharn(tharnId).AddExp(settings.ExpAmount, analytics);
        _views.Add(now);
        if (settings.LimitAffectsByGlobalLimit) globalVideoAd.VideoAdViewed(now);
    }

    public void TryReset(DateTimeOffset now) => _views.ResetAfter(settings.ViewLimitResetTime, now);
}
