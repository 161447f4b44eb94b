namespace Tharn.Meta;

/// <summary>What the scripts of offers may ask of a player. Time spans are texts such as "3d"; the answer is in the same unit.</summary>
public interface IPlayerOfferContext : ILuaScriptPlayer
{
    bool IsAnyOfferActive { get; }

    int OpenSlotCount { get; }

    bool HasActivePremiumBattlePass { get; }

    bool HasPurchased { get; }

    int PaymentSum { get; }

    int PaymentMax { get; }

    /// <summary>Learns of an offer that has just changed.</summary>
    void Actualize(Offer offer);

    bool IsAnyOfferActiveByType(string type);

    bool IsAnyOfferWithTagsActive(string[] tags);

    bool IsAnyOfferWithTagsComplete(string[] tags);

    bool IsOfferActive(string id);

    bool IsOfferComplete(string id);

    bool AllOffersBeforeComplete(string id);

    bool IsSkuActive(string sku);

    bool IsSkuComplete(string sku);

    double LastActivatedOfferOr(string defaultTimeSpan, string? id);

    double LastActivatedOfferWithTagsOr(string defaultTimeSpan, string tagName);

    int GamesCountSinceLastActivatedOffer(string? id);

    int GamesCountSinceLastActivatedOfferWithTags(string tagName);

    int PaymentSumPeriod(string defaultTimeSpan);
}
