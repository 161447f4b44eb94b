using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.LootBoxes;
using Nexarch.Domain.Model.Migrations;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Events;
using Nexarch.Persistence;
using Nexarch.Sandbox;

namespace Nexarch.Tests.Domain;

public class ReplayTests
{
    /// <summary>What a client does: it holds yesterday's snapshot and replays what the backend recorded since.</summary>
    [Fact]
    public void ASnapshotAndTheRecordedEventsGiveTheLivePlayer()
    {
        var kinds = new HashSet<Type>();
        for (var seed = 0; seed < 300; seed++)
        {
            var random = new Random(seed);
            var operation = new TestOperation(TestCatalog.Instance);
            var live = Seeded(
                Player.New(operation, EventPath.Root, operation.Catalog, Option.Some<MigrationId>(3)), operation, seed);
            var replica = CreateReplica(live.CreateSnapshot());
            for (var round = 1; round <= 5; round++)
            {
                operation.Events.Clear();
                for (var step = 0; step < 20; step++)
                {
                    try
                    {
                        TestPlayers.DoSomething(live, random);
                    }
                    catch (Exception refused) when (refused is NexarchException or ArgumentException or InvalidOperationException)
                    {
                    }
                }

                kinds.UnionWith(operation.Events.Select(envelope => envelope.Event.GetType()));
                var version = new PlayerDataVersion(round);
                replica.ApplyTransactions(
                    [new Transaction(replica.Version, version, operation.CreatedAt, operation.Events, ReadonlyBundle.Empty)]);
                Assert.Equal(version, replica.Version);
                var snapshot = live.CreateSnapshot();
                TestPlayers.AssertEqual(snapshot, replica.CreateSnapshot());
                live = Seeded(Player.Restore(snapshot, operation, EventPath.Root, operation.Catalog), operation, seed);
                TestPlayers.AssertEqual(snapshot, live.CreateSnapshot());
            }
        }

        Assert.Equal(20, kinds.Count);
    }

    [Fact]
    public void AnEventWithoutAHomeIsAnError()
    {
        IEventsPlayer wallet = Wallet.Empty(NullOperationContext.Instance, EventPath.Root);
        IEventsPlayer inventory = InventoryEventsPlayer.Restore(EventPath.Root, InventorySnapshot.Empty);
        var received = new MoneyReceived(CurrencySource.Free, TestCatalog.Gold, 5);
        Assert.False(wallet.TryPlay(new EventPath("inv/5"), received));
        Assert.Contains("path=inv/6,", Assert.Throws<NexarchException>(() => inventory.TryPlay(new EventPath("inv/6"), received)).Message);
        Assert.Throws<NexarchException>(() => inventory.TryPlay(new EventPath("inv"), received));
        Assert.Throws<NexarchException>(() => new[] { wallet, inventory }.Replay(
            [new EventEnvelope(OperationStage.HandleCommand, new EventPath("elsewhere"), received)]));
    }

    [Fact]
    public void PathsMatchByWholeSegments()
    {
        var attributes = new EventPath("inv").CombineWith(new EventPath("12")).CombineWith(new EventPath(" /attr/ "));
        Assert.Equal("inv/12/attr", attributes.Value);
        Assert.True(attributes.StartsWith(new EventPath("inv/12")));
        Assert.False(attributes.StartsWith(new EventPath("inv/1")));
        Assert.False(attributes.StartsWith(EventPath.Root));
        Assert.Equal(attributes, EventPath.Root.CombineWith(attributes));
    }

    [Fact]
    public void AReplicaRefusesToBeChanged()
    {
        var wallet = Wallet.Empty(NullOperationContext.Instance, EventPath.Root);
        wallet.Play(new MoneyReceived(CurrencySource.Free, TestCatalog.Gold, 5));
        Assert.Throws<InvalidOperationException>(() => wallet.Withdraw(1, TestCatalog.Gold, null));
        Assert.Equal(5, wallet[TestCatalog.Gold]);
        var stored = new WalletUnion(wallet.CreateSnapshot());
        Assert.Equal(5, stored[TestCatalog.Gold]);
        Assert.Equal(
            "Can't mutate readonly wallet.", Assert.Throws<NexarchException>(() => stored.Withdraw(1, TestCatalog.Gold, null)).Message);
    }

    private static Player Seeded(Player player, TestOperation operation, int seed) => player with
    {
        Inventory = Inventory.Restore(
            operation,
            EventPath.Root,
            player.Inventory.CreateSnapshot(),
            operation.Catalog,
            new LootBoxDefaultOpenStrategy(new SeededRandom(seed))),
    };

    private static PlayerData CreateReplica(PlayerSnapshot snapshot) =>
        new(PlayerDataVersion.Initial, Player.Restore(snapshot, NullOperationContext.Instance, EventPath.Root, null));
}

internal sealed class SeededRandom(int seed) : IRandom
{
    private readonly Random _random = new(seed);

    public int Next(int from = 0, int to = int.MaxValue) => _random.Next(from, to);
}
