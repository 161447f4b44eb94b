namespace Tharn.Meta;

/// <summary>Counts the videos that a player watched for offers: among all videos of the day, or by themselves.</summary>
public sealed class OfferVideoAd(OfferVideoAdSettings settings, ProfileUnion profile, VideoAdGlobal videoAdGlobal)
{
    private readonly VideoViewCounter _views = VideoViewCounter.Lasting(
        profile.Attributes, "ad/offer/view_count", "ad/offer/reset_at", settings.ResetPeriod);

    public string Placement => settings.Placement;

    public int AvailableViewCount => settings.LimitAffectsByGlobalLimit
        ? Math.Max(0, videoAdGlobal.ViewsLeft)
        : settings.ViewLimit.GetOrElse(int.MaxValue) - _views.Count;

    /// <summary>A common limit of 0 is one that nobody has set: it holds back no offer.</summary>
    public bool IsLimitReachedAt(DateTimeOffset now) => settings.LimitAffectsByGlobalLimit
        ? videoAdGlobal.MaxViewCount.GetOrElse(0) > 0 && videoAdGlobal.IsLimitReachedAt(now)
        : settings.ViewLimit.TryGetValue(out var limit) && _views.CountAt(now) >= limit;

    public void RegisterView(DateTimeOffset now)
    {
        if (settings.LimitAffectsByGlobalLimit) videoAdGlobal.VideoAdViewed(now);
        else _views.Add(now);
    }

    public void TryReset(DateTimeOffset now) => _views.TryReset(now);
}
