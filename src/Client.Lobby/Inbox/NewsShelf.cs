using Client.Content;
using Engine;
using Nexarch.Domain.Model.News;
using Session.Models;
using Session.Preferences;
using Tharn.Common.Logger;

namespace Client.Lobby;

/// <summary>The backend's news, and which of them this player should see now.</summary>
public sealed class NewsShelf(IMetaData metaData, IPrefsDataProvider preferences)
{
    /// <summary>Before an item's id, for having been read in the inbox: that is no view of its popup.</summary>
    private const string ReadMark = "inbox/";

    private IReadOnlyCollection<NewsItem> _received = [];

    /// <summary>By priority, the smallest first.</summary>
    public IReadOnlyList<NewsData> News
    {
        get
        {
            if (_received == metaData.News) return field;
            _received = metaData.News;
            return field = [.. _received.Where(item => !item.Attributes.IsEmpty).Select(TryRead).OfType<NewsData>()
                .OrderBy(news => news.Priority)];
        }
    } = [];

    /// <summary>What the inbox lists.</summary>
    public IReadOnlyList<NewsData> GetAllActiveNews() =>
        [.. News.Where(news => news.InboxTab && IsEnabled(news)).OrderBy(news => news.UiOrder)];

    /// <summary>What pops up next; null for nothing. Tell <see cref="MarkAsShown"/> when it has.</summary>
    public NewsData? GetFirstEnableNews() => News.FirstOrDefault(news => IsEnabled(news) && IsDue(news));

    public void MarkAsShown(NewsData news) =>
        preferences.AccountData?.NewsData.SaveNewsData(news.Id, metaData.MetaServerTime, showed: true);

    /// <summary>The inbox has entries that the player has not opened it for yet.</summary>
    public bool HasUnread =>
        preferences.AccountData is not null && GetAllActiveNews().Any(IsUnread);

    public bool IsUnread(NewsData news) => preferences.AccountData?.NewsData.ContainsNewsData(ReadMark + news.Id) == false;

    public void MarkAllAsRead()
    {
        if (preferences.AccountData?.NewsData is not { } seen) return;
        foreach (var news in GetAllActiveNews().Where(IsUnread))
            seen.SaveNewsData(ReadMark + news.Id, metaData.MetaServerTime, showed: true);
    }

    /// <summary>Missing and unreadable pieces count as 0.</summary>
    public static bool IsRecentEnough(string version, string? required)
    {
        var (own, least) = (Read(version), Read(required ?? ""));
        for (var index = 0; index < Math.Max(own.Length, least.Length); index++)
        {
            var difference = own.ElementAtOrDefault(index).CompareTo(least.ElementAtOrDefault(index));
            if (difference != 0) return difference > 0;
        }

        return true;

        static int[] Read(string text) => [.. text.Trim().Split('.').Select(piece => int.TryParse(piece, out var number) ? number : 0)];
    }

    /// <summary>Null for a slip of its author's, which costs no other news.</summary>
    private static NewsData? TryRead(NewsItem item)
    {
        try
        {
            return new(item);
        }
        catch (Exception error)
        {
            Log.Warning($"The news {item.Id} can't be read: {error.Message}");
            return null;
        }
    }

    private bool IsEnabled(NewsData news) => news.IsEnabled
        && news.StartTime <= metaData.MetaServerTime && metaData.MetaServerTime <= news.FinishTime
        && metaData.GamesCount >= news.BattlesMin
        && (metaData.LatestPlayerSnapshot?.Profile.Progression.Map(progression => progression.ActualLevel).GetOrElse(0)
            ?? 0) >= news.PlayerLevelMin
        && IsRecentEnough(Device.Version, news.RequiredAppVersion);

    private bool IsDue(NewsData news)
    {
        var views = preferences.AccountData?.NewsData.GetNewsSaveData(news.Id) ?? new NewsSaveData();
        return (news.ViewCount < 0 || views.ViewCount < news.ViewCount) && views.LastShownTime + news.ViewPeriod <= metaData.MetaServerTime;
    }
}
