using System.Buffers.Binary;
using System.Numerics;
using Tharn.Net;

namespace Match.Tests.Net;

[CollectionDefinition(nameof(RandomMessageTests), DisableParallelization = true)]
[Collection(nameof(RandomMessageTests))]
public sealed class RandomMessageTests(ITestOutputHelper output)
{
    private const int MessagesPerFrame = 1000;
    private const int LongestGarbage = 120;

    private readonly Random _random = new(5);
    private readonly byte[] _garbage = new byte[LongestGarbage];

    [Fact]
    public void AMillionRandomMessagesStopNobody()
    {
        using var match = new OnlineMatch(bots: 3);
        var player = match.JoinAndWait("player");
        var (strangers, framesInFight) = (0, 0);
        var bridge = new PeerBridge(match.Pool);
        NetworkModel? member = null;
        long memory = 0;
        for (var frame = 0; frame < 1000; frame++)
        {
            // Half of the time the messages come from a player in the match, who comes back whenever he is thrown out.
            var isMember = frame >= 500;
            if (isMember ? member?.NetworkState is null or NetworkModelState.Disconnected : !bridge.Client.IsConnected)
            {
                strangers++;
                bridge = new PeerBridge(match.Pool);
                bridge.Client.Connect();
                match.AddPeer(bridge.Server);
                if (member is not null) match.Forget(member);
                if (isMember) member = match.Join(new FakeNetworkWrapper(bridge, new NoServer()), match.CreateInfo("member"));
            }

            if (!isMember || member!.NetworkState == NetworkModelState.Connected)
            {
                if (isMember) EnterFight(match, member!);
                for (var i = 0; i < MessagesPerFrame; i++)
                    SendGarbage(match, bridge.Client, mayBeCut: !isMember || (i == 0 && frame % 50 == 0), mayChoose: frame % 4 == 0);
                if (isMember && match.Game.CurrentGameState.WorldState.CTransform[member!.GameInfo.AvatarId] is not null) framesInFight++;
            }
            else
            {
                frame--;
            }

            bridge.Update();
            match.RunFrame();
            if (frame == 100) memory = GC.GetTotalMemory(true);
        }

        match.Forget(member!);
        member = null;
        var grown = GC.GetTotalMemory(true) - memory;
        output.WriteLine($"{strangers} connections, {grown >> 10} kB more, tick {match.Game.CurrentGameState.Time}");
        Assert.InRange(framesInFight, 100, 500);
        Assert.Equal(NetworkModelState.Connected, player.NetworkState);
        Assert.InRange(player.LastGameStateTick, match.Game.CurrentGameState.Time - 2, match.Game.CurrentGameState.Time);
        match.JoinAndWait("newcomer");
        foreach (var transform in match.Game.CurrentGameState.WorldState.CTransform.Values)
            Assert.True(Vector3.Abs(transform.Position) is { X: < 1000, Y: < 1000, Z: < 1000 });
        Assert.All(match.Errors, error => Assert.StartsWith("Game arena: [Name of member:", error));
        Assert.InRange(grown, long.MinValue, 4 << 20);
    }

    private static void EnterFight(OnlineMatch match, NetworkModel member)
    {
        foreach (var (id, creature) in match.Game.CurrentGameState.RuleBook.DropTeamMember)
        {
            if (creature.AvatarId == member.GameInfo.AvatarId) member.SendTharnSelection(new SpawnRequest(id, 0));
        }
    }

    private void SendGarbage(OnlineMatch match, LocalPeer peer, bool mayBeCut, bool mayChoose)
    {
        _random.NextBytes(_garbage);
        _garbage[0] = (byte)_random.Next(10);
        if (_garbage[0] == (byte)ClientPacketContent.TharnSelect && !mayChoose) _garbage[0] = (byte)ClientPacketContent.Input;

        if (_garbage[0] == (byte)ClientPacketContent.Input)
        {
            // As many samples as fit, the first for a tick that is about to come.
            _garbage[5] = (byte)_random.Next(4);
            BinaryPrimitives.WriteUInt16BigEndian(_garbage.AsSpan(6), (ushort)(match.Game.CurrentGameState.Time + _random.Next(3)));
        }

        peer.SendMessage(_garbage, 0, mayBeCut ? _random.Next(LongestGarbage) : LongestGarbage, reliable: false);
    }

    private sealed class NoServer : IGameServer
    {
        public void ShutDown()
        {
        }
    }
}
