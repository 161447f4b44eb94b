namespace Tharn.Meta;

/// <summary>Those of a player's offers that pass a test, counted so that scripts get quick answers about types and tags.</summary>
public sealed class OffersCollection(Func<Offer, bool> partOfCollection)
{
    private readonly Dictionary<ProductId, Offer> _offersByProductId = [];
    private readonly Dictionary<string, Offer> _offersBySku = new(StringComparer.InvariantCultureIgnoreCase);
    private readonly Dictionary<OfferType, int> _offersCountByType = [];
    private readonly Dictionary<Tag, int> _offersCountByTag = [];

    public int Count => _offersByProductId.Count;

    /// <summary>Takes in, or lets go, an offer that may have changed.</summary>
    public void ActualizeWith(Offer offer)
    {
        if (partOfCollection(offer)) AddOffer(offer);
        else RemoveOffer(offer);
    }

    public void AddOffer(Offer offer)
    {
        if (!_offersByProductId.TryAdd(offer.Id, offer)) return;

        if (offer.Price is DollarPrice price) _offersBySku[price.Sku] = offer;

        _offersCountByType.Inc(offer.Type);
        foreach (var tag in offer.Tags) _offersCountByTag.Inc(tag);
    }

    public void RemoveOffer(Offer offer)
    {
        if (!_offersByProductId.Remove(offer.Id)) return;

        if (offer.Price is DollarPrice price) _offersBySku.Remove(price.Sku);

        _offersCountByType.Dec(offer.Type);
        foreach (var tag in offer.Tags) _offersCountByTag.Dec(tag);
    }

    public bool ContainsOffer(ProductId offerId) => _offersByProductId.ContainsKey(offerId);

    public bool ContainsOfferWithSku(string sku) => _offersBySku.ContainsKey(sku);

    public bool ContainsOffersWithType(OfferType offerType) => _offersCountByType.GetValueOrDefault(offerType) > 0;

    public bool ContainsOffersWithTag(Tag tag) => _offersCountByTag.GetValueOrDefault(tag) > 0;

    public bool ContainsOffersWithAnyTag(IEnumerable<Tag> tags) => tags.Any(ContainsOffersWithTag);
}
