using System.Globalization;
using Client.Purchases;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The offers that run for the player, ready to be shown. Those that run out while somebody looks leave it by themselves.</summary>
public sealed class OffersContainer(IMetaData metaData, PurchaseUpdater purchases)
{
    private readonly List<OfferData> _offers = [];
    private TharnPlayerSnapshot? _player;
    private int _productsCount = -1;
    private DateTimeOffset _updatedAt;

    /// <summary>In the order of the store.</summary>
    public IReadOnlyList<OfferData> SortedOffers => _offers;

    /// <summary>For real or the game's own money.</summary>
    public IEnumerable<OfferData> RealOffers => _offers.Where(offer => offer is not AdOfferData);

    public IEnumerable<AdOfferData> AdOffers => _offers.OfType<AdOfferData>();

    /// <summary>Each frame.</summary>
    public void Update()
    {
        var (player, products, now) = (metaData.LatestPlayerSnapshot!, purchases.Store.AvailableProducts, metaData.MetaServerTime);
        if (player != _player || products.Count != _productsCount)
        {
            (_player, _productsCount) = (player, products.Count);
            _offers.Clear();
            _offers.AddRange(player.Shop.ActiveOffers.Select(offer => Create(offer, player, products, now)).OfType<OfferData>().OrderBy(offer => offer.Index));
        }
        else
        {
            foreach (var offer in _offers) offer.Duration -= now - _updatedAt;
        }

        _offers.RemoveAll(offer => offer.Duration <= TimeSpan.Zero);
        _updatedAt = now;
    }

    private OfferData? Create(Offer offer, TharnPlayerSnapshot player, IReadOnlyCollection<IPurchaseProduct> products, DateTimeOffset now)
    {
        OfferData? data = offer.Price switch
        {
            DollarPrice price when products.FirstOrDefault(product => product.Sku == price.Sku) is { } product => CreateReal(offer, price, product),
            AdPrice price => new AdOfferData
            {
                Id = offer.Id.Value, DbId = offer.OfferDbId, AdProgress = price.CurrentViewsCount, AdPrice = price.TargetViewsCount,
            },
            TharnCurrencyPrice price => new TharnCurrencyOfferData
            {
                Id = offer.Id.Value, DbId = offer.OfferDbId, Currency = price.Price.Currency, Price = price.Price.Amount,
                OfferDiscount = price.OfferDiscountPercent,
            },
            _ => null,
        };
        return data is null ? null : data with
        {
            Index = offer.UiOrder, Duration = offer.Duration(now), BuyLimit = offer.BuyLimit, CurrentBuyCount = offer.CurrentBuyCount,
            Grade = Enum.TryParse<OfferGrade>(offer.Rarity, out var grade) ? grade : OfferGrade.Blue,
            Rewards = RewardParser.OfferToRewardContent(offer.Content.Parts, metaData),
            PromoVideoId = metaData.Catalog.PromoVideo.PromoVideoEnabled ? offer.PromoVideoUrl.Resolve(player.Experiments).GetOrElse(null) : null,
        };
    }

    private static RealOfferData CreateReal(Offer offer, DollarPrice price, IPurchaseProduct product)
    {
        var (amount, currency) = (product.Price, product.Currency);
        if (!product.IsValid)
        {
            if (price.DollarPriceString.Split(' ') is not [var number, var code]
                || !decimal.TryParse(number, NumberStyles.Number, CultureInfo.InvariantCulture, out amount))
            {
                Log.Error($"The price \"{price.DollarPriceString}\" of {offer.Id} can't be read.");
                (amount, code) = (0, "USD");
            }

            currency = code;
        }

        return new RealOfferData
        {
            Id = offer.Id.Value, DbId = offer.OfferDbId, Sku = price.Sku, RealPrice = amount, Currency = currency,
            OfferDiscount = price.OfferDiscountPercent, PriceDiscount = price.PriceDiscountPercent,
        };
    }
}
