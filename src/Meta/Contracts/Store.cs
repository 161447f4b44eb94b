// Shapes of the store. Whoever builds a type for real deletes its shape here.
#pragma warning disable CS9113, IDE0060
namespace Tharn.Meta;

/// <summary>A price with variants for groups of the price experiments.</summary>
public sealed class PriceResolver
{
    /// <summary>
    /// Validated in the signature lets bad catalog data come back as errors in the result, so a
    /// caller has to check it before using the resolver. defaultPrice is an Option, so there may be
    /// none.
    /// </summary>
    public static Validated<PriceResolver> Create(
        ICatalog catalog, IErrorLocation location, Option<Price> defaultPrice, IBundleAttributeProvider attributes, BundlePath testPricePrefix) => throw Open.Shape;
    /// <summary>
    /// The experiment groups come in with each call and not with Create, and the result may be
    /// empty, so callers must cope with having no price.
    /// </summary>
    public Option<Price> Resolve(ExperimentsSnapshot experiments) => throw Open.Shape;
}

public interface IPremium
{
    bool IsActive { get; }
}

public sealed class TharnPremium(ITharnCatalog catalog, ProfileUnion profile)
{
    public bool IsActing(DateTimeOffset now) => throw Open.Shape;
}

public interface IBattlepassManager
{
    /// <summary>
    /// Empty has to be handled by each reader. TharnQuests and DefaultReceiveContentVisitor depend
    /// on this interface alone.
    /// </summary>
    Option<Battlepass> Battlepass { get; }
}

public sealed class BattlepassManager(ITharnCatalog catalog, TharnProfile profile, TharnInventory inventory, BattlepassConfig config) : IBattlepassManager
{
    public Option<Battlepass> Battlepass => throw Open.Shape;
}

public sealed class Battlepass
{
    public bool Purchased => throw Open.Shape;
    /// <summary>
    /// An Option keeps having no level apart from level 0.
    /// </summary>
    public Option<int> Level => throw Open.Shape;
    public bool IsLastLevelReached => throw Open.Shape;
    public BattlepassSeasonDescription SeasonDescription => throw Open.Shape;
    /// <summary>
    /// The caller supplies the time, so several checks in one operation can use the same instant.
    /// </summary>
    public bool IsActive(DateTimeOffset now) => throw Open.Shape;
}

/// <summary>Where granted content comes from.</summary>
public interface IContentSource;

public class DefaultReceiveContentVisitor(
    DateTimeOffset now,
    TharnWallet wallet,
    ITharnCatalog catalog,
    TharnProfile profile,
    TharnInventory inventory,
    IBattlepassManager battlepassManager,
    IContentSource contentSource,
    TharnAnalyticsTransaction transaction,
    ITharnAnalytics analytics) ;

public sealed class Offer;

/// <summary>
/// It takes the concrete BattlepassManager, so another implementation of IBattlepassManager can't
/// be passed here.
/// </summary>
public sealed class Shop(
    ITharnCatalog catalog,
    TharnProfile profile,
    TharnInventory inventory,
    TharnWallet wallet,
    TharnRewardLimit rewardLimit,
    DropTeam dropTeam,
    OfferVideoAd offerVideoAd,
    BattlepassManager battlepassManager);

public sealed class PlayerRandomShop(ProfileUnion profile, InventoryUnion inventory, TharnWallet wallet, RandomShopSchedule schedule);

public sealed class PlayerGacha(ITharnCatalog catalog, ProfileUnion profile, InventoryUnion inventory, VideoAdGlobal videoAdGlobal);
