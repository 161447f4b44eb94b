namespace Session.Preferences;

/// <summary>Which news the player has seen.</summary>
public interface INewsData
{
    bool ContainsNewsData(string newsId);

    /// <summary>Null for news that never came up.</summary>
    NewsSaveData? GetNewsSaveData(string newsId);

    /// <param name="showed">It counts as a view; otherwise only its time is kept.</param>
    void SaveNewsData(string newsId, DateTimeOffset time, bool showed);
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
    public bool ContainsNewsData(string newsId) => Data.NewsData.NewsLastShownTimes.ContainsKey(newsId);

    public NewsSaveData? GetNewsSaveData(string newsId) => Data.NewsData.NewsLastShownTimes.GetValueOrDefault(newsId);

    public void SaveNewsData(string newsId, DateTimeOffset time, bool showed)
    {
        var views = GetNewsSaveData(newsId) ?? (Data.NewsData.NewsLastShownTimes[newsId] = new NewsSaveData());
        views.LastShownTime = time;
        if (showed) views.ViewCount++;
        Save();
    }
}
