/*
 * Translates between domain objects and the protobuf messages of the game gateway, in both
 * directions. The ToDto methods build requests from the outside in, each part calling the overload
 * for its own type, while the ToModel methods do the same for responses. Bundles, players and
 * catalogs travel as bytes that Serializer writes and reads. On the way in, parts that may be
 * absent pass through Required before use, and a oneof with no known case throws.
 */
using Google.Protobuf;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Domain.Model.Players;
using Nexarch.GameGateway.Client.Domain.Model;
using Nexarch.GameGateway.Client.Exceptions;
using Nexarch.Gateways;
using static Nexarch.Gateways.Envelopes;
using Serializer = Nexarch.Serialization.Serializer;

namespace Nexarch.GameGateway.Client.Serialization;

/// <summary>Domain objects to messages.</summary>
internal static class ToDtoConversions
{
    /// <summary>Stands for every reason to reject a game that has no code of its own.</summary>
    private const int UnknownErrorCode = 6001;

    public static Protocol.GameHostId ToDto(this GameHostId id) => new() { Value = id.Value };

    public static Protocol.GameId ToDto(this GameId id) => new() { Value = id.Value };

    public static Protocol.LobbyId ToDto(this LobbyId id) => new() { Value = id.Value };

    public static Protocol.PlayerId ToDto(this PlayerId id) => new() { Value = id.Value };

    public static Protocol.GameExtensionId ToDto(this GameExtensionId id) => new() { Value = id.Value };

    public static Protocol.CatalogVersion ToDto(this CatalogVersion version) => new() { Value = version.Value };

    public static Protocol.HostAndPort ToDto(this HostAndPort address) => new() { Host = address.Host, Port = address.Port };

    /// <summary>
    /// UnsafeWrap makes a ByteString over the array itself without a copy, so nothing may change
    /// those bytes while the message is in use.
    /// </summary>
    public static Protocol.Bundle ToDto(this IReadonlyBundle bundle) =>
        new() { Data = UnsafeByteOperations.UnsafeWrap(Serializer.BundleToBytes(bundle)) };

    /// <summary>
    /// Only an ErrorCodeException brings its own code. The message is the full ToString, so it
    /// holds the exception's type, inner exceptions and stack trace, not just its Message.
    /// </summary>
    public static Protocol.Error ToDto(this Exception reason) =>
        new() { Code = (reason as ErrorCodeException)?.ErrorCode ?? UnknownErrorCode, Message = reason.ToString() };

    public static Protocol.GetCatalogPartsRequest.Types.Part ToDto(this KnownCatalogPart part) =>
        new() { Id = new() { Value = part.Id.Value }, Version = part.Version.ToDto() };

    /// <summary>
    /// Extends a key-value pair, so the entries of a dictionary of players can be converted one by
    /// one; the id is the key, as the message takes it from there and not from the snapshot. The
    /// bytes are wrapped without a copy here too.
    /// </summary>
    public static Protocol.Player ToDto(this KeyValuePair<PlayerId, PlayerSnapshot> participant) => new()
    {
        Id = participant.Key.ToDto(),
        Data = UnsafeByteOperations.UnsafeWrap(Serializer.PlayerToBytes(participant.Value)),
    };

    /// <summary>
    /// Teams, like Members below, is a repeated field without a setter: the braces add to the list
    /// that the message already has.
    /// </summary>
    public static Protocol.ExtendGameRequest ToDto(this ExtendableGame game) => new()
    {
        GameId = game.Id.ToDto(),
        LobbyId = game.LobbyId.ToDto(),
        Attributes = game.Attributes.ToDto(),
        Teams = { game.Teams.Select(ToDto) },
        ClientEndpoint = game.ClientEndpoint.ToDto(),
        CatalogVersion = game.CatalogVersion.ToDto(),
    };

    private static Protocol.ExtendGameRequest.Types.Team ToDto(ExtendableGame.Team team) =>
        new() { Id = new() { Value = team.Id.Value }, Members = { team.Members.Select(ToDto) } };

    /// <summary>
    /// Setting Player or Bot also chooses the case of the oneof, by which the receiver tells them
    /// apart. A new kind of member needs its own arm, as any other value, null too, ends in the
    /// exception.
    /// </summary>
    private static Protocol.ExtendGameRequest.Types.Member ToDto(ExtendableGame.IMember model) => model switch
    {
        ExtendableGame.PlayerMember player =>
            new() { Player = new() { Attributes = player.Attributes.ToDto(), PlayerId = player.PlayerId.ToDto() } },
        ExtendableGame.BotMember bot => new() { Bot = new() { Attributes = bot.Attributes.ToDto() } },
        _ => throw new ArgumentException($"Unsupported team member (model={model})"),
    };
}

/// <summary>Messages to domain objects. A message that lacks something is an error.</summary>
internal static class ToModelConversions
{
    /// <summary>
    /// The inner Required runs first, which is why dto can be used without a check in the second
    /// argument. Select is lazy: a game that lacks a part throws when the sequence is read, not at
    /// this call.
    /// </summary>
    public static HostGamesResult ToModel(this Protocol.HostGamesResponse? dto) =>
        new(Required(Required(dto).TimeTillExpiration).ToTimeSpan(), dto!.Games.Select(ToModel));

    /// <summary>
    /// Required stands in the switch head, so the arms can rely on dto. A response with neither
    /// field set has the case None and ends in the exception, as does a case added to the protocol
    /// later.
    /// </summary>
    public static IExtendGameResult ToModel(this Protocol.ExtendGameResponse? dto) => Required(dto).ResponseCase switch
    {
        Protocol.ExtendGameResponse.ResponseOneofCase.InProgress =>
            new ExtendGameResult.InProgress(Required(dto!.InProgress.TimeTillExpiration).ToTimeSpan()),
        Protocol.ExtendGameResponse.ResponseOneofCase.Extension => new ExtendGameResult.Extension(
            new GameExtension(new GameExtensionId(Required(dto!.Extension.Id).Value), dto.Extension.Teams.Select(ToModel))),
        _ => throw new ArgumentException($"Unsupported response (response={dto})"),
    };

    /// <summary>
    /// Version needs no Required here, since its ToModel takes null and checks for itself. Deleted
    /// is a plain flag, false when the sender leaves it out.
    /// </summary>
    public static ICatalogPart ToModel(this Protocol.GetCatalogPartsResponse.Types.Part dto) => new CatalogPart(
        CatalogPartId.ValueOf(Required(dto.Id).Value),
        dto.Version.ToModel(),
        Serializer.CatalogFromBytes(Required(dto.Data).Data.ToByteArray()),
        dto.Deleted);

    private static Game ToModel(Protocol.HostGamesResponse.Types.Game dto) => new(
        new GameId(Required(dto.Id).Value),
        new LobbyId(Required(dto.LobbyId).Value),
        dto.CatalogVersion.ToModel(),
        dto.Attributes.ToModel(),
        dto.Teams.Select(ToModel));

    private static Team ToModel(Protocol.Team dto) => new(new TeamId(Required(dto.Id).Value), dto.Members.Select(ToModel));

    /// <summary>
    /// Protobuf strings are never null, so an absent ticket reads as an empty one and becomes
    /// nothing; a bot has no ticket at all. In both arms ToId comes before ToSnapshot, and
    /// arguments are evaluated in that order, so a missing player is caught by the check in ToId.
    /// </summary>
    private static IGameMember ToModel(Protocol.Member dto) => dto.MemberCase switch
    {
        Protocol.Member.MemberOneofCase.Player => new GameMemberPlayer(
            dto.Player.Player.ToId(),
            dto.Player.TicketId.Length == 0 ? default : Common.Option.Some(new TicketId(dto.Player.TicketId)),
            dto.Player.Player.ToSnapshot(),
            dto.Player.Attributes.ToModel()),
        Protocol.Member.MemberOneofCase.Bot =>
            new GameMemberBot(dto.Bot.Player.ToId(), dto.Bot.Player.ToSnapshot(), dto.Bot.Attributes.ToModel()),
        _ => throw new ArgumentException($"Unsupported member: {dto}"),
    };

    private static PlayerId ToId(this Protocol.Player? dto) => new(Required(Required(dto).Id).Value);

    /// <summary>
    /// Has no check of its own and relies on ToId having run on the same player before.
    /// </summary>
    private static PlayerSnapshot ToSnapshot(this Protocol.Player dto) => Serializer.PlayerFromBytes(dto.Data.ToByteArray());

    private static CatalogVersion ToModel(this Protocol.CatalogVersion? dto) => CatalogVersion.ValueOf(Required(dto).Value);

    private static IReadonlyBundle ToModel(this Protocol.Bundle? dto) => Serializer.BundleFromBytes(Required(dto).Data.ToByteArray());
}
