using Backend.Matches;
using Backend.Players;
using Google.Protobuf;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Squads;
using Nexarch.Domain.Model.Squads.Exceptions;
using Nexarch.Gateway.Protocol;
using Nexarch.Persistence;
using Nexarch.Persistence.Sql;
using Nexarch.Sandbox;
using Case = Nexarch.Gateway.Protocol.Request.PayloadOneofCase;
using LobbyId = Nexarch.Domain.Model.LobbyId;
using Serializer = Nexarch.Serialization.Serializer;

namespace Backend.Squads;

/// <inheritdoc cref="ISquadGrain"/>
public sealed class SquadGrain(
    IGrainContext context, BackendSettings settings, SquadRules rules, SqlStorage storage, OperationThreads threads) : Grain, ISquadGrain
{
    private readonly SquadId _id = new(context.GrainId.Key.ToString()!);

    /// <summary>Goes on evenly, whatever happens to the machine's clock.</summary>
    private readonly ServerTimeFactory _time = new(DateTime.UtcNow, settings.Clock);

    /// <summary>How long members were listened to. Who is away is measured by it.</summary>
    private TimeSpan _watched;
    private readonly Dictionary<string, TimeSpan> _lastSeen = [];
    private DateTime _lastAsked = DateTime.UtcNow;
    private DateTime _lastTouched;

    public Task<bool> Create(string playerId, string lobby) => threads.Run(() =>
    {
        var change = new Change();
        try
        {
            var squad = Squad.New(change, new(playerId), new LobbyId(lobby));
            storage.Squads.Save(_id, 0, squad.ToSnapshot(), change.Events, change.Now);
            return true;
        }
        catch (OptimisticLockException)
        {
            return false;
        }
    });

    public async Task<byte[]> Answer(string playerId, byte[] bytes, SquadPlayer? player)
    {
        var request = Request.Parser.ParseFrom(bytes);
        try
        {
            var (answer, ticket) = await threads.Run(() => Execute(new(playerId), request, player));
            if (ticket is { } created)
            {
                // Whoever had to ask for it again would get another ticket, with which his friends don't search.
                var matchmaker = GrainFactory.GetGrain<IMatchmakerGrain>(Tickets.LobbyOf(created.Id));
                await Patience.Repeat(() => matchmaker.ExpectSquad(created.Id, created.Members));
            }

            return new Response { Success = answer }.ToByteArray();
        }
        catch (Exception error) when (error is not (TimeoutException or OrleansException))
        {
            if (error is SquadNotExistException)
            {
                // Clients can ask for any id.
                DeactivateOnIdle();
            }

            return new Response { Error = ClientErrors.Describe(error, request) }.ToByteArray();
        }
    }

    private (Response.Types.Success Answer, (string Id, string[] Members)? Ticket) Execute(
        PlayerId playerId, Request request, SquadPlayer? player)
    {
        switch (request.PayloadCase)
        {
            case Case.CreateAndJoinSquad:
            {
                var (version, squad) = Join(playerId, request.CreateAndJoinSquad.LobbyId, request.CreateAndJoinSquad.Attributes, player!);
                return (new()
                {
                    CreateAndJoinSquad = new()
                    {
                        SquadId = _id.Value, SquadSnapshotVersion = version,
                        SquadSnapshot = squad
                    }
                }, null);
            }

            case Case.JoinSquad:
            {
                var (version, squad) = Join(playerId, request.JoinSquad.LobbyId, request.JoinSquad.Attributes, player!);
                return (new() { JoinSquad = new() { SquadSnapshotVersion = version, SquadSnapshot = squad } }, null);
            }

            case Case.GetSquad:
            {
                var (version, squad) = Encode(LoadFor(playerId));
                return (new() { GetSquad = new() { SquadSnapshotVersion = version, SquadSnapshot = squad } }, null);
            }

            case Case.LeaveSquad:
                Update((squad, change) => squad.PlayerLeave(change, playerId));
                return (new() { LeaveSquad = new() }, null);
            case Case.CreateSquadMatchmakingTicket:
                var ticket = CreateTicket(playerId);
                return (new() { CreateSquadMatchmakingTicket = new() { TicketId = ticket.Id } }, ticket);
            default:
                return (new() { GetSquadEvents = FindEvents(playerId, request.GetSquadEvents.ClientSideSquadVersion) }, null);
        }
    }

    private (int Version, ByteString Squad) Join(PlayerId playerId, string lobby, Bundle? attributes, SquadPlayer player)
    {
        var snapshot = new PlayerSnapshotVersioned(Serializer.PlayerFromBytes(player.Snapshot), new(player.Version));
        // Where all have vanished only those who knock ask. Who goes into battle has left, and comes back by himself.
        Watch();
        DropLost(Load());
        var joined = Update((squad, change) =>
        {
            if (squad.Members.Count >= rules.Current.MaxMembers && squad.Members.All(member => member.PlayerId != playerId))
                throw new SquadIsFullException();

            squad.PlayerJoin(change, playerId, snapshot, new LobbyId(ClientLimits.Id(lobby)), ClientLimits.Read(attributes));
        });
        NoteActivity(playerId);
        return Encode(joined);
    }

    /// <summary>Whoever has not been heard of lately is not waited for.</summary>
    private (string Id, string[] Members) CreateTicket(PlayerId playerId)
    {
        var ticket = "";
        var squad = Update((squad, change) =>
        {
            ticket = Tickets.Create(squad.LobbyId.Value);
            squad.CreateMatchmakingTicket(change, playerId, new TicketId(ticket));
        });
        NoteActivity(playerId);
        return (ticket, [.. squad.Snapshot.Players.Select(member => member.PlayerId.Value).Where(id => !IsLost(id))]);
    }

    private GetSquadEventsResponse FindEvents(PlayerId playerId, int clientVersion)
    {
        var squad = DropLost(LoadFor(playerId));
        if (clientVersion < 0 || clientVersion > squad.Version)
            throw new InvalidSquadVersionException($"The squad has version {squad.Version}, not {clientVersion}.");

        if (clientVersion == squad.Version) return new();

        var (version, events) = storage.Squads.FindEvents(_id, clientVersion);
        if (version == clientVersion) throw new InvalidSquadVersionException($"Too much has happened since version {clientVersion}.");

        return new() { Version = version, Events = UnsafeByteOperations.UnsafeWrap(events) };
    }

    /// <summary>Whoever has not been heard of for a while has left: else his friends wait for him, and for ever where he leads.</summary>
    private SquadSnapshotVersioned DropLost(SquadSnapshotVersioned squad)
    {
        var lost = squad.Snapshot.Players.Select(member => member.PlayerId).Where(id => IsLost(id.Value)).ToList();
        return lost.Count == 0 ? squad : Update((stored, change) => lost.ForEach(id => stored.PlayerLeave(change, id)));
    }

    private bool IsLost(string member) => _watched - _lastSeen.GetValueOrDefault(member) > rules.Current.MemberConnectionTimeout;

    /// <summary>Only members see the others.</summary>
    private SquadSnapshotVersioned LoadFor(PlayerId playerId)
    {
        var squad = Load();
        if (squad.Snapshot.Players.All(member => member.PlayerId != playerId)) throw new PlayerIsNotSquadMemberException();

        NoteActivity(playerId);
        return squad;
    }

    private SquadSnapshotVersioned Load() => storage.Squads.Load(_id).GetOrThrow(() => new SquadNotExistException());

    /// <summary>Starts anew when another process changed the squad meanwhile.</summary>
    private SquadSnapshotVersioned Update(Action<Squad, ISquadContext> action)
    {
        while (true)
        {
            var stored = Load();
            var squad = Squad.Restore(stored.Snapshot);
            var change = new Change();
            action(squad, change);
            if (change.Events.Count == 0) return stored;

            try
            {
                var snapshot = squad.ToSnapshot();
                return new(storage.Squads.Save(_id, stored.Version, snapshot, change.Events, change.Now), snapshot);
            }
            catch (OptimisticLockException)
            {
                // What the other one made of it counts.
            }
        }
    }

    /// <summary>A squad lives as long as a member looks at it.</summary>
    private void NoteActivity(PlayerId playerId)
    {
        Watch();
        _lastSeen[playerId.Value] = _watched;
        if (_lastAsked - _lastTouched > TimeSpan.FromMinutes(1))
        {
            storage.Squads.Touch(_id, DateTime.UtcNow);
            _lastTouched = _lastAsked;
        }
    }

    /// <summary>Where nobody was heard, it was not the members who were away, but this process or its line.</summary>
    private void Watch()
    {
        var (now, most) = (_time.UtcNow, rules.Current.MemberConnectionTimeout / 2);
        var silence = now - _lastAsked;
        _watched += silence < most ? silence : most;
        _lastAsked = now;
    }

    private static (int Version, ByteString Squad) Encode(SquadSnapshotVersioned squad) =>
        (squad.Version, UnsafeByteOperations.UnsafeWrap(Serializer.SquadSnapshotToBytes(squad.Snapshot)));

    private sealed class Change : ISquadContext
    {
        private readonly List<ISquadEvent> _events = [];

        public List<ISquadEvent> Events => _events;

        public DateTime Now { get; } = DateTime.UtcNow;

        public IReadOnlyCollection<ISquadEvent> RegisteredEvents => _events;

        public void RegisterEvent(ISquadEvent @event) => _events.Add(@event);
    }
}
