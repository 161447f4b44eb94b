using VX.IAP;

namespace Client.Purchases;

/// <summary>A product of the device's store, and what was bought of it.</summary>
public sealed record PlatformPurchaseProduct(string Sku) : IPurchaseProduct
{
    public PlatformPurchaseProduct(Product product) : this(product.Definition.Id)
    {
        (StoreSpecificId, Type) = (product.Definition.StoreSpecificId, product.Definition.ProductType);
        var shown = product.Metadata;
        (Price, PriceString, Currency) = (shown.LocalizedPrice, shown.PriceString, shown.CurrencyCode);
        (Title, Description, IsValid) = (shown.Title, shown.Description, true);
    }

    public string StoreSpecificId { get; init; } = "";

    public string? TransactionId { get; init; }

    public decimal Price { get; init; }

    public string PriceString { get; init; } = "";

    public string Currency { get; init; } = "";

    public string? Receipt { get; init; }

    public bool IsValid { get; init; }

    public bool WasProcessed => !string.IsNullOrEmpty(Receipt);

    public ProductType Type { get; init; }

    public string Title { get; init; } = "";

    public string Description { get; init; } = "";

    /// <param name="product">Null where the store has stopped to sell what it delivers; the purchase holds all the same.</param>
    public static PlatformPurchaseProduct FromPurchase(PurchaseResponse response, Product? product) =>
        (product is null ? new PlatformPurchaseProduct(response.ProductSku ?? "") : new PlatformPurchaseProduct(product)) with
        {
            TransactionId = response.TransactionId,
            Receipt = response.Receipt,
            IsValid = true,
        };

    /// <summary>For the log, which nobody must be able to buy with.</summary>
    public static string Mask(string? receipt) => receipt is { Length: > 4 } ? new string('*', 8) + receipt[^4..] : "********";
}
