namespace Tharn.Meta;

/// <summary>Everything of one player while an operation changes him: handlers and hooks work on the player through it.</summary>
public sealed class TharnPlayer : TharnPlayerView
{
    private readonly Lazy<LootBoxManager> _lootBoxManager;

    public TharnPlayer(
        ITharnCatalog catalog,
        ProfileUnion profile,
        ExperimentsSnapshot experiments,
        InventoryUnion inventory,
        WalletUnion wallet,
        ScheduleUnion schedule)
        : base(catalog, profile, experiments, inventory, wallet, schedule)
    {
        Schedule = schedule;
        _lootBoxManager = new(() => new LootBoxManager(Inventory, wallet, catalog));
    }

    public ScheduleUnion Schedule { get; }

    public LootBoxManager LootBoxManager => _lootBoxManager.Value;

    public PlayerGacha Gacha => PlayerGacha;

    /// <summary>Looked up anew each time, so that it knows a joker that this operation granted.</summary>
    public IReadOnlyCollection<Joker> Jokers => FindJokers();

    /// <summary>Creatures read their abilities again; call it after a change to ability items.</summary>
    public void InvalidateTharnCache()
    {
        if (!HasInventory) return;

        foreach (var tharn in Inventory.FindAllTharn()) tharn.ResetCache();
    }
}
