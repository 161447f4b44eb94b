using Client.Content;
using Client.Purchases;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>
/// What is for sale to this player at this moment. Every list is made anew when the player or the platform's prices have changed, and loses
/// an offer as soon as its time is up. An offer without a card is for a newer client.
/// </summary>
/// <param name="metaData">Has the player.</param>
/// <param name="cards">Of the offers that this client knows.</param>
/// <param name="purchase">Null where nothing can be bought for real money.</param>
public sealed class Offerings(IMetaData metaData, StoreDb cards, IPurchase? purchase = null)
{
    private readonly ScriptableStoreDb _cards = new(cards);
    private (TharnPlayerSnapshot? Player, IReadOnlyCollection<IPurchaseProduct> Products) _shown = (null, []);
    private List<OfferData> _offers = [];

    /// <summary>In the order of their cards.</summary>
    public IReadOnlyList<OfferData> SortedOffers
    {
        get
        {
            Refresh();
            if (_offers.Exists(offer => offer.EndsAt <= metaData.MetaServerTime))
                _offers = _offers.FindAll(offer => offer.EndsAt > metaData.MetaServerTime);
            return _offers;
        }
    }

    public IEnumerable<RealOfferData> RealOffers => SortedOffers.OfType<RealOfferData>();

    public IEnumerable<TharnCurrencyOfferData> CurrencyOffers => SortedOffers.OfType<TharnCurrencyOfferData>();

    /// <summary>Brings the season's pass; null where there is none.</summary>
    public TharnCurrencyOfferData? PassOffer => CurrencyOffers.FirstOrDefault(static offer => offer.Rewards.Any(static reward =>
        reward is BattlePassRewardContent));

    public IEnumerable<AdOfferData> AdOffers => SortedOffers.OfType<AdOfferData>();

    /// <summary>In the store.</summary>
    public IReadOnlyList<PremiumProductData> PremiumProducts => purchase.FindPremium(metaData.LatestPlayerSnapshot?.Shop, inShop: true);

    /// <summary>Only offered now and then.</summary>
    public IReadOnlyList<PremiumProductData> PremiumOffers => purchase.FindPremium(metaData.LatestPlayerSnapshot?.Shop, inShop: false);

    public IReadOnlyList<BattlePassProductData> BattlePassProducts =>
    [
        .. from season in metaData.LatestPlayerSnapshot?.Shop.BattlepassSeasons ?? []
           let product = purchase.FindProduct(season.Sku)
           where product is not null
           let price = product.GetPrice(season.DollarPrice)
           select new BattlePassProductData(season.Sku, price.Amount, price.Text, season.DbId.TryGetValue(out var id) ? id : null),
    ];

    /// <summary>In real money, for statistics; 0 for what is not sold.</summary>
    public decimal FindPrice(string id) =>
        purchase?.BankProducts.FirstOrDefault(product => product.Id == id)?.Price
        ?? RealOffers.FirstOrDefault(offer => offer.Id == id)?.RealPrice
        ?? PremiumProducts.Concat(PremiumOffers).FirstOrDefault(product => product.Id == id)?.Price
        ?? 0;

    private void Refresh()
    {
        var now = (metaData.LatestPlayerSnapshot, purchase?.AvailableProducts ?? []);
        if (now == _shown) return;
        _shown = now;
        _offers =
        [
            .. (now.LatestPlayerSnapshot?.Shop.ActiveOffers ?? []).Where(offer => _cards.GetOfferSettings(offer.OfferDbId) is not null)
                .Select(Read).OfType<OfferData>().OrderBy(offer => offer.Index),
        ];
    }

    /// <summary>One offer that can't be shown must not take the others with it.</summary>
    private OfferData? Read(Offer offer)
    {
        try
        {
            var left = offer.Duration(metaData.MetaServerTime);
            return left <= TimeSpan.Zero || Create(offer, metaData.MetaServerTime + left) is not { } data ? null : data;
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            return null;
        }
    }

    private OfferData? Create(Offer offer, DateTimeOffset end)
    {
        var player = metaData.LatestPlayerSnapshot!;
        var (id, dbId, index) = (offer.Id.Value, offer.OfferDbId, offer.UiOrder);
        OfferData? data = offer.Price switch
        {
            DollarPrice price when purchase.FindProduct(price.Sku)?.GetPrice(price.DollarPriceString) is { } real =>
                new RealOfferData(price.Sku, real.Amount, real.Currency, price.OfferDiscountPercent, price.PriceDiscountPercent)
                { Id = id, DbId = dbId, Index = index, EndsAt = end },
            AdPrice price =>
                new AdOfferData(price.CurrentViewsCount, price.TargetViewsCount) { Id = id, DbId = dbId, Index = index, EndsAt = end },
            TharnCurrencyPrice price => new TharnCurrencyOfferData(price.Price.Currency, price.Price.Amount, price.OfferDiscountPercent)
            { Id = id, DbId = dbId, Index = index, EndsAt = end },
            _ => null,
        };
        if (data is null) return null;
        var rewards = RewardParser.OfferToRewardContent(offer.Content.Parts, metaData);
        // Nobody can buy a pass for a season that is over.
        if (rewards.OfType<BattlePassRewardContent>().FirstOrDefault() is { } pass
            && metaData.MetaServerTime + pass.ActingTill is var seasonEnd && seasonEnd < end)
        {
            end = seasonEnd;
        }
        return data with
        {
            EndsAt = end,
            // Parsing would also take a number.
            Grade = Enum.GetNames<OfferGrade>().Contains(offer.Rarity) ? Enum.Parse<OfferGrade>(offer.Rarity) : OfferGrade.Blue,
            PromoVideoId = metaData.Catalog.PromoVideo.PromoVideoEnabled
                ? offer.PromoVideoUrl.Resolve(player.Experiments).GetOrElse(null)
                : null,
            Rewards = rewards,
            Content = [.. offer.Content.Parts],
            BuyLimit = offer.BuyLimit,
            CurrentBuyCount = offer.CurrentBuyCount,
        };
    }
}
