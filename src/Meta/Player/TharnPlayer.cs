namespace Tharn.Meta;

/// <summary>Everything of one player while an operation changes him: handlers and hooks work on the player through it.</summary>
public sealed class TharnPlayer(
    ITharnCatalog catalog,
    ProfileUnion profile,
    ExperimentsSnapshot experiments,
    InventoryUnion inventory,
    WalletUnion wallet,
    ScheduleUnion schedule)
    : TharnPlayerView(catalog, profile, experiments, inventory, wallet, schedule)
{
    private LootBoxManager? _lootBoxManager;

    public ScheduleUnion Schedule => schedule;

    public LootBoxManager LootBoxManager => _lootBoxManager ??= new LootBoxManager(Inventory, wallet, catalog);

    public PlayerGacha Gacha => PlayerGacha;

    /// <summary>Looked up anew each time, so that it knows a joker that this operation granted.</summary>
    public IReadOnlyCollection<Joker> Jokers => Joker.FindAll(catalog, profile, VideoAdGlobal, inventory);

    /// <summary>Creatures read their abilities again; call it after a change to ability items.</summary>
    public void InvalidateTharnCache()
    {
        if (!HasInventory)
        {
            return;
        }

        foreach (var tharn in Inventory.FindAllTharn())
        {
            tharn.ResetCache();
        }
    }
}
