using System.Numerics;
using Tharn.Common.WorldState;
using Tharn.Net;
using Tharn.Sim;
using Tharn.Tests.Codec;
using Velockets.Testing;

namespace Match.Tests.Net;

public sealed class OnlineMatchTests(ITestOutputHelper output)
{
    private static readonly LineConditions BadLine = new() { Delay = 60, Jitter = 60, Loss = 0.2, Doubling = 0.1 };

    [Fact]
    public void AClientOnABadLineKnowsEveryStateItGotAsTheServerDoes()
    {
        using var match = new OnlineMatch(BadLine);
        match.RunSeconds(2);
        var client = match.Join("player");
        var states = new ReferenceCodec(typeof(TableSet));
        var ruleBooks = new ReferenceCodec(typeof(Tharn.Common.RuleBook.TableSet));
        var copy = new GameState(new GameState.GameStatePools());
        var (compared, last) = (0, -1);
        for (var frame = 0; frame < 40 * GameState.Hz; frame++)
        {
            match.RunFrame();
            if (client.NetworkState != NetworkModelState.Connected) continue;
            var newest = client.LastGameStateTick;
            client.SendInput([new Sample { PredictedTick = newest + 5, VerifiedTick = newest, MoveDirection = Vector2.UnitX }]);
            if (newest == last) continue;

            last = newest;
            client.CopyServerState(copy, last, out var packetLost);
            Assert.False(packetLost);
            var server = match.Game.History.GetValidState(last)!;
            var id = client.GameInfo.AvatarId;
            TakeRebuiltRotations(server.WorldState, copy.WorldState);
            Assert.Equal(states.Print(server.WorldState, id, received: false), states.Print(copy.WorldState, id, received: true));
            compared++;
        }

        Assert.Equal(
            ruleBooks.Print(match.Game.CurrentGameState.RuleBook, client.GameInfo.AvatarId, received: false),
            ruleBooks.Print(client.Rulebook!, client.GameInfo.AvatarId, received: true));
        Assert.Equal("Name of player", copy.WorldState.Client[client.GameInfo.AvatarId]!.Name);
        Assert.InRange(compared, 400, 800);
        Assert.Empty(match.Errors);
        output.WriteLine($"{compared} states compared, {client.GetNewIncomingTraffic() / 40} bytes a second, ping {client.AveragePingS}");
    }

    [Fact]
    public void TheEndOfAMatchEndsTheConnectionsToIt()
    {
        using var match = new OnlineMatch(BadLine, bots: 1);
        var player = match.JoinAndWait("player");
        match.EndGame();
        match.Run(() => player.NetworkState == NetworkModelState.Disconnected);
    }

    /// <summary>Of rotations only the heading travels.</summary>
    private static void TakeRebuiltRotations(TableSet server, TableSet client)
    {
        foreach (var (id, transform) in client.CTransform)
        {
            var heading = Vector3.Transform(Vector3.UnitZ, server.CTransform[id]!.Rotation);
            Assert.InRange((heading - Vector3.Transform(Vector3.UnitZ, transform.Rotation)).Length(), 0, 0.05f);
            transform.Rotation = Quaternion.Identity;
        }

        foreach (var transform in client.BlockedTransform.Values) transform.Rotation = Quaternion.Identity;
    }
}
