namespace Tharn.Meta;

/// <summary>All that a player can buy in the store, and the delivery of what was paid for.</summary>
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
    private readonly IReadOnlyCollection<PremiumOffer> _premiums =
        [.. catalog.PremiumConfig.PremiumBlueprints.Select(blueprint => new PremiumOffer(blueprint, profile.Premium))];

    public IReadOnlyCollection<Product> Products { get; } = [.. catalog.Products.Select(blueprint => new Product(blueprint, profile))];

    public IReadOnlyCollection<Offer> Offers { get; } = CreateOffers(catalog, profile, inventory, battlepassManager, offerVideoAd);

    public IReadOnlyCollection<PremiumBlueprint> PremiumBlueprints => catalog.PremiumConfig.PremiumBlueprints;

    public IReadOnlyCollection<BattlepassSeasonDescription> BattlepassSeasons => catalog.BattlepassConfig.Seasons;

    public IReadOnlyList<Offer> ActiveOffers => [.. Offers.Where(offer => offer.Active)];

    public Option<Offer> FindOffer(ProductId productId) => Offers.FirstOrDefault(offer => offer.Id == productId).AsOption();

    /// <summary>The offer if the player may buy it now; without a receipt nobody gets any other.</summary>
    public Option<Offer> FindOfferForSale(ProductId productId, DateTimeOffset now) =>
        FindOffer(productId).Filter(offer => offer.Active && !offer.IsExpired(now));

    public Offer GetOffer(ProductId productId) => FindOffer(productId).Value;

    public Option<Offer> FindOfferBySku(string sku) =>
        Offers.FirstOrDefault(offer => offer.Price is DollarPrice price && price.Sku.EqualsIgnoreCase(sku)).AsOption();

    /// <summary>
    /// Delivers what a store was paid for, by its SKU: a pack of money, an offer, premium or the premium line of the season. False for
    /// what nobody sells; else the outputs are for the record of purchases.
    /// </summary>
    public bool TryBuy(
        DateTimeOffset now,
        ProductId productId,
        ITharnAnalytics analytics,
        IMutableBundle transactionAttributes,
        out string? id,
        out string? dollarPrice)
    {
        var sku = productId.Value;
        if (Products.FirstOrDefault(product => product.Sku.EqualsIgnoreCase(sku)) is { } product)
        {
            (id, dollarPrice) = (product.Id.Value, product.DollarPrice);
            product.Buy(wallet, analytics);
            return true;
        }

        if (FindOfferBySku(sku).GetOrElse(null) is { } offer || FindOffer(productId).TryGetValue(out offer))
        {
            (id, dollarPrice) = (offer.Id.Value, offer.DollarPrice.GetOrElse(null));
            offer.Buy(now, analytics, wallet, transactionAttributes);
            return true;
        }

        if (_premiums.FirstOrDefault(premium => premium.Sku.EqualsIgnoreCase(sku)) is { } premium)
        {
            (id, dollarPrice) = (premium.Id.Value, premium.DollarPrice);
            premium.Buy(now, rewardLimit, dropTeam, analytics);
            return true;
        }

        if (battlepassManager.Battlepass.TryGetValue(out var battlepass) && battlepass.SeasonDescription.Sku.EqualsIgnoreCase(sku))
        {
            (id, dollarPrice) = (battlepass.SeasonId.Value, battlepass.DollarPrice);
            battlepass.BuyPremiumLine(analytics);
            return true;
        }

        (id, dollarPrice) = (null, null);
        return false;
    }

    private static IReadOnlyCollection<Offer> CreateOffers(
        ITharnCatalog catalog,
        TharnProfile profile,
        TharnInventory inventory,
        IBattlepassManager battlepassManager,
        OfferVideoAd offerVideoAd)
    {
        var items = inventory.BackedInventory.FindItemsByTag(OfferBlueprint.Tag).ToLookup(item => item.BlueprintId);
        return
        [
            .. catalog.Offers.Select(blueprint => new Offer(
                blueprint,
                catalog,
                profile,
                inventory,
                battlepassManager,
                offerVideoAd,
                items[blueprint.BlueprintId].FirstOrDefault().AsOption())),
        ];
    }
}
