using Common.Packer;
using Engine;
using Tharn.Net;
using Tharn.Sim;
using Velockets.Pools;

namespace Match.Tests.Net;

/// <summary>The client against a server that says what the test wants.</summary>
public sealed class NetworkModelTests : IDisposable
{
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly ByteBufferPool _pool = new();
    private readonly PeerBridge _bridge;
    private readonly ManualClock _clock = new();
    private readonly NetworkModel _model;
    private readonly List<byte> _said = [];
    private readonly BitUnpacker _unpacker = new();
    private readonly List<List<int>> _inputs = [];
    private bool _isShutDown;

    public NetworkModelTests()
    {
        _bridge = new PeerBridge(_pool);
        var peer = new FakeNetworkWrapper(_bridge, new ShutDownProbe(() => _isShutDown = true));
        _model = new NetworkModel(peer, new GameInfo("", 0, "game", "player", "Name", "device"), _clock, hasThread: false);
    }

    public void Dispose() => _log.Dispose();

    [Fact]
    public void ARefusedClientLeavesAndRemembersWhy()
    {
        _model.Connect();
        Step();
        Assert.Equal(NetworkModelState.Connecting, _model.NetworkState);
        Say(new AuthResponse(false, "game"));
        Step(3);
        Assert.Equal(NetworkModelState.Disconnected, _model.NetworkState);
        Assert.Equal(GameInfo.GameExisting.NotFound, _model.GameInfo.GameExistingState);
        Assert.Equal([(byte)ClientPacketContent.Auth], _said);
        Assert.True(_isShutDown);
    }

    [Fact]
    public void AnAcceptedClientTakesTheGameItWasGiven()
    {
        _model.Connect();
        Say(new AuthResponse(true, "other"));
        Say(new GameListResponse([]));
        Step(2);
        Assert.Equal("other", _model.GameInfo.GameId);
        Assert.Equal([(byte)ClientPacketContent.Auth, (byte)ClientPacketContent.InitialGameStateRequest], _said);
        Assert.Contains(_log.Lines, line => line.Text == "Unknown response from server: GameList");
    }

    [Fact]
    public void ADamagedMessageEndsOnlyTheConnection()
    {
        _model.Connect();
        Step();
        _bridge.Server.SendMessage([(byte)ServerPacketContent.GameState, 1, 2], 0, 3, true);
        Step(2);
        Assert.Equal(NetworkModelState.Disconnected, _model.NetworkState);
        Assert.Contains("Error in network thread. The connection will be terminated.", _log.Errors);
    }

    [Fact]
    public void AConnectionThatDoesNotEndIsGivenUp()
    {
        _model.Connect();
        _model.Connect();
        Assert.Equal(NetworkModelState.Disconnecting, _model.NetworkState);
        _clock.Seconds = 2;
        _model.Connect();
        Step();
        Assert.Equal(NetworkModelState.Disconnected, _model.NetworkState);
        _model.Connect();
        Assert.Equal(NetworkModelState.Connecting, _model.NetworkState);
        Assert.Equal(2, _log.Lines.Count(line => line.Text == "Old connection is still pending, can't reconnect."));
        Assert.Contains(_log.Lines, line => line.Text.EndsWith(" was aborted."));
    }

    /// <summary>On a bad line the first state takes long, and so does the word that it has arrived. Before that no other is sent.</summary>
    /// <param name="tick">Of the second state, 14 seconds after the first was sent.</param>
    [Theory]
    [InlineData(20 + (14 * GameState.Hz), true)]
    [InlineData(20 + (30 * GameState.Hz), false)]
    public void BetweenTheFirstTwoStatesMayLieWhatTheLineTook(int tick, bool isTaken)
    {
        _model.Connect();
        Say(new AuthResponse(true, "game"));
        Step();
        _clock.Seconds = 8;
        SayState(20);
        Step();
        Assert.Equal((NetworkModelState.Connected, 20), (_model.NetworkState, _model.LastGameStateTick));

        _clock.Seconds = 14;
        SayState(tick);
        Step();
        Assert.Equal(isTaken ? tick : 20, _model.LastGameStateTick);
    }

    /// <summary>Also of a match that has just begun, like the connection.</summary>
    [Fact]
    public void TheFirstStateTellsTheTime()
    {
        _model.Connect();
        Say(new AuthResponse(true, "game"));
        SayState(GameState.Hz / 2);
        Step();
        Assert.Equal(0.5f, _model.SimTimeS);
    }

    /// <summary>It was lost on its way and sent again: whoever took its time for the present would be behind, and then leap.</summary>
    /// <param name="isTold">The server has answered on this connection too. Else only an earlier one knew the time.</param>
    [Theory]
    [InlineData(0.5, false)]
    [InlineData(5, true)]
    public void AFirstStateThatComesLateDoesNotPutTheClockBack(double seconds, bool isTold)
    {
        _model.Connect();
        Say(new PingResponse(0, 30, true));
        Step();
        _model.Disconnect();
        Step();

        _bridge.Server.Connect();
        _model.Connect();
        Say(new AuthResponse(true, "game"));
        if (isTold) Say(new PingResponse(0, 30, true));
        SayState((int)((30 - seconds) * GameState.Hz));
        Step();
        Assert.Equal((NetworkModelState.Connected, 30), (_model.NetworkState, _model.SimTimeS));
    }

    [Fact]
    public void InputIsSentThreeTimesUntilALaterStateAnswers()
    {
        _model.Connect();
        Step();
        foreach (var ticks in (int[][])[[1], [2], [3], [4], [], [5, 6, 7, 8, 9]])
        {
            _model.SendInput([.. ticks.Select(tick => new Sample { PredictedTick = tick })]);
            Step();
        }

        Assert.Equal<List<int>>([[1], [1, 2], [1, 2, 3], [2, 3, 4], [7, 8, 9]], _inputs);
    }

    [Fact]
    public void OnlyTheFirstOfTwoChoicesIsSent()
    {
        _model.Connect();
        Step();
        _said.Clear();
        _model.SendTharnSelection(new SpawnRequest(1, 0));
        _model.SendTharnSelection(new SpawnRequest(2, 0));
        Step(2);
        Assert.Equal([(byte)ClientPacketContent.TharnSelect], _said);
    }

    /// <param name="isWayThere">Only that decides when input arrives.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AWorseLineCountsAtOnceAndABetterOneSlowly(bool isWayThere)
    {
        _model.Connect();
        Step();
        foreach (var (roundTrip, expected) in (ReadOnlySpan<(float, float)>)
            [(0.2f, 0.2f), (0.1f, 0.195f), (0.4f, 0.4f), (0.6f, 0.6f), (0.8f, 0.8f), (0.1f, 0.765f)])
        {
            _clock.Seconds += 1;
            var now = (float)_clock.Seconds;
            Say(new PingResponse(now - roundTrip, 100 + now - (isWayThere ? 0 : roundTrip), true));
            Step();
            Assert.Equal(expected, _model.AveragePingS, 4);
            Assert.Equal(100 + now + (isWayThere ? expected : 0), _model.SimTimeS + _model.AveragePingS / 2, 3);
        }
    }

    [Theory]
    [InlineData(float.NaN, 1)]
    [InlineData(float.NegativeInfinity, 1)]
    [InlineData(1000, 1)]
    [InlineData(0, float.NaN)]
    [InlineData(0, float.PositiveInfinity)]
    [InlineData(0, 1e9f)]
    [InlineData(0, -1)]
    public void ImpossibleTimesAreIgnored(float clientTime, float simTime)
    {
        _model.Connect();
        _clock.Seconds = 5;
        Say(new PingResponse(5, 30, true));
        Say(new PingResponse(clientTime, simTime, true));
        Step(2);
        Assert.Equal((0, 30), (_model.AveragePingS, _model.SimTimeS));
    }

    private void Say<T>(T message)
        where T : struct, IMessage
    {
        var packer = new BitPacker();
        var buffer = new byte[GameListResponse.MaxSize];
        packer.Reset(buffer, 0, buffer.Length);
        packer.PackMessage(message);
        _bridge.Server.SendMessage(buffer, 0, packer.ByteCount, true);
    }

    private void SayState(int tick)
    {
        var state = new GameState(new GameState.GameStatePools()) { Time = tick };
        state.WorldState.CreateEntity().AddClient().AccountId = "player";
        var packer = new BitPacker();
        var buffer = new byte[ConnectedClient.LargeMessageSize];
        packer.Reset(buffer, 0, buffer.Length);
        new MessageSerializer().WritePersonalGameState(state, packer, 0, 0);
        _bridge.Server.SendMessage(buffer, 0, packer.ByteCount, true);
    }

    private void Step(int count = 1)
    {
        for (var i = 0; i < count; i++)
        {
            _model.Step();
            _bridge.Update();
            while (_bridge.Server.TryGetMessage(out var message))
            {
                var kind = _unpacker.RevealType(message);
                _said.Add(kind);
                if (kind != (byte)ClientPacketContent.Input) continue;
                var samples = new List<Sample>();
                InputRequest.Read(_unpacker, samples);
                _inputs.Add([.. samples.Select(sample => sample.PredictedTick)]);
            }
        }
    }

    private sealed class ShutDownProbe(Action onShutDown) : IGameServer
    {
        public void ShutDown() => onShutDown();
    }

    private sealed class ManualClock : TimeProvider
    {
        public double Seconds { get; set; }

        public override long TimestampFrequency => 1000;

        public override long GetTimestamp() => (long)(Seconds * 1000);
    }
}
