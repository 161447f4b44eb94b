using System.Numerics;
using Common.Packer;
using Tharn.Net;
using Velockets.Simulation;
using Xunit.Abstractions;

namespace Match.Tests.Net;

/// <summary>Whatever somebody sends, the others play on.</summary>
public sealed class HostileClientTests(ITestOutputHelper output)
{
    private const int MessagesPerFrame = 1000;
    private const int LongestGarbage = 120;

    private readonly Random _random = new(5);
    private readonly byte[] _garbage = new byte[LongestGarbage];

    [Fact]
    public void A_million_random_messages_stop_nobody()
    {
        using var match = new OnlineMatch(bots: 3);
        var player = match.JoinAndWait("player");
        var strangers = 0;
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
                if (isMember && frame % 20 == 0) EnterFight(match, member!);
                for (var i = 0; i < MessagesPerFrame; i++) SendGarbage(bridge.Client, mayBeCut: !isMember || i == 0 && frame % 50 == 0);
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
        Assert.Equal(NetworkModelState.Connected, player.NetworkState);
        Assert.InRange(player.LastGameStateTick, match.Game.CurrentGameState.Time - 2, match.Game.CurrentGameState.Time);
        match.JoinAndWait("newcomer");
        foreach (var transform in match.Game.CurrentGameState.WorldState.CTransform.Values)
            Assert.True(Vector3.Abs(transform.Position) is { X: < 1000, Y: < 1000, Z: < 1000 });
        Assert.All(match.Errors, error => Assert.StartsWith("Game arena: [Name of member:", error));
        Assert.InRange(grown, long.MinValue, 4 << 20);
    }

    [Fact]
    public void Somebody_who_never_confirms_the_rule_book_keeps_others_out_for_seconds_only()
    {
        using var match = new OnlineMatch(bots: 1);
        match.JoinAndWait("player");
        var silent = JoinWithoutAcks(match, "silent", () => true);
        match.RunSeconds(3);
        Assert.Equal(NetworkModelState.Connecting, silent.NetworkState);
        match.JoinAndWait("newcomer");

        // This one stops to confirm when he is in the match already.
        var isSilent = false;
        var sly = JoinWithoutAcks(match, "sly", () => isSilent);
        match.Run(() => sly.NetworkState == NetworkModelState.Connected);
        isSilent = true;
        match.JoinAndWait("last");
        match.Run(() => sly.NetworkState == NetworkModelState.Disconnected);
    }

    [Fact]
    public void A_known_player_id_is_not_enough_to_take_a_seat()
    {
        using var match = new OnlineMatch(bots: 1);
        var player = match.JoinAndWait("player");
        var avatar = player.GameInfo.AvatarId;
        var thief = match.Join("player", deviceId: "another device");
        match.Run(() => thief.NetworkState == NetworkModelState.Disconnected);
        Assert.Equal(GameInfo.GameExisting.NotFound, thief.GameInfo.GameExistingState);
        Assert.Equal(NetworkModelState.Connected, player.NetworkState);

        var again = match.JoinAndWait("player");
        Assert.Equal(avatar, again.GameInfo.AvatarId);
        match.Run(() => player.NetworkState == NetworkModelState.Disconnected);
        Assert.Equal(NetworkModelState.Connected, again.NetworkState);
    }

    [Fact]
    public void An_unknown_game_is_refused_however_long_its_name()
    {
        using var match = new OnlineMatch(bots: 1);
        var lost = match.Join("player", new string('x', 255));
        match.Run(() => lost.NetworkState == NetworkModelState.Disconnected);
        Assert.Equal(GameInfo.GameExisting.NotFound, lost.GameInfo.GameExistingState);
        match.JoinAndWait("player");
        Assert.Empty(match.Errors);
    }

    [Fact]
    public void Nobody_becomes_somebody_else_in_the_middle_of_a_match()
    {
        using var match = new OnlineMatch(new LineConditions { Delay = 30, Doubling = 0.5 }, bots: 1);
        var peer = match.CreatePeer();
        var player = match.Join(peer, match.CreateInfo("player"));
        match.Run(() => player.NetworkState == NetworkModelState.Connected);
        var buffer = new byte[AuthRequest.MaxSize];
        var packer = new BitPacker();
        packer.Reset(buffer, 0, buffer.Length);
        packer.PackMessage(new AuthRequest("other game", "somebody else", "Other name", "device"));
        for (var i = 0; i < 3; i++) peer.SendMessage(buffer, 0, packer.ByteCount, reliable: true);
        match.RunSeconds(1);

        var client = Assert.Single(match.Game.ClientManager.ConnectedClients, client => !client.IsBotControl);
        Assert.Equal(("arena", "player", "Name of player"), (client.GameId, client.Id, client.Name));
    }

    [Fact]
    public void A_name_reaches_the_others_clean_and_short_enough()
    {
        using var match = new OnlineMatch(bots: 0);
        match.Join(match.CreatePeer(), new GameInfo("", 0, "arena", "player", "A\n\u0007" + new string('é', 200), "device"));
        match.Run(() => match.Game.ClientManager.ConnectedClients.Count == 1);
        Assert.Equal("A" + new string('é', 126), match.Game.ClientManager.ConnectedClients[0].Name);
    }

    [Fact]
    public void A_match_without_a_backend_does_not_grow_with_every_stranger()
    {
        using var match = new OnlineMatch(bots: 1);
        for (var i = 0; i < 40; i++)
        {
            var stranger = match.Join("stranger" + i);
            match.Run(() => stranger.NetworkState is NetworkModelState.Connected or NetworkModelState.Disconnected);
            stranger.Disconnect();
            match.RunFrame();
            match.Forget(stranger);
        }

        Assert.InRange(match.Game.CurrentGameState.RuleBook.DropTeamMember.Count, 10, 24);
    }

    private static NetworkModel JoinWithoutAcks(OnlineMatch match, string playerId, Func<bool> isSilent) => match.Join(
        new Censored(match.CreatePeer(), kind => kind != ClientPacketContent.RuleBookAck || !isSilent()), match.CreateInfo(playerId));

    private static void EnterFight(OnlineMatch match, NetworkModel member)
    {
        foreach (var (id, creature) in match.Game.CurrentGameState.RuleBook.DropTeamMember)
        {
            if (creature.AvatarId == member.GameInfo.AvatarId) member.SendTharnSelection(new SpawnRequest(id, 0));
        }
    }

    private void SendGarbage(LocalPeer peer, bool mayBeCut)
    {
        _random.NextBytes(_garbage);
        _garbage[0] = (byte)_random.Next(10);

        // Few samples fit, and none would be read if there were too many.
        if (_garbage[0] == (byte)ClientPacketContent.Input) _garbage[5] = (byte)_random.Next(4);
        peer.SendMessage(_garbage, 0, mayBeCut ? _random.Next(LongestGarbage) : LongestGarbage, reliable: false);
    }

    private sealed class NoServer : IGameServer
    {
        public void ShutDown()
        {
        }
    }

    /// <summary>A client that keeps some of its messages to itself.</summary>
    private sealed class Censored(IPeer peer, Predicate<ClientPacketContent> passes) : IPeer
    {
        public bool IsConnected => peer.IsConnected;

        public bool IsConnecting => peer.IsConnecting;

        public void Connect() => peer.Connect();

        public void Update() => peer.Update();

        public bool TryGetMessage(out PeerMessage message) => peer.TryGetMessage(out message);

        public void SendMessage(byte[] buffer, int start, int length, bool reliable)
        {
            if (passes((ClientPacketContent)buffer[start])) peer.SendMessage(buffer, start, length, reliable);
        }

        public void Return(byte[] buffer) => peer.Return(buffer);

        public void Disconnect() => peer.Disconnect();
    }
}
