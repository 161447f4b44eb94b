// Shapes of the store. Whoever builds a type for real deletes its shape here.
#pragma warning disable CS9113, IDE0060
namespace Tharn.Meta;

public interface IPremium
{
    bool IsActive { get; }
}

public sealed class Premium(TharnPremium premium, DateTimeOffset now) : IPremium
{
    public bool IsActive => throw Open.Shape;
}

public sealed class TharnPremium(ITharnCatalog catalog, ProfileUnion profile)
{
    public bool IsActing(DateTimeOffset now) => throw Open.Shape;
    public void AddDuration(DateTimeOffset now, TimeSpan duration) => throw Open.Shape;
}

public interface IBattlepassManager
{
    Option<Battlepass> Battlepass { get; }
}

public sealed class BattlepassManager(ITharnCatalog catalog, TharnProfile profile, TharnInventory inventory, BattlepassConfig config) : IBattlepassManager
{
    public Option<Battlepass> Battlepass => throw Open.Shape;
}

public sealed class Battlepass
{
    public bool Purchased => throw Open.Shape;
    public Option<int> Level => throw Open.Shape;
    public bool IsLastLevelReached => throw Open.Shape;
    public BattlepassSeasonDescription SeasonDescription => throw Open.Shape;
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

public sealed class Offer
{
    public ProductId Id => throw Open.Shape;
    public OfferPrice Price => throw Open.Shape;
    public bool IsExpired(DateTimeOffset now) => throw Open.Shape;
}

public sealed class Shop(
    ITharnCatalog catalog,
    TharnProfile profile,
    TharnInventory inventory,
    TharnWallet wallet,
    TharnRewardLimit rewardLimit,
    DropTeam dropTeam,
    OfferVideoAd offerVideoAd,
    BattlepassManager battlepassManager)
{
    public IReadOnlyList<Offer> ActiveOffers => throw Open.Shape;
    public bool TryBuy(
        DateTimeOffset now, ProductId productId, ITharnAnalytics analytics, IMutableBundle transactionAttributes, out string? id, out string? dollarPrice) =>
        throw Open.Shape;
}

public sealed class PlayerRandomShop(ProfileUnion profile, InventoryUnion inventory, TharnWallet wallet, RandomShopSchedule schedule)
{
    public void Buy(int slotNumber, ITharnAnalytics analytics) => throw Open.Shape;
    public void Generate(DateTimeOffset now, LeagueGroupId leagueGroupId) => throw Open.Shape;
}

public sealed class PlayerGacha(ITharnCatalog catalog, ProfileUnion profile, InventoryUnion inventory, VideoAdGlobal videoAdGlobal)
{
    public IReadOnlyCollection<GachaLine> Lines => throw Open.Shape;
    public Option<DateTimeOffset> ResetAt => throw Open.Shape;
    public void Reset(DateTimeOffset now) => throw Open.Shape;
}

public sealed class GachaLine
{
    public void ResetIfOutdated(DateTimeOffset now) => throw Open.Shape;
}
