using System.Numerics;
using Client.Battle;
using Client.Texts;
using Engine;
using Tharn.Sim.Systems;

namespace Tharnfall.Tests.Road;

/// <summary>From the start into a match and on into the next, and what a player is left with when the server goes.</summary>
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
        player.GoOnUntil(() => player.MatchCount == 2);
        Assert.Equal(
            [
                "Init", "MetaConnecting", "GdprAgreement", "AdsProviderInit", "LobbyLoading", "NextMatch", "GameMapLoading", "Battle",
                "TharnSelect", "Battle", "Result", "Disposing", "LobbyLoading", "NextMatch", "GameSearching", "GameMapLoading", "Battle",
            ],
            player.Road.Take(17));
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
    [InlineData(BattleState.TharnSelect)]
    [InlineData(BattleState.Battle)]
    [InlineData(BattleState.Pause)]
    [InlineData(BattleState.Death)]
    public void WhoComesBackToAServerThatStoodStillPlaysOn(BattleState state)
    {
        using var player = Join(state);
        var avatar = player.Client.Model!.ClientId;
        player.Server.IsFrozen = true;
        player.WaitFor(Reconnect);
        // The question stays, whatever else is pressed.
        player.Press(Key.Escape);
        player.Wait(20);
        player.Server.IsFrozen = false;
        player.Click(Reconnect);
        player.Wait(() => player.Client.Model is not null);
        Assert.False(player.Sees(LocalizationKeys.GameReconnectionPopupHeader));
        Assert.Equal(avatar, player.Client.Model!.ClientId);

        if (player.Client.Battle == BattleState.Pause) player.Press(Key.Escape);
        player.GoOnUntil(() => IsInCombat(player));
        var place = Place();
        player.Press(Key.W, seconds: 2);
        Assert.True(Vector3.Distance(place, Place()) > 3, "The server does not hear the player.");
        Assert.Equal(1, player.MatchCount);

        Vector3 Place() => player.Server.Match.CurrentGameState.WorldState.CTransform[avatar]!.Position;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoCannotComeBackIsAskedAgainAndMayQuit(bool isStoppedPolitely)
    {
        using var player = Join(BattleState.Battle);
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
        using var player = Join(state);
        player.Server.Stop();
        player.StartServer();
        player.Click(Reconnect);
        player.WaitFor(Gone);
        Assert.False(player.Sees(LocalizationKeys.GameReconnectionPopupHeader));
        player.Click(LocalizationKeys.CommonButtonOk);
        player.Click(Play);
        player.GoOnUntil(() => player.Client.IsFighting);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheResultNeedsNoServerAndLeadsToTheNextMatchWhereThereIsOne(bool isKilled)
    {
        using var player = Join(BattleState.Result);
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

    private static bool IsInCombat(Player player) =>
        player.Client.IsFighting && SingletonUtils.MatchInProgress(player.Client.Model!.GameState);

    /// <param name="state">Null for the moment between being let in and seeing the battle.</param>
    private static Player Join(BattleState? state)
    {
        var player = new Player(joins: true);
        player.StartServer();
        if (state is not { } wanted)
        {
            player.Wait(() => player.IsLetIn);
            return player;
        }

        player.WaitFor(BattleState.TharnSelect);
        if (wanted != BattleState.TharnSelect) player.GoOnUntil(() => IsInCombat(player));
        if (wanted == BattleState.Pause) player.Press(Key.Escape);
        if (wanted == BattleState.Death) player.Server.Match.CheatHandler.Kill(player.Client.Model!.ClientId, CheatKillCommandType.Self);
        if (wanted == BattleState.Result) player.Server.Match.CheatHandler.ApplyGameEnd(0);
        player.WaitFor(wanted);
        return player;
    }
}
