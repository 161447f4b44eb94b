using Client.Lobby;
using Client.Tutorials;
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
}
