using Client.Screens;
using Nexarch.Domain.Model;
using Tharn.Meta;

namespace Client.Purchases;

/// <summary>The look of an offer's card.</summary>
public enum OfferGrade
{
    Starterpack = 0,
    Gray = 1,
    Green = 2,
    Blue = 3,
    Violet = 4,
    Orange = 5,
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
    public int Index { get; init; }

    public required DateTimeOffset EndsAt { get; init; }

    /// <summary>Null where there is none to see.</summary>
    public string? PromoVideoId { get; init; }

    public OfferGrade Grade { get; init; } = OfferGrade.Blue;

    public IReadOnlyList<BaseRewardContent> Rewards { get; init; } = [];

    /// <summary>All that its card shows, also what it doesn't sell.</summary>
    public IReadOnlyList<IOfferContentPart> Content { get; init; } = [];

    public int BuyLimit { get; init; } = 1;

    public int CurrentBuyCount { get; init; }
}

/// <summary>Sold for real money.</summary>
/// <param name="OfferDiscount">Percent, on the card.</param>
/// <param name="PriceDiscount">Percent, beside the price.</param>
public sealed record RealOfferData(string Sku, decimal RealPrice, string Currency, int OfferDiscount, int PriceDiscount) : OfferData;

/// <summary>Paid by watching videos.</summary>
/// <param name="AdProgress">Watched so far.</param>
public sealed record AdOfferData(int AdProgress, int AdPrice) : OfferData;

/// <summary>Paid with the game's money.</summary>
public sealed record TharnCurrencyOfferData(Currency Currency, int Price, int OfferDiscount) : OfferData;
