using Common.Packer;
using Tharn.Net;
using Velockets.Testing;

namespace Match.Tests.Net;

/// <summary>Whatever somebody sends, the others play on.</summary>
public sealed class HostileClientTests
{
    [Fact]
    public void SomebodyWhoNeverConfirmsTheRuleBookKeepsOthersOutForSecondsOnly()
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

    /// <summary>Whoever sends under somebody's address and tries all session ids gets one message through.</summary>
    /// <param name="kind">Says also which side gets it.</param>
    /// <param name="content">What follows, before zeros.</param>
    [Theory]
    [InlineData(ClientPacketContent.Input, 40, "00000000C8")]
    [InlineData(ClientPacketContent.TharnSelect, 1, "")]
    [InlineData(ClientPacketContent.Ping, 1600, "")]
    [InlineData(ServerPacketContent.RuleBookDelta, 40, "00000000C8")]
    [InlineData(ServerPacketContent.GameState, 3, "")]
    [InlineData(ServerPacketContent.GameState, 400, "7FFFFFFF")]
    [InlineData(ServerPacketContent.Auth, 3, "")]
    public void NobodyLosesTheMatchByOneForgedMessage(Enum kind, int length, string content)
    {
        using var match = new OnlineMatch(bots: 1);
        var line = new Tapped(match.CreatePeer());
        var player = match.Join(line, match.CreateInfo("player"));
        match.Run(() => player.NetworkState == NetworkModelState.Connected);
        var buffer = match.Pool.Get(length);
        buffer.AsSpan(0, length).Clear();
        buffer[0] = Convert.ToByte(kind);
        Convert.FromHexString(content).CopyTo(buffer, 1);
        if (kind is ServerPacketContent) line.Forged.Enqueue(new PeerMessage(buffer, 0, length));
        else line.SendMessage(buffer, 0, length, reliable: true);
        match.RunSeconds(8);

        Assert.Empty(line.Forged);
        Assert.Equal(NetworkModelState.Connected, player.NetworkState);
        Assert.InRange(player.LastGameStateTick, match.Game.CurrentGameState.Time - 2, match.Game.CurrentGameState.Time);
        Assert.Single(match.Game.ClientManager.ConnectedClients, client => !client.IsBotControl);
    }

    [Fact]
    public void AKnownPlayerIdIsNotEnoughToTakeASeat()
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
    public void AnUnknownGameIsRefusedHoweverLongItsName()
    {
        using var match = new OnlineMatch(bots: 1);
        var lost = match.Join("player", new string('x', 255));
        match.Run(() => lost.NetworkState == NetworkModelState.Disconnected);
        Assert.Equal(GameInfo.GameExisting.NotFound, lost.GameInfo.GameExistingState);
        match.JoinAndWait("player");
        Assert.Empty(match.Errors);
    }

    [Fact]
    public void NobodyBecomesSomebodyElseInTheMiddleOfAMatch()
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
    public void ANameReachesTheOthersCleanAndShortEnough()
    {
        using var match = new OnlineMatch(bots: 0);
        match.Join(match.CreatePeer(), new GameInfo("", 0, "arena", "player", "A\n\u202E" + new string('é', 200), "device"));
        match.Run(() => match.Game.ClientManager.ConnectedClients.Count == 1);
        Assert.Equal("A" + new string('é', 31), match.Game.ClientManager.ConnectedClients[0].Name);
    }

    [Fact]
    public void AMatchWithoutABackendDoesNotGrowWithEveryStranger()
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
        new Tapped(match.CreatePeer(), kind => kind != ClientPacketContent.RuleBookAck || !isSilent()), match.CreateInfo(playerId));

    /// <summary>A line on which some of the client's messages get lost, and others come that the server never sent.</summary>
    private sealed class Tapped(IPeer peer, Predicate<ClientPacketContent>? passes = null) : IPeer
    {
        public Queue<PeerMessage> Forged { get; } = new();

        public bool IsConnected => peer.IsConnected;

        public bool IsConnecting => peer.IsConnecting;

        public void Connect() => peer.Connect();

        public void Update() => peer.Update();

        public bool TryGetMessage(out PeerMessage message) => Forged.TryDequeue(out message) || peer.TryGetMessage(out message);

        public void SendMessage(byte[] buffer, int start, int length, bool reliable)
        {
            if (passes?.Invoke((ClientPacketContent)buffer[start]) ?? true) peer.SendMessage(buffer, start, length, reliable);
        }

        public void Return(byte[] buffer) => peer.Return(buffer);

        public void Disconnect() => peer.Disconnect();
    }
}
