/*
 * Adapts the shared GatewayLink to the messages of game servers: Wrap packs a request with its id
 * into a GameToMeta, and Unwrap takes the id and the response out of a MetaToGame. Connect has to
 * come before requests, which fail while there is no connection. The compression setting decides
 * only how requests go out; answers are read in whichever form they arrive.
 */
using Google.Protobuf;
using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Common.Threading;
using Nexarch.Gateways;
using Nexarch.Infrastructure;

namespace Nexarch.GameGateway.Client;

/// <summary>What <see cref="GameGatewayApi"/> needs of a link to the backend.</summary>
public interface IGameGatewayClient
{
    GatewayConnectionState State { get; }

    Task Connect();

    void Disconnect();

    /// <summary>
    /// An error that the backend reports comes back as an ordinary response here; DoRequest makes
    /// an exception of it.
    /// </summary>
    Task<Protocol.Response> Handle(RequestId requestId, Protocol.Request request, TimeSpan timeout);

    void Service();
}

/// <summary>The link of a game server to the backend.</summary>
public sealed class GameGatewayClient(
    string name, IGatewayConnectionFactory connectionFactory, TimeSpan defaultTimeout, bool compressionEnabled, TimeProvider? clock = null)
    : GatewayLink<Protocol.Request, Protocol.Response>(
        name, connectionFactory, CreateSettings(defaultTimeout, compressionEnabled, clock), NullLog.Instance), IGameGatewayClient
{
    /// <summary>More of a payload that can't be read would only fill the log.</summary>
    private const int LoggedBytes = 256;

    private protected override string ServerName => "GameGateway";

    private protected override string HandlingError => "Error on handle incoming message.";

    /// <summary>
    /// Builds a new message at each read. CreateSettings sets the interval to one second, and the
    /// silence allowed to ten.
    /// </summary>
    private protected override Protocol.Request KeepAliveRequest => new() { KeepAlive = new() };

    public Task Connect() => ConnectOnce();

    public void Disconnect() => Close(null);

    public Task<Protocol.Response> Handle(RequestId requestId, Protocol.Request request, TimeSpan timeout) =>
        Ask(requestId, request, timeout).ToTask(Execute.OnLastThread);

    private protected override IMessage Wrap(RequestId requestId, Protocol.Request request)
    {
        var envelope = new Protocol.RequestEnvelope { RequestId = new() { Value = requestId.Value }, Request = request };
        if (!CompressionEnabled) return new Protocol.GameToMeta { RequestUncompressed = envelope };

        // The size is that before compression, which Decompress needs on the other end: an
        // envelope of 1000 bytes packed into 400 goes out with UncompressedSize 1000.
        var (size, bytes) = Envelopes.Compress(envelope);
        return new Protocol.GameToMeta { RequestCompressed = new() { UncompressedSize = size, Bytes = bytes } };
    }

    /// <summary>
    /// A missing request id throws, as the answer would belong to no request. A missing response
    /// becomes an empty one, whose case is None, and DoRequest then throws for that request.
    /// </summary>
    private protected override (RequestId RequestId, Protocol.Response Response) Unwrap(byte[] payload)
    {
        var message = Parse(payload);
        // An empty payload parses without error but has the case None, so it ends in the last arm.
        var envelope = message.PayloadCase switch
        {
            Protocol.MetaToGame.PayloadOneofCase.ResponseUncompressed => message.ResponseUncompressed,
            Protocol.MetaToGame.PayloadOneofCase.ResponseCompressed => Protocol.ResponseEnvelope.Parser.ParseFrom(
                Envelopes.Decompress(message.ResponseCompressed.Bytes, message.ResponseCompressed.UncompressedSize)),
            var unsupported => throw ProtocolException.UnsupportedPayload(unsupported),
        };
        return (new RequestId(Envelopes.Required(envelope.RequestId).Value), envelope.Response ?? new());
    }

    private static Protocol.MetaToGame Parse(byte[] payload)
    {
        try
        {
            return Protocol.MetaToGame.Parser.ParseFrom(payload);
        }
        catch (InvalidProtocolBufferException error)
        {
            // Min keeps the range inside a short payload, where ToString would throw: 10 bytes are
            // shown whole, and of 1000 the first 256.
            var bytes = BitConverter.ToString(payload, 0, Math.Min(payload.Length, LoggedBytes));
            throw new NexarchException($"Error on parse gateway response (message_bytes={bytes}", error);
        }
    }

    /// <summary>The backend answers every sign of life, so a silent one hangs, and another may do better.</summary>
    private static GatewayClientSettings CreateSettings(TimeSpan defaultTimeout, bool compressionEnabled, TimeProvider? clock) => new()
    {
        KeepAliveInterval = TimeSpan.FromSeconds(1),
        LastReceivedMessageTimeout = TimeSpan.FromSeconds(10),
        DefaultRequestTimeout = defaultTimeout,
        CompressionEnabled = compressionEnabled,
        Clock = clock ?? TimeProvider.System,
    };
}
