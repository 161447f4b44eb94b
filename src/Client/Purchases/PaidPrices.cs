using System.Globalization;
using Client.Texts;
using Tharn.Meta;

namespace Client.Purchases;

/// <summary>What the device's store sells of the catalog's things, at its own prices, or at the catalog's until it has told them.</summary>
public static class PaidPrices
{
    private const string FallbackCurrency = "USD";

    /// <param name="purchase">Null where nothing can be bought for real money.</param>
    public static IPurchaseProduct? FindProduct(this IPurchase? purchase, string sku) =>
        purchase?.AvailableProducts.FirstOrDefault(product => product.Sku == sku);

    /// <param name="catalogPrice">Such as "4.99 USD".</param>
    public static (decimal Amount, string Currency, string Text) GetPrice(this IPurchaseProduct product, string catalogPrice)
    {
        if (product.IsValid) return (product.Price, product.Currency, Write(product.Price, product.Currency));
        return catalogPrice.Split(' ') is [var amount, var currency, ..]
            && decimal.TryParse(amount, CultureInfo.InvariantCulture, out var price)
            ? (price, currency, Write(price, currency))
            : (0, FallbackCurrency, catalogPrice);
    }

    /// <summary>As the player's language writes numbers: "4,99 USD" in German.</summary>
    /// <param name="price">Its last zeros are written too.</param>
    /// <param name="currency">Such as "USD".</param>
    public static string Write(decimal price, string currency) =>
        string.Create(LocalizationWrapper.CurrentCultureInfo, $"{price} {currency}");

    /// <param name="inShop">False for what is only offered now and then.</param>
    public static PremiumProductData[] FindPremium(this IPurchase? purchase, Shop? shop, bool inShop) =>
    [
        .. from premium in shop?.PremiumBlueprints ?? []
           where premium.InShop == inShop
           let product = purchase.FindProduct(premium.Sku)
           where product is not null
           let price = product.GetPrice(premium.DollarPrice)
           select new PremiumProductData(premium.ProductId.Value, premium.Sku, price.Amount, price.Text, premium.Duration, premium.Rarity),
    ];
}
