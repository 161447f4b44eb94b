/*
 * Converts squads and their events to protobuf messages and back. A member and a PlayerJoined
 * event each carry a complete player, converted by the player conversions, so a change to the
 * player message affects squads too. Events leave through a visitor and return through a switch
 * over EventCase. No transaction time is needed for reading, because the times are stored in the
 * messages themselves.
 */
using Google.Protobuf.WellKnownTypes;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Squads;
using Nexarch.Domain.Model.Squads.Events;
using Nexarch.Sandbox;

namespace Nexarch.Serialization;

internal static partial class ToDtoConversions
{
    public static Proto.SquadSnapshot ToDto(this SquadSnapshot squad) => new()
    {
        CreatorId = squad.CreatorId.Value,
        CreatedAt = Timestamp.FromDateTime(squad.CreatedAt),
        LobbyId = squad.LobbyId.Value,
        Members = { squad.Players.Select(ToDto) },
    };

    /// <summary>
    /// The version is written beside the player because the player message has no field for it.
    /// Reading joins the two into a PlayerSnapshotVersioned again.
    /// </summary>
    public static Proto.SquadMemberSnapshot ToDto(this SquadMemberSnapshot member) => new()
    {
        PlayerId = member.PlayerId.Value,
        PlayerVersion = member.PlayerSnapshot.Version.Value,
        Player = member.PlayerSnapshot.Snapshot.ToDto(),
        JoinedAt = Timestamp.FromDateTime(member.JoinedAt),
        Attributes = member.Attributes.ToDto(),
    };

    public static Proto.SquadEventsBatch ToDto(this IEnumerable<ISquadEvent> events) =>
        new() { Events = { events.Select(change => change.Visit(ToDtoSquadEventVisitor.Instance)) } };

    /// <summary>
    /// Stateless, hence the shared instance. A new kind of squad event needs a Handle here and a
    /// case in the switch that reads them; the compiler insists on the first only.
    /// </summary>
    private sealed class ToDtoSquadEventVisitor : ISquadEventVisitor<Proto.SquadEvent>
    {
        public static readonly ToDtoSquadEventVisitor Instance = new();

        /// <summary>
        /// FromDateTime throws unless JoinedAt is a UTC time.
        /// </summary>
        public Proto.SquadEvent Handle(PlayerJoined @event) => new()
        {
            PlayerJoined = new()
            {
                PlayerId = @event.PlayerId.Value,
                PlayerVersion = @event.PlayerSnapshot.Version.Value,
                Player = @event.PlayerSnapshot.Snapshot.ToDto(),
                JoinedAt = Timestamp.FromDateTime(@event.JoinedAt),
                Attributes = @event.Attributes.ToDto(),
            },
        };

        public Proto.SquadEvent Handle(PlayerLeft @event) => new() { PlayerLeft = new() { PlayerId = @event.PlayerId.Value } };

        /// <summary>
        /// The names differ between the two sides: the ticket's creation is stored as
        /// JoinedMatchmaking, and reading maps it back.
        /// </summary>
        public Proto.SquadEvent Handle(MatchmakingTicketCreated @event) =>
            new() { JoinedMatchmaking = new() { TicketId = @event.TicketId.Value } };

        public Proto.SquadEvent Handle(LobbyIdChanged @event) => new() { LobbyIdChanged = new() { LobbyId = @event.NewLobbyId.Value } };
    }
}

internal static partial class ToModelConversions
{
    /// <summary>
    /// The constructor wants the time first and then the ids, and the members are converted at once
    /// into a new collection.
    /// </summary>
    public static SquadSnapshot ToModel(this Proto.SquadSnapshot dto) => new(
        Required(dto.CreatedAt).ToDateTime(), new PlayerId(dto.CreatorId), new LobbyId(dto.LobbyId), [.. dto.Members.Select(ToModel)]);

    public static SquadMemberSnapshot ToModel(this Proto.SquadMemberSnapshot dto) => new(
        new PlayerId(dto.PlayerId),
        new PlayerSnapshotVersioned(dto.Player.ToModel(), new PlayerDataVersion(dto.PlayerVersion)),
        Required(dto.JoinedAt).ToDateTime(),
        dto.Attributes.ToModel());

    public static IReadOnlyList<ISquadEvent> ToModel(this Proto.SquadEventsBatch dto) => [.. dto.Events.Select(ToModel)];

    /// <summary>
    /// An event with no case set, or one that this schema does not know, throws and so fails the
    /// whole batch, since the batch is converted eagerly.
    /// </summary>
    public static ISquadEvent ToModel(this Proto.SquadEvent dto) => dto.EventCase switch
    {
        Proto.SquadEvent.EventOneofCase.PlayerJoined => dto.PlayerJoined.ToModel(),
        Proto.SquadEvent.EventOneofCase.PlayerLeft => new PlayerLeft(new PlayerId(dto.PlayerLeft.PlayerId)),
        Proto.SquadEvent.EventOneofCase.JoinedMatchmaking =>
            new MatchmakingTicketCreated(new TicketId(dto.JoinedMatchmaking.TicketId)),
        Proto.SquadEvent.EventOneofCase.LobbyIdChanged => new LobbyIdChanged(new LobbyId(dto.LobbyIdChanged.LobbyId)),
        _ => throw new ArgumentException($"Unsupported squad event type code {dto.EventCase}", nameof(dto)),
    };

    /// <summary>
    /// Mirrors the conversion of a member, with the same four values, so a field added to one
    /// probably belongs in the other.
    /// </summary>
    private static PlayerJoined ToModel(this Proto.PlayerJoined dto) => new(
        new PlayerId(dto.PlayerId),
        new PlayerSnapshotVersioned(dto.Player.ToModel(), new PlayerDataVersion(dto.PlayerVersion)),
        Required(dto.JoinedAt).ToDateTime(),
        dto.Attributes.ToModel());
}
