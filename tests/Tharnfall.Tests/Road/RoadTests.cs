using System.Numerics;
using Client.Battle;
using Client.Texts;
using Engine;
using Session.Models;
using Tharn.Common;
using Tharn.Meta;
using Tharn.Sim.Systems;
using Tharnfall.Play;

namespace Tharnfall.Tests.Road;

/// <summary>From the start into a match and on into the next, and what a player is left with when the server goes.</summary>
/// <remarks>One player after the other: each is told by his own log how far he has come.</remarks>
[Collection(nameof(RoadTests))]
public sealed class RoadTests
{
    private const string Reconnect = LocalizationKeys.GameReconnectionReconnect;
    private const string Leave = LocalizationKeys.GameReconnectionLeave;
    private const string Gone = LocalizationKeys.GameNotFoundPopupHeader;
    private const string NoServer = "nextmatch.failed.server";
    private const string Play = "nextmatch.play";

    [Fact]
    public void OneLocalMatchLeadsIntoTheNext()
    {
        using var player = new Player(joins: false);
        player.WaitFor("map/basin/name", 2);
        player.Wait(2.5);
        Assert.Null(player.Client.Battle);
        Assert.False(player.SeesScene);
        player.WaitFor(BattleState.TharnSelect);
        Assert.True(player.SeesScene);
        player.GoOnUntil(() => player.MatchCount == 2);
        Assert.Equal(
            [
                "Init", "MetaConnecting", "GdprAgreement", "AdsProviderInit", "LobbyLoading", "NextMatch", "GameMapLoading", "Battle",
                "TharnSelect", "Battle", "Result", "Disposing", "LobbyLoading", "NextMatch", "GameSearching", "GameMapLoading", "Battle",
            ],
            player.Road.Take(17));
        Assert.Equal(2, player.CountEvents("gameplay_model_state_change from=GameInstancePreparingState to=InGameGameplayState"));
        // The session reports it too, for matches on servers.
        Assert.Equal(2, player.CountEvents("matchmaking_funnel step=03-connectedToGame"));
    }

    [Fact]
    public void WhoPlaysAloneGetsTheModeThatHeAsksFor()
    {
        using var player = new Player(
            joins: false, options => options with { Mode = MatchMode.Elimination, Seconds = 0, Players = PlayOptions.UsualPlayers });
        player.Click("lobby.play");
        player.WaitFor(BattleState.TharnSelect, 30);
        Assert.Equal(MatchMode.Elimination, SingletonUtils.GetMatchMode(player.Client.Model!.GameState));
    }

    [Fact]
    public void WhatTheResultsSayIsWhatThePlayerHasThen()
    {
        using var player = new Player(joins: false, options => options with { Seconds = 0, Players = PlayOptions.UsualPlayers });
        player.Click("lobby.play");
        player.GoOnUntil(() => player.IsInCombat);
        var (before, score) = (player.Client.Meta.LatestPlayerSnapshot!, "");
        player.GoOnUntil(
            () =>
            {
                if (player.Client.Model is { GameState.WorldState.TeamScore: var teams })
                    score = string.Join(" : ", teams.Select(static team => (int)team.Row.Score).Order());
                return player.Client.Battle == BattleState.Result;
            },
            seconds: 700);
        player.Wait(3);
        player.Press(Key.Space);
        player.Wait(() =>
        {
            // The backend takes its own time.
            Thread.Sleep(10);
            return player.Sees("tharn.plus.exp");
        });
        player.Wait(2);

        var (after, said) = (player.Client.Meta.LatestPlayerSnapshot!, player.Read().ConvertAll(static text => text.Value));
        var scores = player.Client.Screens.GetComponentsInChildren<TeamMatchResultWidget>().SelectMany(
            static team => team.SceneObject.GetComponentsInChildren<Text>()).Select(static text => int.Parse(text.Value)).Order();
        Assert.Equal(score, string.Join(" : ", scores));
        Assert.Contains(NumericFormatExtension.Format(after.Wallet.Soft - before.Wallet.Soft), said);
        Assert.Contains($"+{after.Profile.League.Rating.Value - before.Profile.League.Rating.Value}", said);
        Assert.Contains(LocalizationWrapper.Localize("tharn.plus.exp", Exp(after) - Exp(before)), said);

        static int Exp(TharnPlayerSnapshot one) => one.Profile.Progression.Map(static progression => progression.Exp).GetOrElse(0);
    }

    [Fact]
    public void AServerThatIsNotThereYetCanBeTriedAgain()
    {
        using var player = new Player(joins: true);
        player.WaitFor(NoServer);
        player.Click(Play);
        player.Click("common.button.cancel");
        player.WaitFor(Play, 1);
        player.StartServer();
        player.Click(Play);
        player.WaitFor(BattleState.TharnSelect);
        Assert.Equal(1, player.MatchCount);
        Assert.True(player.Client.Camera.BattleCamera.IsActiveAndEnabled, "The lobby is seen in place of the battle.");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoCannotComeBackIsAskedAgainAndMayQuit(bool isStoppedPolitely)
    {
        using var player = Player.Join(BattleState.Battle);
        if (isStoppedPolitely) player.Server.Stop();
        else player.Server.Kill();
        player.WaitFor(Reconnect, isStoppedPolitely ? 1 : 15);
        player.Click(Reconnect);
        player.Wait(() => !player.Sees(Leave));
        player.Click(Leave);
        player.Click("nextmatch.quit");
        Assert.True(player.HasQuit);
    }

    [Theory]
    [InlineData(null)]
    [InlineData(BattleState.Battle)]
    public void AServerThatWasStartedAnewSaysThatTheMatchIsGoneAndHasAnother(BattleState? state)
    {
        using var player = Player.Join(state);
        player.Server.Stop();
        player.StartServer();
        player.Click(Reconnect);
        player.WaitFor(Gone);
        Assert.False(player.Sees(LocalizationKeys.GameReconnectionPopupHeader));
        if (state is null) player.Click(LocalizationKeys.CommonButtonOk);
        else player.Press(Key.Escape);
        player.Click(Play);
        player.GoOnUntil(() => player.Client.IsFighting);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheResultNeedsNoServerAndLeadsToTheNextMatchWhereThereIsOne(bool isKilled)
    {
        using var player = Player.Join(BattleState.Result);
        var first = player.Server.Match;
        if (isKilled)
        {
            player.Server.Kill();
            player.Wait(15);
            Assert.Equal(BattleState.Result, player.Client.Battle);
            Assert.False(player.Sees(Reconnect));
        }

        player.GoOnUntil(() => player.Client.Battle is null);
        if (isKilled) player.WaitFor(NoServer);
        else player.WaitFor(BattleState.TharnSelect);
        Assert.True(isKilled || player.Server.Match != first);
    }

    /// <summary>Nobody may be called so shortly. His account was renamed since he began, and he says the old name again.</summary>
    [Fact]
    public void FriendsReadWhatSomebodyCallsHimselfAtTheStart()
    {
        using var player = new Player(joins: true, options => options with { PlayerName = "Al" });
        player.WaitFor(NoServer);
        Assert.Equal("TharnAl", player.Client.Meta.PlayerName);
        var renamed = player.Client.Meta.SetNameAsync("Runa");
        player.Wait(() => renamed.Wait(100));
        player.StartServer();
        player.Click(Play);
        player.WaitFor(BattleState.TharnSelect);
        var model = player.Client.Model!;
        Assert.Equal("TharnAl", model.GameState.WorldState.Client[model.ClientId]!.Name);
    }

    /// <summary>A frame is a tick here: one takes the key, and in the next the creature is on its way.</summary>
    [Fact]
    public void WhoPlaysOnAServerWalksATickAfterHisKey()
    {
        using var player = Player.Join(BattleState.Battle);
        player.Wait(5.0);
        var place = player.Client.Model!.Client.Position;
        player.Hold(Key.W, true);
        player.Hold(Key.W, true);
        Assert.True(Vector3.Distance(place, player.Client.Model.Client.Position) > 0.02f);
    }
}
