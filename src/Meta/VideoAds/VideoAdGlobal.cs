namespace Tharn.Meta;

/// <summary>A player's rewarded videos of today, over all places that count against the common limit.</summary>
public sealed class VideoAdGlobal(VideoAdGlobalSettings settings, ProfileUnion profile)
{
    private readonly VideoViewCounter _views = VideoViewCounter.Daily(
        profile.Attributes, "video_ad/view_count", "video_ad/reset_at", settings.ResetTime);

    public int ViewCount => _views.Count;

    public Option<int> MaxViewCount => settings.DailyLimit;

    /// <summary>Below zero after the limit was lowered.</summary>
    public int ViewsLeft => settings.DailyLimit.GetOrElse(int.MaxValue) - ViewCount;

    public bool IsLimitReached => settings.DailyLimit.TryGetValue(out var limit) && ViewCount >= limit;

    /// <summary>Knows that a day is over, also for a player who is only looked at.</summary>
    public bool IsLimitReachedAt(DateTimeOffset now) => settings.DailyLimit.TryGetValue(out var limit) && _views.CountAt(now) >= limit;

    public void VideoAdViewed(DateTimeOffset now) => _views.Add(now);

    public void TryReset(DateTimeOffset now) => _views.TryReset(now);
}
