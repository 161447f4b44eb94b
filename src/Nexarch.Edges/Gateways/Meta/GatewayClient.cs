/*
 * Adapts the general GatewayLink to the protobuf messages that a player's client exchanges with
 * the backend. HandleF passes a request to the link's Ask; Wrap and Unwrap translate between
 * requests or responses and the bytes on the wire, compressed or not. The request id travels in
 * the envelope both ways, which lets an answer be matched to its request. Connecting goes through
 * the link's ConnectOnce, whose outcome is copied into a new future for each caller.
 */
using Google.Protobuf;
using Nexarch.Common;
using Nexarch.Common.Logging;
using Nexarch.Common.Threading;
using Nexarch.Gateways;
using Nexarch.Infrastructure;

namespace Nexarch.Gateway.Client;

/// <summary>What <see cref="GatewayApi"/> needs of a link to the backend.</summary>
public interface IGatewayClient
{
    Future<Protocol.Response> HandleF(RequestId requestId, Protocol.Request request, TimeSpan timeout);
}

/// <summary>The link of a player's client to the backend.</summary>
public sealed class GatewayClient(string name, IGatewayConnectionFactory connectionFactory, GatewayClientSettings settings)
    : GatewayLink<Protocol.Request, Protocol.Response>(
        name, connectionFactory, settings, new LastingLog("Nexarch.Gateway.Client.PendingRequestRegistry")), IGatewayClient
{
    private protected override string ServerName => "gateway";

    private protected override string HandlingError => "Error on handle gateway response.";

    public Task Connect() => ConnectF().ToTask(Execute.OnSystemThreadPool);

    /// <summary>Every caller gets a future of their own, since a future has one consumer.</summary>
    public Future<Unit> ConnectF()
    {
        var promise = new Promise<Unit>();
        ConnectOnce().ContinueWith(
            connected =>
            {
                // A task wraps its error in an AggregateException; the inner one is passed on so
                // that callers can catch the actual type.
                if (connected.Exception is { InnerException: { } error }) promise.Fail(error);
                else promise.Success(Unit.Instance);
            },
            TaskContinuationOptions.ExecuteSynchronously);
        // Usually returned before the connection is up; the continuation above completes it.
        return promise.Future;
    }

    public void Disconnect(string? reason) => Close(reason);

    public Future<Protocol.Response> HandleF(RequestId requestId, Protocol.Request request, TimeSpan timeout) =>
        Ask(requestId, request, timeout);

    private protected override IMessage Wrap(RequestId requestId, Protocol.Request request)
    {
        // The id is put inside the envelope, so in the compressed form it is compressed together
        // with the request.
        var envelope = new Protocol.RequestEnvelope { RequestId = requestId.Value, Request = request };
        if (!CompressionEnabled) return new Protocol.ClientToServer { RequestUncompressed = envelope };

        // The size before compression is sent beside the bytes, as the receiving side needs it to
        // decompress, just as Unwrap does here.
        var (size, bytes) = Envelopes.Compress(envelope);
        return new Protocol.ClientToServer { RequestCompressed = new() { UncompressedSize = size, Bytes = bytes } };
    }

    private protected override (RequestId RequestId, Protocol.Response Response) Unwrap(byte[] payload)
    {
        var message = Parse(payload);
        switch (message.PayloadCase)
        {
            case Protocol.ServerToClient.PayloadOneofCase.ResponseUncompressed:
                return Answer(message.ResponseUncompressed.RequestId, message.ResponseUncompressed);
            case Protocol.ServerToClient.PayloadOneofCase.ResponseCompressed:
                var compressed = message.ResponseCompressed;
                var envelope = Protocol.ResponseEnvelope.Parser.ParseFrom(
                    Envelopes.Decompress(compressed.Bytes, compressed.UncompressedSize));
                // The id outside the compressed bytes wins when it is present; when it is empty,
                // the one inside the envelope is used.
                return Answer(compressed.RequestId.Length > 0 ? compressed.RequestId : envelope.RequestId, envelope);
            default:
                throw ProtocolException.UnsupportedPayload(message.PayloadCase);
        }
    }

    /// <summary>
    /// An envelope without a response yields an empty Response and not null. Its ValueCase is None,
    /// so GatewayApi.Read reports it as unsupported under the right request id.
    /// </summary>
    private static (RequestId RequestId, Protocol.Response Response) Answer(string requestId, Protocol.ResponseEnvelope envelope) =>
        (new RequestId(requestId), envelope.Response ?? new());

    /// <summary>The payload may hold credentials, so only its length is told.</summary>
    private static Protocol.ServerToClient Parse(byte[] payload)
    {
        try
        {
            return Protocol.ServerToClient.Parser.ParseFrom(payload);
        }
        catch (InvalidProtocolBufferException error)
        {
            throw new NexarchException($"Error on parse gateway response (message_data={payload.Length}", error);
        }
    }
}
