using Client.Screens;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The look of an offer's card.</summary>
public enum OfferGrade
{
    Blue = 0,
    Green = 1,
    Gray = 2,
    Violet = 3,
    Orange = 4,
    Starterpack = 5,
    Hard = 6,
    Premium = 7,
}

/// <summary>An offer that runs for the player, as its card shows it.</summary>
public abstract record OfferData
{
    public required string Id { get; init; }

    /// <summary>Its record in the content database.</summary>
    public required string DbId { get; init; }

    /// <summary>Its place among the others.</summary>
    public required int Index { get; init; }

    public required DateTimeOffset EndsAt { get; init; }

    /// <summary>Null where there is none to see.</summary>
    public string? PromoVideoId { get; init; }

    public OfferGrade Grade { get; init; }

    public IReadOnlyList<BaseRewardContent> Rewards { get; init; } = [];

    public IReadOnlyList<IOfferContentPart> Content { get; init; } = [];

    public int BuyLimit { get; init; }

    public int CurrentBuyCount { get; init; }
}

/// <summary>Sold for real money.</summary>
public sealed record RealOfferData(string Sku, decimal RealPrice, string Currency, int OfferDiscount, int PriceDiscount) : OfferData;

/// <summary>Paid by watching videos.</summary>
/// <param name="AdProgress">Watched so far.</param>
/// <param name="AdPrice">Needed.</param>
public sealed record AdOfferData(int AdProgress, int AdPrice) : OfferData;

/// <summary>Paid with the game's money.</summary>
public sealed record TharnCurrencyOfferData(int Price, int OfferDiscount, int PriceDiscount) : OfferData;

/// <summary>A span of premium status that is for sale.</summary>
/// <param name="PriceString">With its currency, as players read it.</param>
public sealed record PremiumProductData(string Id, string Sku, decimal Price, string PriceString, TimeSpan Duration, Rarity Rarity)
{
    public string DbId => Id;
}

/// <summary>A season's premium line.</summary>
/// <param name="SeasonDbId">Null where the season has no record in the content database.</param>
public sealed record BattlePassProductData(string Sku, decimal Price, string PriceString, int? SeasonDbId)
{
    public string Id => Sku;
}
