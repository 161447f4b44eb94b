using Client.Screens;
using Nexarch.Domain.Model;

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

/// <summary>An offer as its card shows it; one class for each way to pay.</summary>
public abstract record OfferData
{
    public required string Id { get; init; }

    /// <summary>Its record in the content database.</summary>
    public required string DbId { get; init; }

    /// <summary>Its place among the offers.</summary>
    public int Index { get; init; }

    /// <summary>Until it ends. It goes down while the offer is shown.</summary>
    public TimeSpan Duration { get; set; }

    /// <summary>Null for an offer without one.</summary>
    public string? PromoVideoId { get; init; }

    public OfferGrade Grade { get; init; } = OfferGrade.Blue;

    public IReadOnlyList<BaseRewardContent> Rewards { get; init; } = [];

    public int BuyLimit { get; init; } = 1;

    public int CurrentBuyCount { get; init; }
}

/// <summary>Costs real money.</summary>
public sealed record RealOfferData : OfferData
{
    public required string Sku { get; init; }

    public decimal RealPrice { get; init; }

    public string Currency { get; init; } = "";

    /// <summary>Percent, beside the price.</summary>
    public int PriceDiscount { get; init; }

    /// <summary>Percent, on the card.</summary>
    public int OfferDiscount { get; init; }
}

/// <summary>Costs the game's own money.</summary>
public sealed record TharnCurrencyOfferData : OfferData
{
    public required Currency Currency { get; init; }

    public int Price { get; init; }

    public int OfferDiscount { get; init; }
}

/// <summary>Costs videos.</summary>
public sealed record AdOfferData : OfferData
{
    /// <summary>Watched so far.</summary>
    public int AdProgress { get; init; }

    public int AdPrice { get; init; }
}
