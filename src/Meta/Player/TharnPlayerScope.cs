using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>What the engine gives every handler and hook of the game: the player, and the parsed catalog.</summary>
public sealed record TharnPlayerScope(
    ITharnCatalog Catalog, RegularGiftService RegularGiftService, TharnPlayer Player, ModelBindingContext BindingContext)
{
    public static TharnPlayerScope Bind(ModelBindingContext context)
    {
        var catalog = TharnCatalog.Create(context.Catalog);
        var profile = new ProfileUnion(context.Profile);
        var experiments = context.Experiments.CreateSnapshot();
        var schedule = new ScheduleUnion(context.Schedule);
        var videoAdGlobal = new VideoAdGlobal(catalog.VideoAdGlobalSettings, profile);
        var gifts = new RegularGiftService(catalog, experiments, context.Schedule, profile, videoAdGlobal, catalog.RegularGiftSettings);
        var player = new TharnPlayer(
            catalog, profile, experiments, new InventoryUnion(context.Inventory), new WalletUnion(context.Wallet), schedule);
        return new TharnPlayerScope(catalog, gifts, player, context);
    }
}
