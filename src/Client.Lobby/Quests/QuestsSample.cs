using Client.Samples;
using Client.Screens;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The quests of a day, one of them done.</summary>
public sealed class QuestsSample : ScreenSample
{
    public override bool IsOverLobby => true;

    public override void Show(SampleStage stage)
    {
        var (window, now) = (stage.Open<IQuestsWindow>(), DateTimeOffset.UtcNow);
        SampleBar.Show(stage, "quests.header");
        window.SetData(
            [new QuestTab("a", "today", true), new QuestTab("b", "season", true), new QuestTab("c", "first", false),
                new QuestTab("d", "always", false)], "a",
            new QuestGroupHeader((1, 4), now.AddDays(6.98), 1),
            [
                Make(17, 5, 5, null, isDone: true), Make(12, 1, 2, null, isNew: true), Make(27, 147400, 150000, now.AddDays(6.98)),
                Make(13, 3, 10, null, hasLink: true), Make(11, 0, 2, null),
            ],
            stage.Make<ICommonTooltipPopup>());
        window.Update(now);
        window.PointToReward();
    }

    private static QuestRow Make(
        int id, int value, int target, DateTimeOffset? end, bool isDone = false, bool isNew = false, bool hasLink = false) =>
        new(
            $"quest{id}", "a", null, id, value, target, isDone, hasLink, end, isNew, id < 13 ? "Common" : id < 18 ? "Rare" : "Epic",
            [BattlePassPointsRewardContent.Create(id * 10),
                CurrencyRewardContent.Create(id % 2 == 0 ? TharnCurrency.Hard : TharnCurrency.Soft, id * 5)]);
}
