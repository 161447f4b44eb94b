namespace Tharn.Meta;

/// <summary>A real player at one instant, as the scripts of offers see him.</summary>
internal sealed class PlayerOfferContext : LuaScriptPlayerContext, IPlayerOfferContext
{
    private readonly PlayerPayments _payments;
    private readonly Shop _shop;
    private readonly OffersCollection _activeOffers = new(offer => offer.Active);
    private readonly OffersCollection _completeOffers = new(offer => offer.Complete);

    public PlayerOfferContext(ITharnCatalog catalog, TharnPlayerView player, DateTimeOffset now)
        : base(catalog, player, now)
    {
        _payments = player.Profile.Payments;
        _shop = player.Shop;
        foreach (var offer in _shop.Offers) Actualize(offer);

        HasPurchased = _payments.HasPurchased;
        PaymentSum = (int)_payments.PaymentSum;
        PaymentMax = (int)_payments.PaymentMax;
        OpenSlotCount = player.DropTeam.FindAllOpenSlots().Count();
    }

    public bool IsAnyOfferActive => _activeOffers.Count > 0;

    public int OpenSlotCount { get; }

    public bool HasPurchased { get; }

    public int PaymentSum { get; }

    public int PaymentMax { get; }

    public void Actualize(Offer offer)
    {
        _activeOffers.ActualizeWith(offer);
        _completeOffers.ActualizeWith(offer);
    }

    public bool IsAnyOfferActiveByType(string type) => _activeOffers.ContainsOffersWithType(OfferType.ValueOf(type));

    public bool IsAnyOfferWithTagsActive(string[] tags) => _activeOffers.ContainsOffersWithAnyTag(tags.Select(Tag.ValueOf));

    public bool IsAnyOfferWithTagsComplete(string[] tags) => _completeOffers.ContainsOffersWithAnyTag(tags.Select(Tag.ValueOf));

    public bool IsOfferActive(string id) => _activeOffers.ContainsOffer(ProductId.ValueOf(id));

    public bool IsOfferComplete(string id) => _completeOffers.ContainsOffer(ProductId.ValueOf(id));

    /// <summary>Priorities from 1 up are a chain.</summary>
    public bool AllOffersBeforeComplete(string id) => _shop.FindOffer(ProductId.ValueOf(id)).TryGetValue(out var last)
        && _shop.Offers.Where(offer => offer.Priority >= 1 && offer.Priority < last.Priority).All(offer => offer.Complete);

    public bool IsSkuActive(string sku) => _activeOffers.ContainsOfferWithSku(sku);

    public bool IsSkuComplete(string sku) => _completeOffers.ContainsOfferWithSku(sku);

    public double LastActivatedOfferOr(string defaultTimeSpan, string? id) =>
        GetTimeSpanOrDefault(defaultTimeSpan, FindActivated(id).FlatMap(offer => offer.ActivatedAt));

    public double LastActivatedOfferWithTagsOr(string defaultTimeSpan, string tagName) =>
        GetTimeSpanOrDefault(defaultTimeSpan, FindLastActivated(WithTag(tagName)).FlatMap(offer => offer.ActivatedAt));

    public int GamesCountSinceLastActivatedOffer(string? id) => GamesCountSince(FindActivated(id));

    public int GamesCountSinceLastActivatedOfferWithTags(string tagName) => GamesCountSince(FindLastActivated(WithTag(tagName)));

    /// <summary>What the player paid in so many whole days up to today.</summary>
    public int PaymentSumPeriod(string defaultTimeSpan)
    {
        var today = new DateTimeOffset(Now.UtcDateTime.Date, TimeSpan.Zero);
        Observation.ChangesAt(today.AddDays(1));
        return BundleValueConversions.TryConvertStringToTimeSpan(defaultTimeSpan, out var span)
            ? _payments.GetPaymentSumPeriod(span.Days, today)
            : 0;
    }

    private static Func<Offer, bool> WithTag(string tagName)
    {
        var tag = Tag.ValueOf(tagName);
        return offer => offer.Tags.Contains(tag);
    }

    /// <summary>The named offer if it ever began; without a name the one that began last.</summary>
    private Option<Offer> FindActivated(string? id) => id is null
        ? FindLastActivated(_ => true)
        : _shop.FindOffer(ProductId.ValueOf(id)).Filter(offer => offer.ActivatedAt.IsExists);

    private Option<Offer> FindLastActivated(Func<Offer, bool> condition) => _shop.Offers
        .Where(offer => offer.ActivatedAt.IsExists && condition(offer))
        .MaxByOrDefault(offer => offer.ActivatedAt.Value)
        .AsOption();

    private int GamesCountSince(Option<Offer> offer) => GamesCount - offer.Map(known => known.GamesCountOnActivate).GetOrElse(0);
}
