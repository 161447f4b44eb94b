using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Squads;
using Nexarch.Domain.Model.Squads.Events;
using Nexarch.Domain.Model.Squads.Exceptions;
using Nexarch.Infrastructure.Ephemeral;
using Nexarch.Matchmaking.Model.Squads;
using Nexarch.Sandbox;

namespace Nexarch.Tests.Domain;

public class SquadTests
{
    private static readonly PlayerSnapshotVersioned Data = new(
        EphemeralPlayer.Create(TestCatalog.Instance, InventorySnapshot.Empty).CreateSnapshot(), PlayerDataVersion.Initial);

    private readonly TestContext _context = new();

    [Fact]
    public void ASnapshotAndTheEventsGiveTheBackendsSquad()
    {
        var random = new Random(1);
        var squad = Squad.New(_context, Id(0), new LobbyId("a"));
        var replica = Squad.Restore(squad.ToSnapshot());
        for (var step = 0; step < 2000; step++)
        {
            var player = Id(random.Next(4));
            _context.Events.Clear();
            try
            {
                switch (random.Next(4))
                {
                    case 0:
                        squad.PlayerJoin(_context, player, Data, new LobbyId(random.Next(3) == 0 ? "a" : "b"), ReadonlyBundle.Empty);
                        break;
                    case 1:
                        squad.CreateMatchmakingTicket(_context, player, new TicketId("t"));
                        break;
                    default:
                        squad.PlayerLeave(_context, player);
                        break;
                }
            }
            catch (NexarchException)
            {
                Assert.Empty(_context.Events);
            }

            _context.Events.ForEach(change => change.Visit(replica));
            Assert.Equal(squad.Members, replica.Members);
            Assert.Equal(squad.LobbyId, replica.LobbyId);
            Assert.Equal(squad.Members, Squad.Restore(squad.ToSnapshot()).Members);
        }
    }

    [Fact]
    public void AnEmptySquadMovesToTheLobbyOfTheFirstMember()
    {
        var squad = Squad.New(_context, Id(0), new LobbyId("a"));
        Assert.Throws<PlayerIsNotSquadMemberException>(() => squad.CreateMatchmakingTicket(_context, Id(0), new TicketId("t")));
        squad.PlayerJoin(_context, Id(1), Data, new LobbyId("b"), ReadonlyBundle.Empty);
        squad.PlayerJoin(_context, Id(1), Data, new LobbyId("b"), new DetachedBundle { ["x"] = 1 }.ToReadonly());
        Assert.Equal(
            [new LobbyIdChanged(new LobbyId("b")), new PlayerJoined(Id(1), Data, _context.Now, ReadonlyBundle.Empty)], _context.Events);
        Assert.Throws<SquadLobbyIdMismatchException>(
            () => squad.PlayerJoin(_context, Id(2), Data, new LobbyId("a"), ReadonlyBundle.Empty));
    }

    [Fact]
    public void SquadIdsHaveTheAskedLength()
    {
        Assert.Equal(9, new RandomSquadIdGenerator(9).Generate().Value.Length);
        Assert.Throws<ArgumentException>(() => new RandomSquadIdGenerator(0));
    }

    private static PlayerId Id(int number) => new("player" + number);

    private sealed class TestContext : ISquadContext
    {
        public List<ISquadEvent> Events { get; } = [];

        public DateTime Now { get; } = new(2030, 1, 1);

        public IReadOnlyCollection<ISquadEvent> RegisteredEvents => Events;

        public void RegisterEvent(ISquadEvent @event) => Events.Add(@event);
    }
}
