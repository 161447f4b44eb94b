using System.Runtime.CompilerServices;
using Google.Protobuf;
using Nexarch.Common.Logging;
using Nexarch.Common.Threading;
using Nexarch.Compression;
using Nexarch.GameGateway.Client;
using Nexarch.Gateway.Client;
using Nexarch.Gateways;
using Nexarch.Infrastructure;
using Nexarch.TestGame;
using Game = Nexarch.GameGateway.Protocol;
using Meta = Nexarch.Gateway.Protocol;

namespace Nexarch.Tests.Gateways;

/// <summary>One of the two clients with a backend that knows its messages, so that a test states once what holds for both.</summary>
internal abstract class TestLink : IDisposable
{
    /// <summary>A test that waits for a socket which holds up its thread waits in vain.</summary>
    public static readonly TimeSpan SocketPatience = 2 * Waiting.Patience;

    public TurnedClock Clock { get; } = new();

    public abstract TestGateway Gateway { get; }

    public abstract GatewayConnectionState State { get; }

    public static TestLink Create(string kind, bool compression = true) =>
        kind == "game" ? new GameLink(compression) : new MetaLink(new() { CompressionEnabled = compression });

    public abstract Task Connect();

    public abstract void Disconnect();

    public abstract void Service();

    /// <summary>Completes when the backend's success is there.</summary>
    public abstract Task Ask(TimeSpan? timeout = null);

    /// <summary>The backend's frame for a request that came in.</summary>
    public abstract byte[] Answer(byte[] payload);

    /// <summary>Services the client until the task has ended.</summary>
    public async Task<T> Run<T>(T task)
        where T : Task
    {
        await Until(() => task.IsCompleted);
        return task;
    }

    public Task Until(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string awaited = "") =>
        Waiting.UntilAsync(condition, Service, awaited);

    /// <summary>A connection like a game server's, without a client.</summary>
    public static IGatewayConnection Connect(int port, TurnedClock clock, ILog log) =>
        new GameGatewayTcpConnectionFactory("localhost", port, SocketPatience, clock).CreateConnection(log);

    public void Dispose()
    {
        Disconnect();
        Gateway.Dispose();
    }

    private sealed class GameLink : TestLink
    {
        private readonly GameGatewayClient _client;

        public GameLink(bool compression)
        {
            Gateway = new TestGateway { Answer = Answer };
            var factory = new GameGatewayTcpConnectionFactory("localhost", Gateway.Port, SocketPatience, Clock);
            _client = new GameGatewayClient("Test", factory, TimeSpan.FromSeconds(5), compression, Clock);
        }

        public override TestGateway Gateway { get; }

        public override GatewayConnectionState State => _client.State;

        public override Task Connect() => _client.Connect();

        public override void Disconnect() => _client.Disconnect();

        public override void Service() => _client.Service();

        public override Task Ask(TimeSpan? timeout = null) => _client.DoRequest(new() { CancelHostGames = new() }, timeout);

        public override byte[] Answer(byte[] payload)
        {
            var message = Game.GameToMeta.Parser.ParseFrom(payload);
            var request = message.RequestUncompressed
                ?? Game.RequestEnvelope.Parser.ParseFrom(Open(message.RequestCompressed.Bytes, message.RequestCompressed.UncompressedSize));
            var envelope = new Game.ResponseEnvelope
            {
                RequestId = request.RequestId,
                Response = new() { Success = new() { CancelHostGames = new() } },
            };
            return TestGateway.Frame((message.RequestUncompressed is not null
                ? new Game.MetaToGame { ResponseUncompressed = envelope }
                : new Game.MetaToGame
                {
                    ResponseCompressed = new() { Bytes = Close(envelope), UncompressedSize = envelope.CalculateSize() },
                }).ToByteArray());
        }
    }

    public sealed class MetaLink : TestLink, IGatewayConnectionFactory
    {
        private readonly GatewayTlsConnectionFactory _connections;

        public MetaLink(GatewayClientSettings settings, IGatewayConnectionWatcher? watcher = null)
        {
            Gateway = new TestGateway(TestCertificates.Localhost) { Answer = Answer };
            _connections = new("localhost", Gateway.Port, SocketPatience, watcher, [TestCertificates.Root], Clock);
            Client = new GatewayClient("Test", this, settings with { Clock = Clock });
        }

        /// <summary>The newest.</summary>
        public IGatewayConnection? Connection { get; private set; }

        public GatewayClient Client { get; }

        public Func<Meta.Request, Meta.Response> Respond { get; set; } = _ => new() { Success = new() { CancelFindGame = new() } };

        public override TestGateway Gateway { get; }

        public override GatewayConnectionState State => Client.State;

        public IGatewayConnection CreateConnection(ILog log) => Connection = _connections.CreateConnection(log);

        public override Task Connect() => Client.Connect();

        public override void Disconnect() => Client.Disconnect(null);

        public override void Service() => Client.Service();

        public override Task Ask(TimeSpan? timeout = null) => Client
            .HandleF(RequestId.Generate(), new() { CancelFindGame = new() }, timeout ?? TimeSpan.FromSeconds(30))
            .ToTask(Execute.OnSystemThreadPool);

        public override byte[] Answer(byte[] payload)
        {
            var message = Meta.ClientToServer.Parser.ParseFrom(payload);
            var request = message.RequestUncompressed
                ?? Meta.RequestEnvelope.Parser.ParseFrom(Open(message.RequestCompressed.Bytes, message.RequestCompressed.UncompressedSize));
            var envelope = new Meta.ResponseEnvelope
            {
                RequestId = request.RequestId.ToUpperInvariant(), Response = Respond(request.Request),
            };
            return TestGateway.Frame((message.RequestUncompressed is not null
                ? new Meta.ServerToClient { ResponseUncompressed = envelope }
                : new Meta.ServerToClient
                {
                    ResponseCompressed = new() { Bytes = Close(envelope), UncompressedSize = envelope.CalculateSize() },
                }).ToByteArray());
        }
    }

    private static byte[] Open(ByteString bytes, int size) => Codec.Decode(bytes.ToByteArray(), size);

    private static ByteString Close(IMessage envelope) => ByteString.CopyFrom(Codec.Encode(envelope.ToByteArray()));
}
