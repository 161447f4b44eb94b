using Common.Packer;
using Engine;
using Match.Testing;
using Tharn.Common;
using Tharn.Net;
using Tharn.Sim;
using Velockets.Pools;

namespace Match.Tests.Net;

public sealed class ConnectedClientTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly GameInstance _game = ArenaGame.Create(MatchMode.Conquest, seed: 1, players: 2);
    private readonly ByteBufferPool _pool = new();
    private readonly SpeedUpTimeService _time = new();
    private readonly PeerBridge _bridge;
    private readonly ConnectedClient _client;

    public ConnectedClientTests()
    {
        _bridge = new PeerBridge(_pool);
        _bridge.Client.Connect();
        _client = new ConnectedClient(_bridge.Server, new MessageSerializer(), _pool, _time) { EntityId = 5 };
    }

    public void Dispose()
    {
        _game.Dispose();
        _runtime.Dispose();
    }

    [Fact]
    public void AClientGetsChangesOnlySinceAStateThatItHas()
    {
        Assert.Equal("GameState", Tick());
        Assert.Equal("", Tick());

        // Asked without end, it sends the long first state once a second.
        var states = 0;
        for (var i = 0; i < 3 * GameState.Hz; i++)
        {
            Say(default(InitialStateRequest));
            if (Tick() == "GameState") states++;
        }

        Assert.InRange(states, 2, 3);
        Say(default(InitialStateAckRequest));
        Assert.Equal("GameState", Tick());
        Say(new InputRequest([], _game.CurrentGameState.Time));
        Assert.Equal("GameStateDelta", Tick());
        for (var i = 1; i < GameState.HistorySize - 1; i++) _game.Tick();
        Assert.Equal("GameState", Tick());

        // None of these can it have, not even the one that comes next.
        using var log = EngineLog.Record();
        foreach (var tick in (int[])[-1, 0, int.MinValue, int.MaxValue, _game.CurrentGameState.Time + 5])
        {
            Say(new InputRequest([], tick));
            Assert.Equal("GameState", Tick());
        }

        Assert.Empty(log.Lines);
    }

    [Fact]
    public void ARuleBookBuildsOnTheNewestOneThatTheClientConfirmed()
    {
        var books = new ServerRuleBookHistory(_game.CurrentGameState.Pools.RuleBook);
        var live = _game.CurrentGameState.RuleBook;
        live.Version[1]!.Version = 0;
        foreach (var (ack, expected) in (ReadOnlySpan<(uint, string)>)
            [(9, "RuleBook"), (2, "RuleBook"), (1, "RuleBookDelta"), (0, "RuleBookDelta")])
        {
            books.Put(live);
            _client.SendRuleBook(books.LatestRuleBook!, books);
            Assert.Equal(expected, Heard());
            Say(new RulebookAckRequest(ack));
        }

        Assert.Equal(2u, _client.RuleBookInfo.AckedVersion);
        Assert.Equal(4u, _client.RuleBookInfo.SentVersion);
    }

    [Fact]
    public void OnlyTheNewestInputAndTheLastChoiceReachTheMatch()
    {
        for (var tick = 1; tick <= 40; tick++) Say(new InputRequest([new Sample { PredictedTick = tick }], 0));
        Say(new SpawnRequest(1, 1));
        Say(new SpawnRequest(2, 2));
        var queue = new Inbox();
        _client.ApplyInput(queue);
        _client.ApplyInput(queue);
        Assert.Equal(Enumerable.Range(17, 24), queue.Samples.Select(sample => sample.PredictedTick));
        Assert.Equal([new SpawnRequest(2, 2)], queue.Requests);
    }

    /// <param name="claimed">The tick that a client says it saw when it acted in tick 100.</param>
    /// <param name="believed">Where the match looks for that client's targets.</param>
    [Theory]
    [InlineData(100, 100)]
    [InlineData(101, 100)]
    [InlineData(ushort.MaxValue, 100)]
    [InlineData(71, 71)]
    [InlineData(70, 71)]
    [InlineData(0, 71)]
    public void NobodyShootsAtTheDistantPastOrTheFuture(int claimed, int believed)
    {
        while (_game.CurrentGameState.Time < 100) _game.Tick();
        var avatar = _client.EntityId = _game.CurrentGameState.WorldState.Avatar.IdAt(0);
        Say(new InputRequest([new Sample { PredictedTick = 100, VerifiedTick = claimed }], 0));
        var queue = new InputQueue();
        queue.ApplyInputToGameState(_game.CurrentGameState);
        _client.ApplyInput(queue);
        queue.ApplyInputToGameState(_game.CurrentGameState);
        Assert.Equal(believed, _game.CurrentGameState.WorldState.AvatarVolatile[avatar]!.PlayerSimulationTick);
    }

    /// <param name="has">How many ticks old the newest state is that the client says it has, after a time with a good line.</param>
    /// <param name="claimed">How many ticks old the world is that it says it acts in.</param>
    /// <param name="believed">Where the match looks for that client's targets.</param>
    [Theory]
    [InlineData(3, 6, 6)]
    [InlineData(3, 15, 15)]
    [InlineData(3, 40, 15)]
    [InlineData(-1000, 40, 12)]
    [InlineData(20, 23, 23)]
    public void AWorldIsAsOldAsThePlayersLineMakesIt(int has, int claimed, int believed)
    {
        var queue = new Inbox();
        Say(default(InitialStateAckRequest));
        for (var i = 0; i < 80; i++)
        {
            _game.Tick();
            _client.SendWorldState(_game.CurrentGameState, _game.History, 0);
            var now = _game.CurrentGameState.Time;
            var (newest, seen) = i < 40 ? (3, 5) : (has, claimed);
            Say(new InputRequest([new Sample { PredictedTick = now, VerifiedTick = now - seen }], now - newest));
            _client.ApplyInput(queue);
        }

        Assert.Equal(believed, queue.Samples[^1].PredictedTick - queue.Samples[^1].VerifiedTick);

        // He can't say one thing now and another thing then.
        var last = queue.Samples[^1].PredictedTick;
        Say(new InputRequest([new Sample { PredictedTick = last + 1, VerifiedTick = last }], 0));
        Say(new InputRequest([new Sample { PredictedTick = last + 2, VerifiedTick = last - 40 }], 0));
        _client.ApplyInput(queue);
        Assert.InRange(queue.Samples[^1].VerifiedTick, last - 12, last);
    }

    [Fact]
    public void TheMatchesAreListedOnceASecond()
    {
        var lists = 0;
        for (var i = 0; i < 3 * GameState.Hz; i++)
        {
            _time.UpdateCurrentTime();
            Say(default(GameListRequest));
            if (!_client.WantsGameList) continue;
            _client.SendGameListResponse(_pool.Get(1), 0, 1);
            lists++;
        }

        Assert.InRange(lists, 3, 4);
    }

    /// <summary>After a moment of bad line a client plays too far ahead for some seconds.</summary>
    /// <param name="early">How many ticks a client sends its input before its time.</param>
    /// <param name="age">Of the world in which the match looks for that client's targets, once that time has come.</param>
    [Theory]
    [InlineData(2, 6)]
    [InlineData(8, 12)]
    [InlineData(20, 24)]
    public void WhoseInputComesEarlyHitsWhatHeSaw(int early, int age)
    {
        while (_game.CurrentGameState.Time < 100) _game.Tick();
        var queue = new InputQueue();
        var avatar = _client.EntityId = _game.CurrentGameState.WorldState.Avatar.IdAt(0);
        Say(default(InitialStateAckRequest));
        for (var i = 0; i < 60; i++)
        {
            _game.Tick();
            var now = _game.CurrentGameState.Time;
            queue.ApplyInputToGameState(_game.CurrentGameState);
            _client.SendWorldState(_game.CurrentGameState, _game.History, 0);
            Say(new InputRequest([new Sample { PredictedTick = now + early, VerifiedTick = now - 4 }], now - 3));
            _client.ApplyInput(queue);
        }

        Assert.Equal(age, _game.CurrentGameState.Time - _game.CurrentGameState.WorldState.AvatarVolatile[avatar]!.PlayerSimulationTick);
    }

    private string Tick()
    {
        _game.Tick();
        _client.SendWorldState(_game.CurrentGameState, _game.History, 0);
        return Heard();
    }

    private string Heard()
    {
        _bridge.Update();
        return _bridge.Client.TryGetMessage(out var message) ? ((ServerPacketContent)message.Buffer[message.Start]).ToString() : "";
    }

    private void Say<T>(T message)
        where T : struct, IMessage
    {
        var buffer = new byte[AuthRequest.MaxSize];
        var packer = new BitPacker();
        packer.Reset(buffer, 0, buffer.Length);
        packer.PackMessage(message);
        _bridge.Client.SendMessage(buffer, 0, packer.ByteCount, reliable: true);
        _bridge.Update();
        _client.Update(0);
    }

    private sealed class Inbox : IInputQueue
    {
        public List<Sample> Samples { get; } = [];

        public List<SpawnRequest> Requests { get; } = [];

        public int GetMaxInputForId(uint clientId) => 0;

        public void ReceiveInput(uint clientId, Sample sample) => Samples.Add(sample);

        public void ReceiveSpawnRequest(uint clientId, SpawnRequest request) => Requests.Add(request);

        public void ApplyInputToGameState(GameState gameState)
        {
        }
    }
}
