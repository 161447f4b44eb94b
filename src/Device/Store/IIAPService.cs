namespace VX.IAP;

/// <summary>The device's store. Make a new one for each try to reach it.</summary>
public interface IIAPService : IDisposable
{
    /// <param name="products">By their SKUs.</param>
    /// <param name="onPurchase">Hears of every purchase until it is confirmed, also of those from earlier runs.</param>
    /// <param name="onInitialized">Once, whether it worked or not.</param>
    void Initialize(
        IReadOnlyDictionary<string, ProductType> products, Func<PurchaseResponse, PurchaseResult> onPurchase,
        Action<PurchaseSimpleResponse>? onInitialized);

    /// <summary>The game has delivered: the store may forget the purchase.</summary>
    void ConfirmPendingPurchase(PurchaseResponse purchaseResponse, Action<PurchaseSimpleResponse>? callback, ProductType productType);

    /// <summary>Null for what the store does not sell.</summary>
    Product? GetProduct(string? productId);

    IReadOnlyCollection<Product> GetAllProducts();

    void Buy(string productId, string? payload);
}
