namespace Session.Preferences;

/// <summary>Which news the player has seen.</summary>
public interface INewsData
{
    /// <summary>How often, and when for the last time.</summary>
    (int Count, DateTimeOffset Last) GetViews(string newsId);

    void MarkAsShown(string newsId, DateTimeOffset now);
}

/// <summary>The stored form of <see cref="INewsData"/>.</summary>
public sealed class NewsViews
{
    public Dictionary<string, NewsSaveData> NewsLastShownTimes = [];
}

/// <summary>The views of one news item.</summary>
public sealed class NewsSaveData
{
    public int ViewCount;
    public DateTimeOffset LastShownTime;
}

/// <inheritdoc cref="INewsData"/>
public sealed class NewsDataWrapper(PlayerAccountData data, Action<PlayerAccountData> save)
    : RecordWrapper<PlayerAccountData>(data, save), INewsData
{
    public (int Count, DateTimeOffset Last) GetViews(string newsId) =>
        Data.NewsData.NewsLastShownTimes.TryGetValue(newsId, out var views) ? (views.ViewCount, views.LastShownTime) : default;

    public void MarkAsShown(string newsId, DateTimeOffset now)
    {
        Data.NewsData.NewsLastShownTimes[newsId] = new NewsSaveData { ViewCount = GetViews(newsId).Count + 1, LastShownTime = now };
        Save();
    }
}
