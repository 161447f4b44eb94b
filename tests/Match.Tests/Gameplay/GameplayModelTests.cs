using Engine;
using Match.Tests.Net;
using Tharn.Net.Gameplay;
using Velockets.Testing;

namespace Match.Tests.Gameplay;

public sealed class GameplayModelTests
{
    [Fact]
    public void SomebodyWhoseLineWasCutComesBackToHisSeat()
    {
        using var match = new OnlineMatch(bots: 3);
        using var player = new OnlinePlayer(match);
        player.ConnectAndWait();
        match.RunSeconds(12);
        var avatar = player.Model.ClientEntityId;
        var gameId = player.Model.GameId;

        match.Network.Line = new LineConditions { Loss = 1 };
        match.Run(() => player.Model.State == GameplayModelState.Disconnected);
        Assert.Equal(gameId, player.Model.GameId);
        Assert.False(player.Model.GameWasNotFoundOnLastGameConnection);

        // An attempt that finds nobody leaves things as they are.
        player.Model.Reconnect();
        Assert.Equal(GameplayModelState.Connecting, player.Model.State);
        match.Run(() => player.Model.State == GameplayModelState.Disconnected);

        match.RunSeconds(20);
        Assert.True(match.Game.CurrentGameState.WorldState.Client[avatar]!.IsBotControl);
        match.Network.Line = default;
        player.Model.Reconnect();
        match.Run(() => player.Model.State == GameplayModelState.Game);
        Assert.Equal(avatar, player.Model.ClientEntityId);
        match.RunSeconds(2);
        Assert.False(match.Game.CurrentGameState.WorldState.Client[avatar]!.IsBotControl);
        Assert.Equal(GameplayModelState.Game, player.Model.State);

        player.Model.Disconnect();
        Assert.Equal(GameplayModelState.Idle, player.Model.State);
        Assert.Equal(gameId, player.Model.GameId);
        Assert.Null(player.Model.GameStateModel);
    }

    [Fact]
    public void ThereIsNoWayBackIntoAMatchThatIsUnknown()
    {
        using var match = new OnlineMatch(bots: 1);
        using var player = new OnlinePlayer(match);
        player.Connect("another");
        match.Run(() => player.Model.State == GameplayModelState.Idle);
        Assert.True(player.Model.GameWasNotFoundOnLastGameConnection);
        Assert.Equal("another", player.Model.GameId);

        player.ConnectAndWait();
        Assert.False(player.Model.GameWasNotFoundOnLastGameConnection);
    }

    [Theory]
    [InlineData(0.5)]
    [InlineData(20)]
    public void AClientThatStoodStillIsBackInTime(double seconds)
    {
        using var match = new OnlineMatch(bots: 3);
        using var player = new OnlinePlayer(match);
        player.ConnectAndWait();
        match.RunSeconds(20);
        player.IsFrozen = true;
        match.RunSeconds(seconds);
        player.IsFrozen = false;
        match.RunSeconds(1);
        Assert.InRange(player.Model.CurrentState.Time - match.Game.CurrentGameState.Time, 0, 4);
        Assert.InRange(match.Log.Count(line => line.Level == EngineLogLevel.Warning), 0, 1);
        Assert.Empty(match.Errors);
    }

    [Fact]
    public void ALoadTestBotPlaysOnWhatTheServerSays()
    {
        using var match = new OnlineMatch(bots: 3);
        using var player = new OnlinePlayer(match, isBot: true);
        player.ConnectAndWait();
        match.RunSeconds(20);
        Assert.InRange(match.Game.CurrentGameState.Time - player.Model.CurrentState.Time, 1, 10);
        Assert.True(player.Model.GameStateModel!.Client.IsAlive);
        Assert.True(match.Game.CurrentGameState.WorldState.AvatarVolatile[player.Model.ClientEntityId]!.ReceivedInputCount > 200);
        Assert.Empty(match.Errors);
    }

    [Fact]
    public void TheEndOfAMatchLeadsHome()
    {
        using var match = new OnlineMatch(bots: 3);
        using var player = new OnlinePlayer(match);
        player.ConnectAndWait();
        match.RunSeconds(2);
        match.Game.CheatHandler.ApplyGameEnd(0);
        match.RunSeconds(2);
        Assert.Equal(GameplayModelState.Game, player.Model.State);
        match.EndGame();
        match.Run(() => player.Model.State == GameplayModelState.Idle);
    }

    [Fact]
    public void AServerInTheSameProcessNeedsNoNetwork()
    {
        using var match = new OnlineMatch(bots: 3);
        using var player = new OnlinePlayer(match);
        player.Model.StartLocalGame("Somebody");
        match.Run(() => player.Model.State == GameplayModelState.Game);
        match.RunSeconds(15);
        Assert.Equal("Somebody", player.Model.GameStateModel!.Client.PlayerName);
        Assert.True(player.Model.GameStateModel.Client.IsAlive);
        Assert.False(player.Model.LocalGameplay.IsLocalGame);
        Assert.Equal(0, match.Network.SentCount);

        player.Model.Disconnect();
        match.RunSeconds(1);
        Runtime.Current.Step(0.05);
        Assert.True(player.Servers.IsShutDown);
        Assert.Empty(match.Errors);
    }
}
