namespace Tharn.Meta;

/// <summary>A place that rewards videos. Where the catalog says so, each counts among all videos of the day too.</summary>
/// <param name="views">This place's own.</param>
/// <param name="viewLimit">Nothing where there is no limit.</param>
/// <param name="all">The videos of the day over all places that count.</param>
/// <param name="countsAmongAll">Stands in the settings of the place.</param>
public abstract class VideoAdPlacement(VideoViewCounter views, Option<int> viewLimit, VideoAdGlobal all, bool countsAmongAll)
{
    public int ViewCount => views.Count;

    protected VideoAdGlobal All => all;

    public bool IsVideoAdLimitReached() =>
        (countsAmongAll && all.IsLimitReached) || (viewLimit.TryGetValue(out var limit) && ViewCount >= limit);

    /// <summary>Nothing while there is nothing to reset.</summary>
    public Option<TimeSpan> TimeToReset(DateTimeOffset now) => ViewCount == 0 ? default : Option.Some(TimeTillReset(now));

    public TimeSpan TimeTillReset(DateTimeOffset now) => views.TimeTillReset(now);

    public void TryReset(DateTimeOffset now) => views.TryReset(now);

    protected void CountView(DateTimeOffset now)
    {
        views.Add(now);
        if (countsAmongAll) all.VideoAdViewed(now);
    }
}
