using System.Diagnostics;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.Players;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Analytics;
using Nexarch.Infrastructure.PushNotification;
using Nexarch.Infrastructure.Time;
using Nexarch.Persistence.Sql;
using Nexarch.Sandbox;

namespace Nexarch.TestGame;

/// <summary>The smallest game there is: players have gold, buy swords and take names. It shows how a game plugs into the engine.</summary>
public static class Game
{
    public const int InitialGold = 100_000;

    public static readonly Currency Gold = Currency.ValueOf("gold");
    public static readonly ItemBlueprintId Sword = ItemBlueprintId.ValueOf("sword");

    public static CatalogData CreateCatalog()
    {
        var sword = new ItemBlueprint(Sword, "Sword", [], ReadonlyBundle.Empty, new Prices([new Price(1, Gold)]));
        return new CatalogData(
            ReadonlyBundle.Empty,
            [],
            [],
            new Dictionary<ItemBlueprintId, ItemBlueprint> { [Sword] = sword },
            [],
            [],
            [new CurrencyDescription(Gold, InitialGold, default)],
            CatalogData.Empty.PushNotificationMessages,
            [],
            CatalogProgressions.Empty);
    }

    public static Engine CreateEngine(
        SqlStorage storage, IUnitOfWorkFactory? units = null, IPushNotificationService? pushNotifications = null) => new Engine(
            units ?? new UnitOfWorkFactory(SystemTimeFactory.Instance),
            storage.Players,
            storage.GameResults,
            storage.Purchases,
            storage.Catalog,
            new DummyAnalyticsService(),
            pushNotifications ?? new CompositeNotificationService(
                new Dictionary<Domain.Model.PushNotification.PushTokenType, IPushNotificationService>()),
            isTestEnvironment: false).AddHandlersFrom<BuyCommand>();

    /// <summary>A fresh view of a player, for whom nothing is loaded yet.</summary>
    public static PlayerState CreateState(string playerId) => new(new Session(new PlayerId(playerId)));

    /// <summary>Signs a player in, who is created when they come for the first time.</summary>
    public static PlayerState SignIn(this Engine engine, string playerId)
    {
        var state = CreateState(playerId);
        engine.GetOrCreatePlayer(
            state,
            OperationSource.ClientApi,
            RequestId.Generate(),
            TransactionId.Generate(),
            ReadonlyBundle.Empty,
            Protocol.ProfileAttributes.Empty,
            isAuthServiceRequest: true);
        return state;
    }

    public static Transaction Handle(this Engine engine, PlayerState player, string transactionId, ICommand command) =>
        engine.Handle(player, OperationSource.ClientApi, RequestId.Generate(), new TransactionId(transactionId), command);

    /// <summary>This game in a process of its own, with what <c>Program</c> understands.</summary>
    public static Process Start(params string[] arguments) => Process.Start(
        new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "Nexarch.TestGame.dll"), .. arguments])
        {
            RedirectStandardOutput = true,
            // Killed, it could not take its debugging pipes out of the temporary folder.
            Environment = { ["DOTNET_EnableDiagnostics"] = "0" },
        })!;

    /// <summary>The player as stored, without doing anything to them.</summary>
    public static GetPlayerResult Load(this Engine engine, string playerId) =>
        engine.GetPlayerWithTriggersAvoiding(CreateState(playerId), OperationSource.AdministrationPanel);

    private sealed record Session(PlayerId PlayerId) : IPlayerSession;
}
