using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;
using Nexarch.Domain.Model.Migrations;
using Nexarch.Domain.Model.Profiles;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure.Events;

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
            var live = Player.New(operation, seed);
            var replica = live.CreateReplica();
            for (var round = 0; round < 5; round++)
            {
                operation.Events.Clear();
                for (var step = 0; step < 20; step++)
                {
                    try
                    {
                        live.DoSomething(random);
                    }
                    catch (Exception refused) when (refused is NexarchException or ArgumentException or InvalidOperationException)
                    {
                    }
                }

                kinds.UnionWith(operation.Events.Select(envelope => envelope.Event.GetType()));
                replica.Replay(operation.Events);
                live.AssertEquals(replica);
                live.AssertEquals(live.CreateReplica());
                live = live.Restore(operation, seed);
            }
        }

        Assert.Equal(16, kinds.Count);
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

    private sealed record Player(Wallet Wallet, Inventory Inventory, Profile Profile, Schedule Schedule, ProfileMigrations Migrations)
    {
        private IEventsPlayer[] All => [Wallet, Inventory, Profile, Schedule, Migrations];

        public static Player New(TestOperation operation, int seed) => new(
            Wallet.Empty(operation, EventPath.Root),
            Inventory.Empty(operation, EventPath.Root, operation.Catalog, Strategy(seed)),
            Profile.New(operation, EventPath.Root),
            Schedule.Empty(operation, EventPath.Root),
            ProfileMigrations.Empty(operation, EventPath.Root, Option.Some<MigrationId>(3)));

        public Player CreateReplica() => new(
            (Wallet)WalletEventsPlayer.Restore(EventPath.Root, Wallet.CreateSnapshot()),
            InventoryEventsPlayer.Restore(EventPath.Root, Inventory.CreateSnapshot()),
            (Profile)ProfileEventsPlayer.Restore(EventPath.Root, Profile.CreateSnapshot()),
            (Schedule)ScheduleEventsPlayer.Restore(EventPath.Root, Schedule.CreateSnapshot()),
            (ProfileMigrations)ProfileMigrationsEventsPlayer.Restore(EventPath.Root, Migrations.CreateSnapshot()));

        public Player Restore(TestOperation operation, int seed) => new(
            Wallet.Restore(operation, EventPath.Root, Wallet.CreateSnapshot()),
            Inventory.Restore(operation, EventPath.Root, Inventory.CreateSnapshot(), operation.Catalog, Strategy(seed)),
            Profile.Restore(operation, EventPath.Root, Profile.CreateSnapshot()),
            Schedule.Restore(operation, EventPath.Root, Schedule.CreateSnapshot()),
            ProfileMigrations.Restore(operation, EventPath.Root, Migrations.CreateSnapshot()));

        public void Replay(IEnumerable<EventEnvelope> events) => All.Replay(events);

        public void AssertEquals(Player other)
        {
            var (inventory, others) = (Inventory.CreateSnapshot(), other.Inventory.CreateSnapshot());
            Assert.Equal(inventory.LastRegisteredItemId, others.LastRegisteredItemId);
            Assert.Equal(inventory.Items, others.Items);
            Assert.Equal(inventory.StackableItems, others.StackableItems);
            Assert.Equal(Wallet.Money, other.Wallet.Money);
            Assert.Equal(Profile.CreateSnapshot(), other.Profile.CreateSnapshot());
            Assert.Equal(Schedule.CreateSnapshot().Tasks, other.Schedule.CreateSnapshot().Tasks);
            Assert.Equal(Migrations.AppliedMigrations, other.Migrations.AppliedMigrations);
        }

        public void DoSomething(Random random)
        {
            var amount = random.Next(-5, 60);
            var item = Inventory.FindAllItems().Skip(random.Next(3)).FirstOrDefault();
            var source = CurrencySource.All[random.Next(6)];
            BundlePath path = "a/" + random.Next(4);
            TaskId task = random.Next(4) switch { 0 => "a", 1 => "b", 2 => "c", _ => "unknown" };
            var parameters = new DetachedBundle { ["n"] = random.Next(2) }.ToReadonly();
            Action[] actions =
            [
                () => Wallet.Grant(amount * 20, TestCatalog.Gold, source, null),
                () => Wallet.Withdraw(amount, TestCatalog.Gold, null),
                () => Inventory.GrantItem(TestCatalog.Sword, checkBlueprint: true),
                () => Inventory.BuyItem(TestCatalog.Sword, Wallet, TestCatalog.Gold, out _),
                () => Inventory.BuyAndOpenLootBox(TestCatalog.Chest, Wallet, out _, CurrencySource.LootBox, null),
                () => Inventory.GrantStackableItems(TestCatalog.Gem, amount),
                () => Inventory.WithdrawStackableItems(TestCatalog.Gem, amount),
                () => Inventory.WithdrawItem(item?.Id ?? ItemId.Zero),
                () => item?.Attributes.Set(path, amount),
                () => item?.Attributes.Set(path, "text"),
                () => item?.Attributes.Remove(path),
                () => Profile.Attributes.Set(path, amount / 7.0),
                () => Profile.Attributes.Remove(path),
                () => Profile.Name = amount < 0 ? " " : $"Player {amount}",
                () => Profile.SetLocale(new Locale(amount % 2 == 0 ? "en" : "de")),
                () => Profile.LastUsedCatalog = CatalogVersion.ValueOf(amount),
                () => Profile.SetLastLogin(new DateTime(2030, 1, 1).AddMinutes(amount)),
                () => Schedule.ScheduleTask(task, parameters, TimeSpan.FromHours(amount)),
                () => Schedule.ScheduleBackgroundTask(task, parameters, TimeSpan.FromHours(amount)),
                () => Schedule.PollReadyForExecution(out _),
                () => Schedule.Cancel(task),
                () => Migrations.RegisterAppliedMigration(amount),
            ];
            actions[random.Next(actions.Length)]();
        }

        private static ILootBoxOpenStrategy Strategy(int seed) => new LootBoxDefaultOpenStrategy(new SeededRandom(seed));
    }
}

internal sealed class SeededRandom(int seed) : IRandom
{
    private readonly Random _random = new(seed);

    public int Next(int from = 0, int to = int.MaxValue) => _random.Next(from, to);
}
