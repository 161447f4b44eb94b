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
        FindOffer(productId).Filter(offer => offer.Active && !offer.IsExpired(now) && offer.CheckBattlePassContent(now));

    public Offer GetOffer(ProductId productId) => FindOffer(productId).Value;

    public Option<Offer> FindOfferBySku(string sku) =>
        Offers.FirstOrDefault(offer => offer.Price is DollarPrice price && price.Sku.EqualsIgnoreCase(sku)).AsOption();

    /// <summary>
    /// Delivers what a store was paid for, by its SKU: a pack of money, an offer, premium or the premium line of a season. False for
    /// what the catalog doesn't know; else the outputs are for the record of purchases.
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

        var offer = FindOfferBySku(sku).GetOrElse(null);
        if (offer is null && _premiums.FirstOrDefault(premium => premium.Sku.EqualsIgnoreCase(sku)) is { } premium)
        {
            (id, dollarPrice) = (premium.Id.Value, premium.DollarPrice);
            premium.Buy(now, rewardLimit, dropTeam, analytics);
            return true;
        }

        if (offer is null && BattlepassSeasons.LastOrDefault(season => season.Sku.EqualsIgnoreCase(sku)) is { } season)
        {
            (id, dollarPrice) = (season.Id.Value, season.DollarPrice);
            DeliverPass(season, now, analytics);
            return true;
        }

        // An offer also goes by its id, unless something else is sold by that.
        if (offer is not null || FindOffer(productId).TryGetValue(out offer))
        {
            (id, dollarPrice) = (offer.Id.Value, offer.DollarPrice.GetOrElse(null));
            offer.Buy(now, analytics, wallet, transactionAttributes);
            return true;
        }

        (id, dollarPrice) = (null, null);
        return false;
    }

    /// <summary>
    /// What is paid before midnight may arrive after it: then the pass is that of the season that runs. Who has no use for one gets as much
    /// amber as the store sells for its price.
    /// </summary>
    private void DeliverPass(BattlepassSeasonDescription paid, DateTimeOffset now, ITharnAnalytics analytics)
    {
        if (battlepassManager.Battlepass.TryGetValue(out var pass)
            && pass.HasUseForPremium(now)
            && (pass.SeasonId == paid.Id || pass.IsActive(now)))
        {
            pass.BuyPremiumLine(analytics);
            return;
        }

        var money = new Money(TharnCurrency.Hard, GetWorth(catalog, paid).GetOrThrow(() =>
            new PurchaseVerificationException($"Nobody can say what the pass of {paid.Id} is worth")));
        wallet.Grant(money, CurrencySource.Paid);
        analytics.TrackIncome(money, new TharnAnalyticsTransaction("shop_offer_collision", paid.Id.Value));
    }

    /// <summary>
    /// How much amber the store sells for the price of a season's pass. Where only the store knows that, it is worth as much as the pass of
    /// another season. None where the catalog has no price that can be read, of a pass or of amber.
    /// </summary>
    internal static Option<int> GetWorth(ITharnCatalog catalog, BattlepassSeasonDescription pass)
    {
        var price = catalog.BattlepassConfig.Seasons.Prepend(pass).Select(season => ReadPrice(season.DollarPrice))
            .FirstOrDefault(price => price > 0);
        var packs = catalog.Products.Where(product => product.Currency == TharnCurrency.Hard)
            .Select(product => (product.Amount, Price: ReadPrice(product.DollarPrice)))
            .Where(pack => pack.Price > 0)
            .OrderBy(pack => pack.Price)
            .ToList();
        var fitting = packs.FindLast(pack => pack.Price <= price);
        var (amount, packPrice) = fitting.Amount > 0 ? fitting : packs.FirstOrDefault();
        return amount > 0 && price > 0 ? Option.Some((int)Math.Ceiling(amount * price / packPrice)) : default;
    }

    /// <summary>0 for what isn't written as in "4.99 USD". Other readers take "4,99" for 499.</summary>
    internal static decimal ReadPrice(string? text) =>
        text?.Contains(',') == true ? 0 : PriceUtils.ReadDollars(text).GetOrElse(0);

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
