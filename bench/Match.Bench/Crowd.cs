using System.Diagnostics;
using System.Net;
using Common.Packer;
using Tharn.Common.RuleBook;
using Tharn.Net;
using Tharn.Sim;
using Velockets;
using Velockets.DebugTools;
using Velockets.Pools;

namespace Match.Bench;

/// <summary>
/// The traffic of many people on a game server that runs elsewhere, at little cost: each has a connection of his own, brings creatures into
/// the fight, runs about and shoots, but never looks at the states that he gets. Tells how many ticks came on time.
/// </summary>
internal sealed class Crowd(IPEndPoint server, int count)
{
    private const int Threads = 2;
    private const int ReportSeconds = 10;

    /// <summary>Together somewhat more than a server lets in: one in each of its frames.</summary>
    private const int NewcomersPerRound = 2;

    /// <summary>A server that is busy or full may have room later.</summary>
    private const int RetryMs = 5000;

    private readonly List<Visitor>[] _visitors = [.. Enumerable.Range(0, Threads).Select(_ => new List<Visitor>())];

    public void Run(int seconds)
    {
        var clock = Stopwatch.StartNew();
        var threads = _visitors.Select((visitors, index) => new Thread(() => Serve(visitors, index, clock, seconds))).ToArray();
        foreach (var thread in threads) thread.Start();
        while (clock.Elapsed.TotalSeconds < seconds)
        {
            Thread.Sleep(ReportSeconds * 1000);
            var all = new Tally();
            foreach (var visitors in _visitors)
            {
                lock (visitors) visitors.ForEach(visitor => visitor.MoveTally(all));
            }

            Console.WriteLine(
                $"{clock.Elapsed.TotalSeconds,4:0} s: {all.Playing} of {count} play; {all.States / ReportSeconds} states a second of "
                + $"{all.Bytes / Math.Max(1, all.States)} bytes; {1 - (all.Late / (double)Math.Max(1, all.States)):P2} on time");
        }

        foreach (var thread in threads) thread.Join();
    }

    /// <summary>Everybody sends once a tick, spread over it; newcomers come a few at a time.</summary>
    private void Serve(List<Visitor> visitors, int thread, Stopwatch clock, int seconds)
    {
        var pool = new ByteBufferPool();
        for (var round = 0L; clock.Elapsed.TotalSeconds < seconds; round++)
        {
            lock (visitors)
            {
                for (var newcomers = 0; newcomers < NewcomersPerRound; newcomers++)
                {
                    var number = (visitors.Count * Threads) + thread;
                    if (number < count) visitors.Add(new Visitor(pool, server, number, 0));
                }

                for (var i = 0; i < visitors.Count; i++)
                {
                    visitors[i].Update(clock.Elapsed.TotalMilliseconds);
                    if (visitors[i].IsRefused)
                        visitors[i] = new Visitor(pool, server, i * Threads + thread, clock.Elapsed.TotalMilliseconds + RetryMs);
                }
            }

            var rest = (round + 1) * GameState.TickDurationMs - clock.Elapsed.TotalMilliseconds;
            if (rest > 0) Thread.Sleep((int)rest);
            else round = (long)(clock.Elapsed.TotalMilliseconds / GameState.TickDurationMs);
        }

        visitors.ForEach(visitor => visitor.Leave());
    }

    private sealed class Tally
    {
        public int Playing;
        public long States;
        public long Bytes;
        public long Late;

        public void Take(Tally other)
        {
            Playing += other.Playing;
            States += other.States;
            Bytes += other.Bytes;
            Late += other.Late;
            (other.States, other.Bytes, other.Late) = (0, 0, 0);
        }
    }

    private sealed class Visitor
    {
        private const int SpawnPause = 3000;
        private const int PeoplePerAddress = 100;

        /// <summary>His own rounds leave him unsure by one tick; beyond it a state was sent late.</summary>
        private const double Tolerance = 2 * GameState.TickDurationMs;

        private readonly BufferPoolBase _pool;
        private readonly SmartSock _socket;
        private readonly double _start;
        private readonly string _id;
        private readonly Random _random;
        private readonly IPEndPoint _server;
        private readonly Tally _tally = new();
        private readonly BitPacker _packer = new();
        private readonly BitUnpacker _unpacker = new();
        private readonly byte[] _buffer = new byte[AuthRequest.MaxSize];
        private readonly List<Sample> _inputs = [];
        private readonly List<(uint Avatar, uint Member)> _creatures = [];
        private bool _hasSignedIn;
        private int _lastTick;
        private uint _avatar;
        private double _nextSpawn;
        private double _earliest = double.MaxValue;

        public Visitor(BufferPoolBase pool, IPEndPoint server, int number, double start)
        {
            (_pool, _id, _random, _start) = (pool, $"visitor{number}", new Random(number), start);
            _server = server;
            _socket = new SmartSock(pool, new BareSock(pool, server.AddressFamily, new LoggerStub(), AddressOf(number)));
        }

        public bool IsRefused { get; private set; }

        /// <summary>A server gives each address its share alone. On one machine there are addresses enough for everybody.</summary>
        private IPAddress? AddressOf(int number) =>
            _server.Address.Equals(IPAddress.Loopback) ? new IPAddress([127, 0, 1, (byte)(1 + (number / PeoplePerAddress))]) : null;

        public void MoveTally(Tally all)
        {
            all.Take(_tally);
            _earliest = double.MaxValue;
        }

        public void Update(double now)
        {
            if (now < _start) return;
            if (_socket.RemoteEndPoint is null) _socket.Connect(_server.Address, _server.Port);
            var packet = default(ReceivedSmartPacket);
            while (_socket.Receive(ref packet))
            {
                Read(new PeerMessage(packet.Buffer, packet.Offset, packet.Length), now);
                _pool.Put(packet.Buffer);
            }

            if (!_hasSignedIn && _socket.State == VelocketState.Connected)
            {
                _hasSignedIn = true;
                Send(new AuthRequest("", _id, _id, _id), reliable: true);
            }

            if (_lastTick > 0) Play(now);
            _socket.Tick();

            // Whoever waited too long for his turn, or lost the line, comes again.
            IsRefused |= _hasSignedIn && _socket.State == VelocketState.NotConnected;
            if (IsRefused) Leave();
        }

        public void Leave()
        {
            _socket.Disconnect();
            _socket.Close();
        }

        private void Read(PeerMessage message, double now)
        {
            switch ((ServerPacketContent)_unpacker.RevealType(message))
            {
                case ServerPacketContent.Auth:
                    IsRefused = !AuthResponse.Read(_unpacker).GameFound;
                    if (!IsRefused) Send(default(InitialStateRequest), reliable: true);
                    break;
                case ServerPacketContent.RuleBook:
                    ReadRuleBook();
                    break;
                case ServerPacketContent.RuleBookDelta:
                    _unpacker.UnpackUInt32(32);
                    Confirm(_unpacker.UnpackUInt32(8));
                    break;
                case ServerPacketContent.GameState when _lastTick == 0:
                    var state = new GameState(new GameState.GameStatePools());
                    new MessageSerializer(false).ReadGameState(state, _unpacker);
                    (_avatar, _lastTick) = (state.WorldState.Client.FindByAccount(_id).Id, state.Time);
                    _tally.Playing = 1;
                    Send(default(InitialStateAckRequest), reliable: true);
                    break;
                case ServerPacketContent.GameStateDelta:
                    _unpacker.UnpackSInt32(32);
                    Count(_unpacker.UnpackSInt32(32), message.Length, now);
                    break;
            }
        }

        private void ReadRuleBook()
        {
            var books = new ClientRuleBookHistory();
            if (!new MessageSerializer(false).TryReadRuleBook(books, new TableSet.Pools(), out var book, _unpacker)) return;
            foreach (var (id, member) in book.DropTeamMember) _creatures.Add((member.AvatarId, id));
            Confirm(books.LatestVersion);
        }

        /// <summary>A delta names only the version that it builds on, and the server passes over those that it has not sent yet.</summary>
        private void Confirm(uint version)
        {
            for (var next = version; next < version + 12; next++) Send(new RulebookAckRequest(next), reliable: true);
        }

        private void Count(int tick, int length, double now)
        {
            _lastTick = Math.Max(_lastTick, tick);
            var due = now - (tick * GameState.TickDurationMs);
            _earliest = Math.Min(_earliest, due);
            _tally.States++;
            _tally.Bytes += length;
            if (due - _earliest > Tolerance) _tally.Late++;
        }

        private void Play(double now)
        {
            if (now > _nextSpawn)
            {
                _nextSpawn = now + SpawnPause;
                var own = _creatures.FindAll(creature => creature.Avatar == _avatar);
                if (own.Count > 0) Send(new SpawnRequest(own[_random.Next(own.Count)].Member, 0), reliable: true);
            }

            var angle = (now / 2000) + _random.NextDouble();
            var direction = new System.Numerics.Vector2((float)Math.Cos(angle), (float)Math.Sin(angle));
            _inputs.Add(new Sample
            {
                PredictedTick = _lastTick + 3,
                VerifiedTick = _lastTick,
                MoveDirection = direction,
                LookPoint = new System.Numerics.Vector3(100 * direction.X, 5, 100 * direction.Y),
                FireButtonPressed = true,
            });
            if (_inputs.Count > 3) _inputs.RemoveAt(0);
            Send(new InputRequest(_inputs, _lastTick), reliable: false);
        }

        private void Send<T>(in T message, bool reliable)
            where T : struct, IMessage
        {
            _packer.Reset(_buffer, 0, _buffer.Length);
            _packer.PackMessage(message);
            _socket.Send(_buffer, 0, _packer.ByteCount, reliable);
        }
    }
}
