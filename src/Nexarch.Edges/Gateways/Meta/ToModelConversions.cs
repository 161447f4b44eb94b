using Google.Protobuf;
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Game;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Domain.Model.News;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Domain.Model.Squads;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateways;
using Nexarch.Sandbox;
using static Nexarch.Gateways.Envelopes;
using Proto = Nexarch.Gateway.Protocol;
using Serializer = Nexarch.Serialization.Serializer;
using Timestamp = Google.Protobuf.WellKnownTypes.Timestamp;

namespace Nexarch.Gateway.Client.Serialization;

/// <summary>Messages to domain objects. A message that lacks something is an error, but for the attributes of a transaction.</summary>
internal static class ToModelConversions
{
    public static PlayerId ToModel(this Proto.PlayerId? dto) => new(Required(dto).Value);

    public static PlayerDataVersion ToModel(this Proto.PlayerDataVersion? dto) => new(Required(dto).Value);

    public static PlayerSnapshot ToModel(this Proto.Player? dto) => Serializer.PlayerFromBytes(Required(dto).Data.ToByteArray());

    public static IReadonlyBundle ToModel(this Proto.Bundle? dto) => Serializer.BundleFromBytes(Required(dto).Data.ToByteArray());

    public static ICatalogPart ToModel(this Proto.GetCatalogPartsResponse.Types.Part dto) => new CatalogPart(
        CatalogPartId.ValueOf(Required(dto.Id).Value),
        dto.Version.ToModel(),
        Serializer.CatalogFromBytes(Required(dto.Data).Data.ToByteArray()),
        dto.Deleted);

    public static CatalogPartExternal ToModel(this Proto.GetCatalogUpdatesResponse.Types.CatalogPartExternal dto) =>
        new(CatalogPartId.ValueOf(dto.Id), CatalogVersion.ValueOf(dto.Version), dto.Link);

    public static NewsItem ToModel(this Proto.GetNewsResponse.Types.NewsItem dto) => new(new NewsItemId(dto.Id), dto.Attributes.ToModel());

    public static Transaction ToModel(this Proto.ExecuteCommandResponse? dto) => ToTransaction(
        Required(dto).BeforeExecution.ToModel(), dto!.AfterExecution.ToModel(), dto.Events, dto.ExecutedAt, dto.Attributes);

    public static Transaction ToModel(this Proto.Transaction dto) => ToTransaction(
        new(dto.VersionBeforeExecution), new(dto.VersionAfterExecution), dto.Events, dto.ExecutedAt, dto.Attributes);

    public static HandleReceiptResult ToModel(this Proto.HandleReceiptResponse? dto) => new(Required(dto).Purchases.Select(ToModel));

    public static GameResultWithProcessingTransactionResults ToModel(this Proto.GetGameResultForPostCombatResponse? dto) => new(
        new GameResult(Required(Required(dto).Results).Participants.Select(ToModel)),
        ToTransaction(dto!.BeforeExecution.ToModel(), dto.AfterExecution.ToModel(), dto.Events, dto.ExecutedAt, dto.Attributes));

    public static IFindGameResult ToModel(this Proto.FindGameResponse? dto) => Required(dto).ResponseCase switch
    {
        Proto.FindGameResponse.ResponseOneofCase.InProgress =>
            new InProgressResult(Required(dto!.InProgress.TimeTillExpiration).ToTimeSpan()),
        Proto.FindGameResponse.ResponseOneofCase.ServerGameFound => ToModel(dto!.ServerGameFound),
        Proto.FindGameResponse.ResponseOneofCase.LocalGameFound => ToModel(dto!.LocalGameFound),
        _ => throw new ArgumentException($"Unsupported response: {dto}"),
    };

    public static SquadSnapshotVersioned ToSquad(int version, ByteString snapshot) =>
        new(version, Serializer.SquadSnapshotFromBytes(snapshot.ToByteArray()));

    public static GetSquadEventsResult ToModel(this Proto.GetSquadEventsResponse? dto) => Required(dto).Events.IsEmpty
        ? GetSquadEventsResult.Empty
        : new(dto!.Version, Serializer.SquadEventsFromBytes(dto.Events.ToByteArray()));

    private static CatalogVersion ToModel(this Proto.CatalogVersion? dto) => CatalogVersion.ValueOf(Required(dto).Value);

    private static GameId ToModel(this Proto.GameId? dto) => new(Required(dto).Value);

    private static Transaction ToTransaction(
        PlayerDataVersion before, PlayerDataVersion after, Proto.Events? events, Timestamp? executedAt, Proto.Bundle? attributes)
    {
        var time = Required(executedAt).ToDateTime();
        return new(
            before,
            after,
            time,
            Serializer.EventsFromBytes(Required(events).Data.ToByteArray(), time),
            attributes?.ToModel() ?? ReadonlyBundle.Empty);
    }

    private static IPurchaseTransaction ToModel(Proto.HandleReceiptResponse.Types.Purchase dto)
    {
        var transaction = Required(dto.Transaction);
        return new PurchaseTransaction(
            new PurchaseId(Required(dto.Id).Value),
            ProductId.ValueOf(Required(dto.ProductId).Value),
            ToTransaction(
                transaction.BeforeExecution.ToModel(),
                transaction.AfterExecution.ToModel(),
                transaction.Events,
                transaction.ExecutedAt,
                transaction.Attributes));
    }

    private static GameResult.Player ToModel(Proto.PlayerGameResults dto) => new(
        dto.PlayerId.ToModel(),
        dto.PlayerSnapshot.ToModel(),
        new PlayerGameResultScoreline(Required(dto.PlayerScoreline).Data.ToModel()));

    private static ServerGameFoundResult ToModel(Proto.FindGameResponse.Types.ServerGameFound dto)
    {
        var server = Required(dto.GameServer);
        return new(dto.GameId.ToModel(), new HostAndPort(server.Host, server.Port), dto.CatalogVersion.ToModel());
    }

    private static LocalGameFoundResult ToModel(Proto.FindGameResponse.Types.LocalGameFound dto) =>
        new(dto.Id.ToModel(), dto.CatalogVersion.ToModel(), dto.Attributes.ToModel(), dto.Teams.Select(ToModel));

    private static Team ToModel(Proto.Team dto) => new(new TeamId(Required(dto.Id).Value), dto.Members.Select(ToModel));

    private static IGameMember ToModel(Proto.Member dto) => dto.MemberCase switch
    {
        Proto.Member.MemberOneofCase.Player => new GameMemberPlayer(
            dto.Player.Id.ToModel(),
            dto.Player.TicketId.Length == 0 ? default : Option.Some(new TicketId(dto.Player.TicketId)),
            dto.Player.Player.ToModel(),
            dto.Player.Attributes.ToModel()),
        Proto.Member.MemberOneofCase.Bot =>
            new GameMemberBot(dto.Bot.Id.ToModel(), dto.Bot.Player.ToModel(), dto.Bot.Attributes.ToModel()),
        _ => throw new ArgumentException($"Unsupported member: {dto}"),
    };
}
