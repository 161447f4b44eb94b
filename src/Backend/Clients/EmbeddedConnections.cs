using System.Collections.Concurrent;
using Google.Protobuf;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Gateway.Protocol;
using Nexarch.Gateways;

namespace Backend.Clients;

/// <summary>Connects clients in the backend's own process. Connecting waits until the backend has started.</summary>
internal sealed class EmbeddedConnections(Task<IHost> host) : IGatewayConnectionFactory
{
    public IGatewayConnection CreateConnection(ILog log) =>
        new Connection(new GatewaySession(host.GetAwaiter().GetResult().Services.GetRequiredService<ClientRequests>()), log);

    private sealed class Connection(GatewaySession session, ILog log) : IGatewayConnection
    {
        private readonly ConcurrentQueue<byte[]> _answers = new();

        public GatewayConnectionState ConnectionState { get; private set; } = GatewayConnectionState.Connected;

        /// <summary>Both ends live and die together.</summary>
        public TimeSpan TimeFromLastReceivedMessage => TimeSpan.Zero;

        public Option<byte[]> DequeueNextMessage() => _answers.TryDequeue(out var answer) ? Option.Some(answer) : default;

        public void Send(byte[] payload)
        {
            if (payload != FramedConnection.KeepAlive) _ = Task.Run(() => Answer(payload));
        }

        public void Disconnect(string reason, Option<Exception> error) => ConnectionState = GatewayConnectionState.Disconnected;

        public void Service()
        {
        }

        private async Task Answer(byte[] payload)
        {
            try
            {
                _answers.Enqueue((await session.Answer(ClientToServer.Parser.ParseFrom(payload), compress: false)).ToByteArray());
            }
            catch (Exception error)
            {
                log.Error("A request got no answer.", error);
            }
        }
    }
}
