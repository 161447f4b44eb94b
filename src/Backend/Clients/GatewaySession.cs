using Backend.Players;
using Nexarch.Gateway.Protocol;
using Nexarch.Gateways;

namespace Backend.Clients;

/// <summary>
/// One client, from connecting until its connection ends. It is known by the player who signed in here, and by nothing it says.
/// </summary>
/// <param name="admission">Null where all are welcome.</param>
public sealed class GatewaySession(ClientRequests requests, IAdmission? admission = null)
{
    /// <summary>What unfolds to small objects takes sixty times its size in memory.</summary>
    public const int MaxLength = 512 * 1024;

    /// <summary>Shorter answers hardly shrink.</summary>
    private const int WorthCompressing = 512;

    public string? PlayerId { get; private set; }

    /// <summary>How long a request is once it is unfolded. Its frame can be far smaller.</summary>
    public static int Measure(ClientToServer message) => message.RequestCompressed?.UncompressedSize ?? message.CalculateSize();

    /// <summary>How long an answer was before it was packed, which says more of the work that it took.</summary>
    public static int Measure(ServerToClient message) => message.ResponseCompressed?.UncompressedSize ?? message.CalculateSize();

    /// <summary>Throws when there was nothing in the message that could be answered.</summary>
    public async Task<ServerToClient> Answer(ClientToServer message, bool compress)
    {
        var envelope = Read(message);
        var request = envelope.Request ?? new();
        var response = await requests.Answer(PlayerId, request, admission);
        if (response.Success?.Auth?.Authenticated is { } authenticated)
        {
            PlayerId = authenticated.Id.Value;
            admission?.NoteSignIn(PlayerId);
        }

        if (response.Error is not null) admission?.NoteRefusal(PlayerId);
        if (response.Success?.FindGame?.ServerGameFound is { } found) admission?.NoteMatch(found.GameId.Value);
        if (response.Success is not null && request.GetGameResultForPostCombat is { } told) admission?.NoteResult(told.GameId.Value);
        return Write(new() { RequestId = envelope.RequestId, Response = response }, compress);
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
