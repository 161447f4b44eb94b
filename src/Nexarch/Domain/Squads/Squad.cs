using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Squads.Events;
using Nexarch.Domain.Model.Squads.Exceptions;

namespace Nexarch.Domain.Model.Squads;

/// <summary>One operation on a squad: it has a time, and records what changed.</summary>
public interface ISquadContext
{
    DateTime Now { get; }

    IReadOnlyCollection<ISquadEvent> RegisteredEvents { get; }

    void RegisterEvent(ISquadEvent @event);
}

/// <summary>
/// Players who look for matches together. Like a player's data it changes only by events, so a client that replays them has the same
/// squad as the backend. How many members there may be is up to whoever admits them.
/// </summary>
public sealed class Squad : ISquadEventVisitor
{
    public readonly DateTime CreatedAt;
    public readonly PlayerId CreatorId;

    private readonly List<SquadMember> _players;

    private Squad(DateTime createdAt, PlayerId creatorId, LobbyId lobbyId, IEnumerable<SquadMember> members)
    {
        CreatedAt = createdAt;
        CreatorId = creatorId;
        LobbyId = lobbyId;
        _players = [.. members];
    }

    public LobbyId LobbyId { get; private set; }

    public IReadOnlyList<SquadMember> Members => _players.AsReadOnly();

    /// <summary>The creator is no member before joining.</summary>
    public static Squad New(ISquadContext context, PlayerId creatorId, LobbyId lobbyId) => new(context.Now, creatorId, lobbyId, []);

    public static Squad Restore(SquadSnapshot snapshot) => new(
        snapshot.CreatedAt,
        snapshot.CreatorId,
        snapshot.LobbyId,
        snapshot.Players.Select(member => new SquadMember(member.PlayerId, member.PlayerSnapshot, member.JoinedAt, member.Attributes)));

    public SquadSnapshot ToSnapshot() => new(
        CreatedAt,
        CreatorId,
        LobbyId,
        [
            .. _players.Select(
                member => new SquadMemberSnapshot(member.PlayerId, member.PlayerSnapshot, member.JoinedAt, member.Attributes)),
        ]);

    /// <summary>An empty squad moves to the lobby of whoever joins; joining twice changes nothing.</summary>
    public void PlayerJoin(
        ISquadContext context, PlayerId playerId, PlayerSnapshotVersioned playerSnapshot, LobbyId lobbyId, IReadonlyBundle joinAttributes)
    {
        if (lobbyId != LobbyId)
        {
            if (_players.Count > 0) throw new SquadLobbyIdMismatchException();

            ApplyEvent(context, new LobbyIdChanged(lobbyId));
        }

        if (!IsMember(playerId)) ApplyEvent(context, new PlayerJoined(playerId, playerSnapshot, context.Now, joinAttributes));
    }

    public void PlayerLeave(ISquadContext context, PlayerId playerId)
    {
        if (IsMember(playerId)) ApplyEvent(context, new PlayerLeft(playerId));
    }

    public void CreateMatchmakingTicket(ISquadContext context, PlayerId playerId, TicketId ticketId)
    {
        if (!IsMember(playerId)) throw new PlayerIsNotSquadMemberException();

        ApplyEvent(context, new MatchmakingTicketCreated(ticketId));
    }

    public void Handle(PlayerJoined @event) =>
        _players.Add(new SquadMember(@event.PlayerId, @event.PlayerSnapshot, @event.JoinedAt, @event.Attributes));

    public void Handle(PlayerLeft @event) => _players.RemoveAll(member => member.PlayerId == @event.PlayerId);

    /// <summary>A ticket is news for the members and no part of the squad.</summary>
    public void Handle(MatchmakingTicketCreated @event)
    {
    }

    public void Handle(LobbyIdChanged @event) => LobbyId = @event.NewLobbyId;

    private bool IsMember(PlayerId playerId) => _players.Exists(member => member.PlayerId == playerId);

    private void ApplyEvent(ISquadContext context, ISquadEvent @event)
    {
        context.RegisterEvent(@event);
        @event.Visit(this);
    }
}
