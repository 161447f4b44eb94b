/*
 * Turns calls in domain types into protocol requests and the answers back into domain types. A
 * request is built in a lambda that the private Ask runs and sends through DoRequest, which throws
 * on an error answer, so converters see successes only. Operations with a result add a converter,
 * and the others drop the success message. Game results can also be encoded to bytes first and
 * sent later. Nothing is kept between calls but the client and the serializer.
 */
using Google.Protobuf;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;
using Nexarch.GameGateway.Client.Domain.Model;
using Nexarch.GameGateway.Client.Serialization;
using Nexarch.Gateways;

namespace Nexarch.GameGateway.Client;

/// <summary>
/// What a game server asks of the backend. Each operation is one request; failures come with its task, also those of arguments.
/// </summary>
public sealed class GameGatewayApi(IGameGatewayClient client, IJsonSerializer jsonSerializer)
{
    /// <summary>Parts that are new, changed or deleted since the known ones.</summary>
    public Task<IReadOnlyCollection<ICatalogPart>> GetCatalogPartsAsync(IEnumerable<KnownCatalogPart> known) =>
        GetCatalogPartsAsync(null, known);

    /// <summary>
    /// An answer without its GetCatalogParts message fails in Required. ToArray converts the parts
    /// before the task completes; a lazy sequence would bring a part that can't be converted to
    /// light only when the caller enumerates it.
    /// </summary>
    public Task<IReadOnlyCollection<ICatalogPart>> GetCatalogPartsAsync(CatalogVersion? version, IEnumerable<KnownCatalogPart> known) =>
        Ask<IReadOnlyCollection<ICatalogPart>>(
            () => new() { GetCatalogParts = new() { Version = version?.ToDto(), Known = { known.Select(part => part.ToDto()) } } },
            success => Envelopes.Required(success.GetCatalogParts).Parts.Select(part => part.ToModel()).ToArray());

    /// <summary>
    /// The lambda runs before the first await, so lobbyIds is enumerated by the time this call
    /// returns.
    /// </summary>
    public Task<HostGamesResult> HostGamesAsync(
        GameHostId gameHostId, IEnumerable<LobbyId> lobbyIds, IReadonlyBundle attributes, HostAndPort clientEndpoint) =>
        Ask(
            () => new()
            {
                HostGames = new()
                {
                    GameHostId = gameHostId.ToDto(),
                    LobbyIds = { lobbyIds.Select(id => id.ToDto()) },
                    Attributes = attributes.ToDto(),
                    ClientEndpoint = clientEndpoint.ToDto(),
                },
            },
            success => success.HostGames.ToModel());

    public Task CancelHostGamesAsync(GameHostId gameHostId) =>
        Ask(() => new() { CancelHostGames = new() { GameHostId = gameHostId.ToDto() } });

    public Task AcceptGameAsync(GameHostId gameHostId, GameId gameId, HostAndPort? clientEndpoint) => Ask(() => new()
    {
        AcceptGame = new() { GameHostId = gameHostId.ToDto(), GameId = gameId.ToDto(), ClientEndpoint = clientEndpoint?.ToDto() },
    });

    public Task RejectGameAsync(GameHostId gameHostId, GameId gameId, Exception reason) => Ask(() => new()
    {
        RejectGame = new() { GameHostId = gameHostId.ToDto(), GameId = gameId.ToDto(), Reason = reason.ToDto() },
    });

    /// <summary>
    /// The answer is either InProgress or Extension, which callers tell apart by type.
    /// </summary>
    public Task<IExtendGameResult> ExtendGameAsync(ExtendableGame game) =>
        Ask(() => new() { ExtendGame = game.ToDto() }, success => success.ExtendGame.ToModel());

    public Task AcceptGameExtensionAsync(GameId gameId, GameExtensionId extensionId) =>
        Ask(() => new() { AcceptGameExtension = new() { GameId = gameId.ToDto(), ExtensionId = extensionId.ToDto() } });

    /// <summary>
    /// Encodes and parses again, so a result sent at once takes the same path as one that was kept.
    /// The await puts a failure of the encoding into the task; a plain return would throw it at the
    /// caller.
    /// </summary>
    public async Task SaveGameResult<T>(GameId gameId, IReadOnlyDictionary<PlayerId, PlayerSnapshot> participants, T statistics)
        where T : notnull => await SaveGameResult(EncodeGameResult(gameId, participants, statistics)).ConfigureAwait(false);

    /// <summary>Sends what <see cref="EncodeGameResult"/> made, perhaps in an earlier process.</summary>
    public Task SaveGameResult(byte[] encoded) =>
        Ask(() => new() { SaveGameResult = Protocol.SaveGameResultRequest.Parser.ParseFrom(encoded) });

    /// <summary>A result as it can be kept until the backend has it.</summary>
    public byte[] EncodeGameResult<T>(GameId gameId, IReadOnlyDictionary<PlayerId, PlayerSnapshot> participants, T statistics)
        where T : notnull => new Protocol.SaveGameResultRequest
        {
            // The type name is that of the object at run time, not of T, and has no namespace:
            // renaming the statistics class changes what the backend receives.
            GameId = gameId.ToDto(),
            StatisticsTypeName = statistics.GetType().Name,
            StatisticsJson = jsonSerializer.Serialize(statistics),
            Participants = { participants.Select(participant => participant.ToDto()) },
        }.ToByteArray();

    /// <summary>Answers come under the lock of the client; reading a catalog there would hold up everybody else.</summary>
    private async Task<T> Ask<T>(Func<Protocol.Request> build, Func<Protocol.Response.Types.Success, T> convert) =>
        convert(await Ask(build).ConfigureAwait(ConfigureAwaitOptions.ForceYielding));

    /// <summary>
    /// build is called inside this async method so that its exceptions end up in the task. No
    /// timeout is passed, so the default of DoRequest applies.
    /// </summary>
    private async Task<Protocol.Response.Types.Success> Ask(Func<Protocol.Request> build) =>
        await client.DoRequest(build()).ConfigureAwait(false);
}
