using Nexarch.Infrastructure;
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>What the engine gives every handler and hook of the game: the player, and the parsed catalog.</summary>
public sealed record TharnPlayerScope(
    TharnCatalog Catalog, RegularGiftService RegularGiftService, TharnPlayer Player, ModelBindingContext BindingContext)
{
    private const string Key = "player_scope";

    public static TharnPlayerScope Bind(ModelBindingContext context) => Create(TharnCatalog.Create(context.Catalog), context);

    /// <summary>
    /// The scope that the handlers and hooks of one operation share. The engine keeps a scope for as long as the player is in memory, and
    /// the player's parts remember what they have read.
    /// </summary>
    public TharnPlayerScope For(UnitOfWorkData operation)
    {
        if (!operation.GetOptional<TharnPlayerScope>(Key).TryGetValue(out var scope))
        {
            operation.Set(Key, scope = Create(Catalog, BindingContext));
        }

        return scope;
    }

    private static TharnPlayerScope Create(TharnCatalog catalog, ModelBindingContext context)
    {
        var profile = new ProfileUnion(context.Profile);
        var experiments = context.Experiments.CreateSnapshot();
        var schedule = new ScheduleUnion(context.Schedule);
        var player = new TharnPlayer(
            catalog, profile, experiments, new InventoryUnion(context.Inventory), new WalletUnion(context.Wallet), schedule);
        var gifts = new RegularGiftService(catalog, experiments, schedule, profile, player.VideoAdGlobal, catalog.RegularGiftSettings);
        return new TharnPlayerScope(catalog, gifts, player, context);
    }
}
