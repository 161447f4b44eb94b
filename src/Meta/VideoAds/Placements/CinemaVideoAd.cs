/*
 * Opens the configured loot box for a watched video and counts the view, against its own limit
 * and, where the settings say so, the common one. The own count starts anew a set time after its
 * first view.
 */
namespace Tharn.Meta;

/// <summary>The lobby's cinema: each video opens the same loot box.</summary>
public sealed class CinemaVideoAd(ProfileUnion profile, CinemaVideoAdSettings settings, VideoAdGlobal globalVideoAd) : VideoAdPlacement(
    VideoViewCounter.Lasting(profile.Attributes, "ad/cinema/view_count", "ad/cinema/reset_at", settings.ViewLimitResetTime),
    Option.Some(settings.ViewLimit), globalVideoAd, settings.LimitAffectsByGlobalLimit)
{
    public CinemaVideoAdSettings Settings => settings;

    public int AvailableViewCount
    {
        get
        {
            // With an own limit of 5 and 2 views, 3 are left; a common limit of 10 with 9 views
            // cuts that to 1.
            var own = settings.ViewLimit - ViewCount;
            return settings.LimitAffectsByGlobalLimit && All.MaxViewCount.TryGetValue(out var limit)
                ? Math.Max(0, Math.Min(limit - All.ViewCount, own))
                : own;
        }
    }

    public void RegisterViewAndGrantRewards(
        LootBoxManager lootBoxManager, IQuestCounters questCounters, ITharnAnalytics analytics, DateTimeOffset now)
    {
        // Stands before the count, so that a refused view changes nothing.
        if (IsVideoAdLimitReached()) throw new TharnException("Can't grant cinema reward, because view limit is reached.");
        CountView(now);
        lootBoxManager.Open(settings.Content.Id, analytics, questCounters, removeJokers: true, null);
    }
}
