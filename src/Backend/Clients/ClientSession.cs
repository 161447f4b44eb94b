using Backend.Players;
using Google.Protobuf;
using Nexarch.Gateway.Protocol;
using Nexarch.Gateways;

namespace Backend.Clients;

/// <summary>
/// One client, from connecting until its connection ends. It is known by the player who signed in here, and by nothing it says.
/// </summary>
/// <param name="admit">Called before a new player is made here, who comes to be only if it returns.</param>
public sealed class ClientSession(ClientRequests requests, Action? admit = null)
{
    /// <summary>What unfolds to small objects takes sixty times its size in memory.</summary>
    public const int MaxLength = 512 * 1024;

    /// <summary>Shorter answers hardly shrink.</summary>
    private const int WorthCompressing = 512;

    public string? PlayerId { get; private set; }

    /// <summary>How many players have signed in here, one after the other.</summary>
    public int PlayerCount { get; private set; }

    /// <summary>How long a request is once it is unfolded. Its frame can be far smaller.</summary>
    public static int Measure(ClientToServer message) => message.RequestCompressed?.UncompressedSize ?? message.CalculateSize();

    /// <summary>Gives the frame that answers a frame. Throws when there was nothing in it that could be answered.</summary>
    public async Task<byte[]> Answer(ClientToServer message, bool compress)
    {
        var envelope = Read(message);
        var request = envelope.Request ?? new();
        var response = await requests.Answer(PlayerId, request, admit);
        if (response.Success?.Auth?.Authenticated is { } authenticated && PlayerId != authenticated.Id.Value)
        {
            PlayerId = authenticated.Id.Value;
            PlayerCount++;
        }

        return Write(new() { RequestId = envelope.RequestId, Response = response }, compress).ToByteArray();
    }

    private static RequestEnvelope Read(ClientToServer message)
    {
        var envelope = message.PayloadCase switch
        {
            _ when Measure(message) > MaxLength => throw new InvalidRequestException("A request that is too long"),
            ClientToServer.PayloadOneofCase.RequestUncompressed => message.RequestUncompressed,
            ClientToServer.PayloadOneofCase.RequestCompressed => RequestEnvelope.Parser.ParseFrom(
                Envelopes.Decompress(message.RequestCompressed.Bytes, message.RequestCompressed.UncompressedSize)),
            _ => throw new InvalidRequestException("No request that can be read"),
        };
        ClientLimits.Id(envelope.RequestId);
        return envelope;
    }

    private static ServerToClient Write(ResponseEnvelope envelope, bool compress)
    {
        if (!compress || envelope.CalculateSize() < WorthCompressing) return new() { ResponseUncompressed = envelope };

        var (size, bytes) = Envelopes.Compress(envelope);
        return new() { ResponseCompressed = new() { UncompressedSize = size, Bytes = bytes, RequestId = envelope.RequestId } };
    }
}
