using Client.Lobby;
using Client.Tutorials;
using Engine;
using Tharn.Content;

namespace Tharnfall.Tests;

public sealed class LobbyHintTests
{
    /// <summary>Where nothing is that comes and goes: no offers, no videos of its own.</summary>
    [Fact]
    public void WhatTheLobbyPointsAtIsThere()
    {
        using var screens = new StagedScreens();
        var lobby = screens.Stage.Open<ILobbyWindow>();
        foreach (var type in Enum.GetValues<TutorialFlagType>())
        {
            // The season's tile is there whenever it has rewards.
            if (type is TutorialFlagType.SeasonReward or TutorialFlagType.PremiumSeasonReward) continue;
            var hint = new TutorialFlag(new FlagData { Type = type });
            lobby.ShowTutorialFlag(hint, isNewcomer: false);
            Assert.True(!hint.IsShown || screens.UiRoot.GetComponentInChildren<TutorialButtonWidget>() is not null, $"{type} points at nothing");
            lobby.HideAllTutorialFlags();
        }
    }

    [Fact]
    public void WhatIsSaidBeforeTheFirstBattleCoversNoButton()
    {
        using var screens = new StagedScreens();
        var lobby = screens.Stage.Open<ILobbyWindow>();
        var squads = screens.UiRoot.GetComponentInChildren<PlayButtonWidget>()!.Squads;
        lobby.ShowTutorialFlag(new TutorialFlag(new FlagData { Type = TutorialFlagType.ToBattle }), isNewcomer: true);
        screens.Wait(1);
        var words = screens.UiRoot.GetComponentsInChildren<Text>().Single(static text => text.Value == "Your first battle").Rect!.ScreenBounds;
        // But the court, which fills the window.
        var buttons = screens.UiRoot.GetComponentsInChildren<Button>().Where(static button => button.IsActiveAndEnabled)
            .Select(static button => button.Rect!.ScreenBounds).Where(static button => button.X > 0);
        Assert.DoesNotContain(
            buttons, button => button.X < words.Z && button.Z > words.X && button.Y < words.W && button.W > words.Y);
        lobby.HideAllTutorialFlags();
        Assert.True(squads.IsActiveAndEnabled);
    }

    [Fact]
    public void WhileASlotIsPointedAtNothingElseCalls()
    {
        using var screens = new StagedScreens();
        var lobby = screens.Stage.Open<ILobbyWindow>();
        lobby.Slots.FillSlots(SampleInventory.Create(screens.Stage.Game.Catalog).DropTeam);
        lobby.ShowTutorialFlag(new TutorialFlag(new FlagData { Type = TutorialFlagType.TharnLevelUp }), isNewcomer: false);
        lobby.SetFeedbackTooltip(true);
        Assert.DoesNotContain(screens.UiRoot.GetComponentsInChildren<Text>(), static text => text.Value == "Tell us what you think");
        lobby.HideAllTutorialFlags();
        Assert.Contains(screens.UiRoot.GetComponentsInChildren<Text>(), static text => text.Value == "Tell us what you think");
    }

    [Fact]
    public void WordsAboveTheLastSlotStayInTheWindow()
    {
        using var screens = new StagedScreens();
        screens.Stage.Open<ILobbyWindow>().Slots.FillSlots(SampleInventory.Create(screens.Stage.Game.Catalog).DropTeam);
        var row = screens.UiRoot.GetComponentInChildren<SlotsWidget>()!;
        row.ShowTooltip(row.Slots[^1], "tutorial.meta.improvetharn");
        screens.Wait(1);
        var words = ((RectTransform)row.TutorialTooltip!.Transform).ScreenBounds;
        Assert.InRange(words.Z, words.X + 1, screens.Runtime.Screen.Size.X);
    }
}
