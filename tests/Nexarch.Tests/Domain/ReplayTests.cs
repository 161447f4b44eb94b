using Nexarch.Common;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;
using Nexarch.Domain.Model.Migrations;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Events;
using Nexarch.Persistence;
using Nexarch.Sandbox;

namespace Nexarch.Tests.Domain;

public class ReplayTests
{
    private static readonly ICatalog[] ExperimentCatalogs =
    [
        .. new[] { "", "x", "xy", "yz" }.Select(
            ids => TestCatalog.Of(TestCatalog.Data(experiments: [.. ids.Select(id => ExperimentTests.Experiment(id.ToString()))]))),
    ];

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
                        DoSomething(live, random);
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
                AssertEqual(snapshot, replica.CreateSnapshot());
                live = Seeded(Player.Restore(snapshot, operation, EventPath.Root, operation.Catalog), operation, seed);
                AssertEqual(snapshot, live.CreateSnapshot());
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

    private static void AssertEqual(PlayerSnapshot live, PlayerSnapshot other)
    {
        Assert.Equal(live.Inventory.LastRegisteredItemId, other.Inventory.LastRegisteredItemId);
        Assert.Equal(live.Inventory.Items, other.Inventory.Items);
        Assert.Equal(live.Inventory.StackableItems, other.Inventory.StackableItems);
        Assert.Equal(live.Wallet.Money, other.Wallet.Money);
        Assert.Equal(live.Profile, other.Profile);
        Assert.Equal(live.Schedule.Tasks, other.Schedule.Tasks);
        Assert.Equal(live.Experiments.Experiments, other.Experiments.Experiments);
        Assert.Equal(live.PushTokenStorage.Tokens.Select(token => token.Id), other.PushTokenStorage.Tokens.Select(token => token.Id));
        Assert.Equal(live.Migrations.AppliedMigrations, other.Migrations.AppliedMigrations);
        Assert.Equal(live.Migrations.LastKnownMigrationOnProfileCreate, other.Migrations.LastKnownMigrationOnProfileCreate);
    }

    private static void DoSomething(Player player, Random random)
    {
        var (experiments, profile, inventory, wallet, schedule, pushTokens, migrations, _) = player;
        var amount = random.Next(-5, 60);
        var item = inventory.FindAllItems().Skip(random.Next(3)).FirstOrDefault();
        var source = CurrencySource.All[random.Next(6)];
        BundlePath path = "a/" + random.Next(4);
        TaskId task = random.Next(4) switch { 0 => "a", 1 => "b", 2 => "c", _ => "unknown" };
        var parameters = new DetachedBundle { ["n"] = random.Next(2) }.ToReadonly();
        var device = new PushTokenId(PushTokenType.Firebase, "device" + random.Next(4));
        Action[] actions =
        [
            () => wallet.Grant(amount * 20, TestCatalog.Gold, source, null),
            () => wallet.Withdraw(amount, TestCatalog.Gold, null),
            () => inventory.GrantItem(TestCatalog.Sword, checkBlueprint: true),
            () => inventory.BuyItem(TestCatalog.Sword, wallet, TestCatalog.Gold, out _),
            () => inventory.BuyAndOpenLootBox(TestCatalog.Chest, wallet, out _, CurrencySource.LootBox, null),
            () => inventory.GrantStackableItems(TestCatalog.Gem, amount),
            () => inventory.WithdrawStackableItems(TestCatalog.Gem, amount),
            () => inventory.WithdrawItem(item?.Id ?? ItemId.Zero),
            () => item?.Attributes.Set(path, amount),
            () => item?.Attributes.Set(path, "text"),
            () => item?.Attributes.Remove(path),
            () => profile.Attributes.Set(path, amount / 7.0),
            () => profile.Attributes.Remove(path),
            () => profile.Name = amount < 0 ? " " : $"Player {amount}",
            () => profile.SetLocale(new Locale(amount % 2 == 0 ? "en" : "de")),
            () => profile.LastUsedCatalog = CatalogVersion.ValueOf(amount),
            () => profile.SetLastLogin(new DateTime(2030, 1, 1).AddMinutes(amount)),
            () => schedule.ScheduleTask(task, parameters, TimeSpan.FromHours(amount)),
            () => schedule.ScheduleBackgroundTask(task, parameters, TimeSpan.FromHours(amount)),
            () => schedule.PollReadyForExecution(out _),
            () => schedule.Cancel(task),
            () => experiments.UpdateExperimentsFrom(ExperimentCatalogs[random.Next(4)], ExperimentTests.Analytics(), newPlayer: amount < 9),
            () => pushTokens.Register(device),
            () => pushTokens.Remove(device),
            () => migrations.RegisterAppliedMigration(amount),
        ];
        actions[random.Next(actions.Length)]();
    }
}

internal sealed class SeededRandom(int seed) : IRandom
{
    private readonly Random _random = new(seed);

    public int Next(int from = 0, int to = int.MaxValue) => _random.Next(from, to);
}
