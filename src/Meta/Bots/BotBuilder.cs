using Nexarch.Domain.Model.Players;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Ephemeral;

namespace Tharn.Meta;

/// <summary>How far a bot seems to have come, for those who see it among players.</summary>
public readonly record struct BotStanding(LeagueRating Rating, int AccountLevel);

/// <summary>Puts a bot together: a player in memory only, who gets everything without paying.</summary>
public sealed class BotBuilder
{
    private readonly ITharnCatalog _catalog;
    private readonly ITharnAnalytics _analytics;
    private readonly Player _data;
    private readonly TharnPlayer _player;

    private BotBuilder(ITharnCatalog catalog)
    {
        _catalog = catalog;
        _data = EphemeralPlayer.Create(catalog.Raw, InventorySnapshot.Empty);
        _player = new TharnPlayer(
            catalog,
            new ProfileUnion(_data.Profile),
            ExperimentsSnapshot.Empty,
            new InventoryUnion(_data.Inventory),
            new WalletUnion(_data.Wallet),
            new ScheduleUnion(_data.Schedule));
        _analytics = new TharnAnalytics(
            new AnalyticsStub(),
            new TharnAnalyticsTransaction("bot"),
            NoPremium.Instance,
            new TharnPlayerSnapshotOnStart(_player.Wallet.Hard, _player.Wallet.Soft),
            "bot");
    }

    public static BotBuilder With(ITharnCatalog catalog) => new(catalog);

    /// <summary>Puts a new creature into a slot, and lets the action equip it.</summary>
    public BotBuilder InstallTharn(ItemBlueprintId tharnId, int slotNumber, Action<BotTharnBuilder>? action = null)
    {
        var item = _player.Inventory.BackedInventory.GrantItem(tharnId, checkBlueprint: true);
        var tharn = Tharn.New(_catalog, _player.Inventory, _ => default, item, null);
        _player.DropTeam.UnlockSlot(slotNumber);
        _player.DropTeam.InstallTharnToSlot(slotNumber, tharn.Id);
        action?.Invoke(new BotTharnBuilder(_analytics, _player, tharn));
        return this;
    }

    public BotBuilder Reach(BotStanding standing)
    {
        _player.Profile.League.Rating = standing.Rating;
        if (_catalog.PlayerProgression.TryGetValue(out var progression))
            PlayerLevelProgression.SetLevel(_player.Profile.Attributes, Math.Clamp(standing.AccountLevel, 1, progression.MaxLevel));
        return this;
    }

    public TharnPlayer Create() => _player;

    /// <summary>The bot as a match wants it.</summary>
    public PlayerSnapshot CreateSnapshot(string name)
    {
        _data.Profile.Name = name;
        return _data.CreateSnapshot();
    }
}
