using Nexarch.Domain;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.News;

namespace Client.Content;

/// <summary>A news item of the catalog, read from its attributes. What it leaves out is empty, zero or off.</summary>
public sealed class NewsData(NewsItem data)
{
    public string Id { get; } = data.Id.ToString();

    /// <summary>Finds its templates in the <see cref="NewsDb"/>.</summary>
    public string? DbId { get; } = data.Attributes.GetString("dbid", null);

    public string? Title { get; } = data.Attributes.GetString("title", null);

    public string? SubTitle { get; } = data.Attributes.GetString("subtitle", null);

    public string? DescriptionPopup { get; } = data.Attributes.GetString("bodypopup", null);

    public string? DescriptionInbox { get; } = data.Attributes.GetString("bodyinbox", null);

    public DateTimeOffset StartTime { get; } = GetTime(data, "starttime");

    public DateTimeOffset FinishTime { get; } = GetTime(data, "finishtime");

    public string? Link { get; } = data.Attributes.GetString("link", null);

    public int BattlesMin { get; } = data.Attributes.GetInt("battlesmin", 0);

    public bool InboxTab { get; } = data.Attributes.GetBool("inboxtab", false);

    public int ViewCount { get; } = data.Attributes.GetInt("viewcount", 0);

    public TimeSpan ViewPeriod { get; } = data.Attributes.GetTimeSpanWithConversion("viewperiod", TimeSpan.Zero);

    public int PlayerLevelMin { get; } = data.Attributes.GetInt("playerlevelmin", 0);

    public string? RequiredAppVersion { get; } = data.Attributes.GetString("requiredappversion", null);

    public int Priority { get; } = data.Attributes.GetInt("priority", 0);

    public int UiOrder { get; } = data.Attributes.GetInt("uiorder", 0);

    public bool IsEnabled { get; } = data.Attributes.GetBool("isenabled", false);

    /// <summary>Written as a moment or as ticks, also as few as fit into an int, which can't be read as a moment.</summary>
    private static DateTimeOffset GetTime(NewsItem item, BundlePath path) =>
        new(item.Attributes.GetLong(path, 0), TimeSpan.Zero);
}
