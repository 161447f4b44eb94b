// Shapes of the store. Whoever builds a type for real deletes its shape here.
#pragma warning disable CS9113, IDE0060
namespace Tharn.Meta;

/// <summary>A price with variants for groups of the price experiments.</summary>
public sealed class PriceResolver
{
    public static Validated<PriceResolver> Create(
        ICatalog catalog, IErrorLocation location, Option<Price> defaultPrice, IBundleAttributeProvider attributes, BundlePath testPricePrefix) => throw Open.Shape;
    public Option<Price> Resolve(ExperimentsSnapshot experiments) => throw Open.Shape;
}

public interface IPremium
{
    bool IsActive { get; }
}

public sealed class TharnPremium(ITharnCatalog catalog, ProfileUnion profile);

public sealed class PremiumBlueprint;

public sealed class PremiumConfig
{
    public IReadOnlyCollection<PremiumBlueprint> PremiumBlueprints => throw Open.Shape;
    public bool BattleChestBonusEnabled => throw Open.Shape;
    public static Validated<PremiumConfig> CreateFrom(ICatalog catalog) => throw Open.Shape;
}

public sealed class ProductBlueprint
{
    public static bool IsProduct(ItemBlueprint blueprint) => throw Open.Shape;
    public static Validated<ProductBlueprint> CreateFrom(ItemBlueprint blueprint) => throw Open.Shape;
}

public sealed class OfferBlueprint
{
    public ItemBlueprintId Id => throw Open.Shape;
    public static bool IsOfferBlueprint(ItemBlueprint blueprint) => throw Open.Shape;
    public static Validated<OfferBlueprint> CreateFrom(
        ICatalog catalog,
        TharnBlueprintCollection tharns,
        DetailsCollection<WeaponDetailBlueprint> weaponDetails,
        DetailsCollection<ArmorDetailBlueprint> armorDetails,
        IReadOnlyCollection<PremiumBlueprint> premiums,
        ItemBlueprint blueprint,
        Lazy<HashSet<string>> knownSkus,
        bool validateOfferConditions) => throw Open.Shape;
}

public sealed class GachaConfig
{
    public Option<DateTimeOffset> ResetGachaAt => throw Open.Shape;
    public static Validated<GachaConfig> CreateFrom(ICatalog catalog, ShardsCollection shards) => throw Open.Shape;
}

public sealed class RandomShopSchedule
{
    public static Validated<RandomShopSchedule> From(ICatalog catalog) => throw Open.Shape;
}

public sealed class BattlepassConfig
{
    public static Validated<BattlepassConfig> From(
        ICatalog catalog,
        TharnBlueprintCollection tharns,
        DetailsCollection<WeaponDetailBlueprint> weaponDetails,
        DetailsCollection<ArmorDetailBlueprint> armorDetails,
        IReadOnlyCollection<PremiumBlueprint> premiums,
        CurrenciesCollection currencies) => throw Open.Shape;
}

public interface IBattlepassManager
{
    Option<Battlepass> Battlepass { get; }
}

public sealed class BattlepassManager(ITharnCatalog catalog, TharnProfile profile, TharnInventory inventory, BattlepassConfig config) : IBattlepassManager
{
    public Option<Battlepass> Battlepass => throw Open.Shape;
}

public sealed class BattlepassSeason
{
    public DateTimeOffset StartAt => throw Open.Shape;
    public DateTimeOffset EndAt => throw Open.Shape;
}

public sealed class Battlepass
{
    public bool IsLastLevelReached => throw Open.Shape;
    public BattlepassSeason SeasonDescription => throw Open.Shape;
    public bool IsActive(DateTimeOffset now) => throw Open.Shape;
}

/// <summary>Where granted content comes from.</summary>
public interface IContentSource;

public interface IContentPart
{
    void Accept(IContentVisitor visitor);
}

public interface ITharnContentPart : IContentPart;

public interface IAbilityContentPart : IContentPart;

public interface IContentVisitor;

public interface IContentPartFactory;

public sealed class DefaultContentPartFactory : IContentPartFactory;

public static class ContentParser
{
    public static Validated<IReadOnlyList<IContentPart>> Create(
        ICatalog catalog,
        IContentPartFactory partFactory,
        Tag tag,
        TharnBlueprintCollection tharns,
        DetailsCollection<WeaponDetailBlueprint> weaponDetails,
        DetailsCollection<ArmorDetailBlueprint> armorDetails,
        IReadOnlyCollection<PremiumBlueprint> premiums) => throw Open.Shape;
}

public class DefaultReceiveContentVisitor(
    DateTimeOffset now,
    TharnWallet wallet,
    ITharnCatalog catalog,
    TharnProfile profile,
    TharnInventory inventory,
    IBattlepassManager battlepassManager,
    IContentSource contentSource,
    TharnAnalyticsTransaction transaction,
    ITharnAnalytics analytics) : IContentVisitor;

/// <summary>What every script of the catalog may ask of a player.</summary>
public class LuaScriptPlayerContext(ITharnCatalog catalog, ITharnPlayer player, DateTimeOffset now);

/// <summary>Stands in for the player while scripts are checked: the same members, which only look at their arguments.</summary>
public class LuaScriptValidatingPlayer(TharnBlueprintCollection tharns);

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
