using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>What the engine gives every handler and hook of the game: the player, and the parsed catalog.</summary>
public sealed class TharnPlayerScope
{
    private const string Key = "player_scope";

    private readonly Lazy<(TharnPlayer Player, RegularGiftService Gifts)> _parts;
    private ExecutionScope? _madeFor;

    private TharnPlayerScope(TharnCatalog catalog, ModelBindingContext context)
    {
        (Catalog, BindingContext) = (catalog, context);
        _parts = new(() => CreateParts(catalog, context));
    }

    public TharnCatalog Catalog { get; }

    public ModelBindingContext BindingContext { get; }

    public TharnPlayer Player => _parts.Value.Player;

    public RegularGiftService RegularGiftService => _parts.Value.Gifts;

    public static TharnPlayerScope Bind(ModelBindingContext context) => new(TharnCatalog.Create(context.Catalog), context);

    /// <summary>
    /// The scope that handlers of one operation share. The engine keeps a scope for as long as the player is in memory, and the player's
    /// parts remember what they have read.
    /// </summary>
    /// <param name="readsAnew">
    /// The hooks of one kind share a scope of their own: the engine wants to see all that they look at, also what a handler has read
    /// before.
    /// </param>
    public TharnPlayerScope For(ExecutionScope current, bool readsAnew)
    {
        if (!current.Data.GetOptional<TharnPlayerScope>(Key).TryGetValue(out var scope)
            || (readsAnew && !ReferenceEquals(scope._madeFor, current)))
        {
            current.Data.Set(Key, scope = new(Catalog, BindingContext) { _madeFor = current });
        }

        return scope;
    }

    private static (TharnPlayer Player, RegularGiftService Gifts) CreateParts(TharnCatalog catalog, ModelBindingContext context)
    {
        var profile = new ProfileUnion(context.Profile);
        var experiments = context.Experiments.CreateSnapshot();
        var schedule = new ScheduleUnion(context.Schedule);
        var player = new TharnPlayer(
            catalog, profile, experiments, new InventoryUnion(context.Inventory), new WalletUnion(context.Wallet), schedule);
        return (player, new RegularGiftService(catalog, experiments, schedule, profile, player.VideoAdGlobal, catalog.RegularGiftSettings));
    }
}
