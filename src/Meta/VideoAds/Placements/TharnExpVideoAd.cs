/*
 * Gives a chosen creature experience for a watched video and counts the view, against its own
 * limit and, where the settings say so, the common one.
 */
namespace Tharn.Meta;

/// <summary>Videos that train a creature of the player's choice.</summary>
public sealed class TharnExpVideoAd(ProfileUnion profile, TharnExpVideoAdSettings settings, VideoAdGlobal globalVideoAd) : VideoAdPlacement(
    VideoViewCounter.Lasting(profile.Attributes, "ad/exp/view_count", "ad/exp/reset_at", settings.ViewLimitResetTime),
    Option.Some(settings.ViewLimit), globalVideoAd, settings.LimitAffectsByGlobalLimit)
{
    /// <summary>
    /// The lower of both limits where both apply: 10 in common and 3 of its own give 3.
    /// </summary>
    public int MaxViewCount => settings.LimitAffectsByGlobalLimit && All.MaxViewCount.TryGetValue(out var limit)
        ? Math.Min(limit, settings.ViewLimit)
        : settings.ViewLimit;

    public TharnExpVideoAdSettings Settings => settings;

    public void RegisterViewAndGrantExp(TharnInventory inventory, ITharnAnalytics analytics, ItemId tharnId, DateTimeOffset now)
    {
        if (IsVideoAdLimitReached()) throw new TharnException("Can't grant exp to tharn, because view limit is reached.");
        // Goes before the count, so that a creature it throws on costs no view.
        inventory.GetTharn(tharnId).AddExp(settings.ExpAmount, analytics);
        CountView(now);
    }
}
