namespace Tharn.Meta;

/// <summary>As <see cref="LuaScriptValidatingPlayer"/>, which also refuses offers and SKUs that don't exist.</summary>
internal sealed class OfferValidatingPlayer(ICatalogData catalog, TharnBlueprintCollection tharns, Lazy<HashSet<string>> knownSku)
    : LuaScriptValidatingPlayer(tharns), IPlayerOfferContext
{
    public bool IsAnyOfferActive => false;

    public int OpenSlotCount => 1;

    public bool HasPurchased => false;

    public int PaymentSum => 0;

    public int PaymentMax => 0;

    public void Actualize(Offer offer)
    {
    }

    public bool IsAnyOfferActiveByType(string type) => false;

    public bool IsAnyOfferWithTagsActive(string[] tags) => false;

    public bool IsAnyOfferWithTagsComplete(string[] tags) => false;

    public bool IsOfferActive(string id) => CheckOfferId(id);

    public bool IsOfferComplete(string id) => CheckOfferId(id);

    public bool AllOffersBeforeComplete(string id) => CheckOfferId(id);

    public bool IsSkuActive(string sku) => CheckOfferSku(sku);

    public bool IsSkuComplete(string sku) => CheckOfferSku(sku);

    public double LastActivatedOfferOr(string defaultTimeSpan, string? id)
    {
        GamesCountSinceLastActivatedOffer(id);
        return LastActivatedOfferWithTagsOr(defaultTimeSpan, "");
    }

    public double LastActivatedOfferWithTagsOr(string defaultTimeSpan, string tagName) => PaymentSumPeriod(defaultTimeSpan);

    public int GamesCountSinceLastActivatedOffer(string? id)
    {
        if (id is not null) CheckOfferId(id);

        return 0;
    }

    public int GamesCountSinceLastActivatedOfferWithTags(string tagName) => 0;

    public int PaymentSumPeriod(string defaultTimeSpan)
    {
        LuaScriptTime.CheckTimeSpan(defaultTimeSpan);
        return 0;
    }

    private bool CheckOfferId(string id)
    {
        if (!catalog.FindItemBlueprint(ItemBlueprintId.ValueOf(id)).TryGetValue(out var item))
            throw new ArgumentException($"Bad offer id, no such blueprint: '{id}'");

        return OfferBlueprint.IsOfferBlueprint(item)
            ? false
            : throw new ArgumentException($"Bad offer id, not an offer blueprint: '{id}'");
    }

    private bool CheckOfferSku(string sku) => knownSku.Value.Contains(sku)
        ? false
        : throw new ArgumentException($"Bad offer SKU, no such blueprint: '{sku}'");
}
