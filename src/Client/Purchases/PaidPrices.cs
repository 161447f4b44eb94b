using System.Globalization;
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
        if (product.IsValid) return (product.Price, product.Currency, $"{product.Price} {product.Currency}");
        return catalogPrice.Split(' ') is [var amount, var currency, ..]
            && decimal.TryParse(amount, CultureInfo.InvariantCulture, out var price)
            ? (price, currency, catalogPrice)
            : (0, FallbackCurrency, catalogPrice);
    }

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
