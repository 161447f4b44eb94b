namespace Tharn.Meta;

/// <summary>The lobby's cinema: each video opens the same loot box.</summary>
public sealed class CinemaVideoAd(ProfileUnion profile, CinemaVideoAdSettings settings, VideoAdGlobal globalVideoAd)
{
    private readonly VideoViewCounter _views = new(profile.Attributes, "ad/cinema/view_count", "ad/cinema/reset_at");

    public int ViewCount => _views.Count;

    public CinemaVideoAdSettings Settings => settings;

    public int AvailableViewCount
    {
        get
        {
            var own = settings.ViewLimit - ViewCount;
            return settings.LimitAffectsByGlobalLimit && globalVideoAd.MaxViewCount.TryGetValue(out var limit)
                ? Math.Max(0, Math.Min(limit - globalVideoAd.ViewCount, own))
                : own;
        }
    }

    /// <summary>Nothing while there is nothing to reset.</summary>
    public Option<TimeSpan> TimeToReset(DateTimeOffset now) =>
        ViewCount == 0 ? default : Option.Some(_views.TimeTillReset(settings.ViewLimitResetTime, now));

    public bool IsVideoAdLimitReached() =>
        (settings.LimitAffectsByGlobalLimit && globalVideoAd.IsLimitReached) || ViewCount >= settings.ViewLimit;

    public void RegisterViewAndGrantRewards(
        LootBoxManager lootBoxManager, IQuestCounters questCounters, ITharnAnalytics analytics, DateTimeOffset now)
    {
        if (IsVideoAdLimitReached()) throw new TharnException("Can't grant cinema reward, because view limit is reached.");
        _views.Add(now);
        if (settings.LimitAffectsByGlobalLimit) globalVideoAd.VideoAdViewed(now);
        lootBoxManager.Open(settings.Content.Id, analytics, questCounters, removeJokers: true, null);
    }

    public void TryReset(DateTimeOffset now) => _views.ResetAfter(settings.ViewLimitResetTime, now);
}
