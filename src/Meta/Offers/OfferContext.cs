using Nexarch.Lua;

namespace Tharn.Meta;

/// <summary>Runs the scripts that decide when an offer begins, is complete or is withdrawn.</summary>
public sealed class OfferContext(IPlayerOfferContext context)
{
    private readonly LuaConditions _conditions = new(context);

    static OfferContext() => RunAsLuaScriptExtension.ExposeToLua<IPlayerOfferContext>();

    public static OfferContext Create(ITharnCatalog catalog, TharnPlayerView player, DateTimeOffset now) =>
        new(new PlayerOfferContext(catalog, player, now));

    /// <summary>For the trial run of all scripts while the catalog is checked.</summary>
    public static OfferContext CreateValidating(ICatalogData catalog, TharnBlueprintCollection tharns, Lazy<HashSet<string>> knownSku) =>
        new(new OfferValidatingPlayer(catalog, tharns, knownSku));

    public bool Eval(string conditionLuaScript) => _conditions.Holds(conditionLuaScript);

    public void Actualize(Offer offer)
    {
        context.Actualize(offer);
        _conditions.Forget();
    }
}
