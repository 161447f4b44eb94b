using Client.Lobby;
using Client.Screens;

namespace Tharnfall.Tests;

public sealed class QuestScreenTests
{
    [Fact]
    public void TheHintIsAtTheQuestThatCanBeCollectedUntilNoneIsLeft()
    {
        using var screens = new StagedScreens();
        var window = screens.Stage.Open<IQuestsWindow>();
        Assert.Equal((true, "done"), Point("begun", "done"));
        Assert.Equal((false, null), Point("begun"));

        (bool, string?) Point(params string[] quests)
        {
            window.SetData(
                [new QuestTab("a", "first", true)], "a", new QuestGroupHeader(null, null, null),
                [.. quests.Select(id => new QuestRow(id, "a", null, 11, 0, 2, id == "done", false, null, false, "Common", []))],
                screens.Stage.Make<ICommonTooltipPopup>());
            window.HideAllTutorialFlags();
            var isLed = window.PointToReward();
            Assert.Equal(isLed, screens.UiRoot.GetComponentInChildren<QuestTutorialTooltipWidget>() is not null);
            var rows = screens.UiRoot.GetComponentsInChildren<QuestBlockWidget>();
            return (isLed, rows.FirstOrDefault(row => row.Tutorial.SceneObject.Active && quests.Contains(row.Quest.Id))?.Quest.Id);
        }
    }
}
