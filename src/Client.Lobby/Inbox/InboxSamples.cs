using Client.Content;
using Client.Samples;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.News;

namespace Client.Lobby;

/// <summary>News as the backend sends them.</summary>
internal static class SampleNews
{
    public static readonly NewsData Hailcaller = Make(
        "hailcaller", "The Hailcaller is here", "Folded wings and an eye for distance", "hailcaller");

    public static readonly NewsData Season = Make("season", "A season of storms", "3 days ago", "");

    private static NewsData Make(string id, string title, string subTitle, string dbId) =>
        new(new NewsItem(new NewsItemId(id), new ReadonlyBundle(
            new Dictionary<BundlePath, BundleValue>
            {
                ["title"] = title, ["subtitle"] = subTitle, ["dbid"] = dbId, ["link"] = "https://example.org/",
                ["bodyinbox"] = "It keeps its distance and lets the sky do the work. Try it in every mode this week.",
                ["bodypopup"] = "It keeps its distance and lets the sky do the work. Try it in every mode this week.",
            },
            copyOnWrite: false)));
}

/// <summary>Two news, and a replacement for things that left the game.</summary>
public class InboxSample : ScreenSample
{
    private const string Report =
        "Modules\n<alpha=#e6>Bruiser<alpha=#8c>\nSteady <sprite=9> 4 <sprite=8> <sprite=4> 700\nKeen <sprite=9> 2 <sprite=8> <sprite=6> 5 Strands of Bruiser\n";

    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage) => Show(stage.Make<IInboxWindow>());

    protected virtual void Show(IInboxWindow inbox) => inbox.Show(
        "48201337", [SampleNews.Hailcaller, SampleNews.Season], static _ => true,
        new ShortNewsData(null, "compensation", "Some items have changed", "What you got for them", "",
            "Here is what replaces your old equipment."), Report);
}

/// <summary>What the player got for those things.</summary>
public sealed class InboxReplacementSample : InboxSample
{
    protected override void Show(IInboxWindow inbox)
    {
        base.Show(inbox);
        inbox.ShowCompetitionNews();
    }
}

public sealed class NewsPopupSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage) => stage.Open<INewsPopup>().SetData(SampleNews.Hailcaller);
}
