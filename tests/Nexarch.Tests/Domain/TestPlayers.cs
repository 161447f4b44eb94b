using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Tests.Domain;

/// <summary>Players to whom anything may happen, and what makes two of them equal.</summary>
internal static class TestPlayers
{
    private static readonly ICatalog[] ExperimentCatalogs =
    [
        .. new[] { "", "x", "xy", "yz" }.Select(
            ids => TestCatalog.Of(TestCatalog.Data(experiments: [.. ids.Select(id => ExperimentTests.Experiment(id.ToString()))]))),
    ];

    public static Player Create() => Player.New(new TestOperation(TestCatalog.Instance), EventPath.Root, TestCatalog.Instance, default);

    public static void AssertEqual(PlayerSnapshot live, PlayerSnapshot other)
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

    public static void DoSomething(Player player, Random random)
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
            () => profile.SetLastLogin(new DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc).AddMinutes(amount)),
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
