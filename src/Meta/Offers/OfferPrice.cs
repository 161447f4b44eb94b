namespace Tharn.Meta;

/// <summary>What an offer costs: real money, game money or watched videos.</summary>
public abstract record OfferPrice;

/// <summary>Paid from the wallet.</summary>
public sealed record TharnCurrencyPrice(Price Price, int PriceDiscountPercent, int OfferDiscountPercent) : OfferPrice;

/// <summary>Paid in the platform's store; the text is what players read.</summary>
public sealed record DollarPrice(string Sku, string DollarPriceString, int PriceDiscountPercent, int OfferDiscountPercent) : OfferPrice;

/// <summary>Paid by watching videos. The catalog's price has no views yet; a player's own counts them.</summary>
public sealed record AdPrice(int CurrentViewsCount, int TargetViewsCount) : OfferPrice;
