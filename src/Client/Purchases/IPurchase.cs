using VX.IAP;

namespace Client.Purchases;

public enum PurchaseModelState
{
    Init = 0,
    RefreshProducts = 1,

    /// <summary>The only one in which something can be bought.</summary>
    Idle = 2,
    ProcessPending = 3,
    PreValidation = 4,
    StoreProcessing = 5,
    MetaProcessing = 6,
    PendingPurchaseConfirmation = 7,
}

/// <summary>Buys for real money: through the platform's store, and with the backend, which delivers.</summary>
public interface IPurchase
{
    PurchaseModelState State { get; }

    /// <summary>The packs of currency that the platform's store knows, in the order of the bank.</summary>
    IReadOnlyList<BankProductData> BankProducts { get; }

    /// <summary>What the platform's store sells, with its own prices.</summary>
    IReadOnlyCollection<IPurchaseProduct> AvailableProducts { get; }

    /// <param name="id">The product or offer of the catalog.</param>
    /// <param name="sku">The platform's name for it.</param>
    /// <param name="dbId">Its record in the content database, for whoever shows what came of it.</param>
    /// <returns>Watch its state; one that can't begin has failed already.</returns>
    IPurchaseOperation Buy(string id, string sku, string dbId);

    /// <summary>Goes on with purchases that an earlier run of the game did not finish.</summary>
    IReadOnlyList<IPurchaseOperation> CheckPendingPurchases();

    void ForceUpdateProducts();
}

/// <summary>Something in the platform's store.</summary>
public interface IPurchaseProduct
{
    string StoreSpecificId { get; }

    string Sku { get; }

    /// <summary>Null for something that was not bought.</summary>
    string? TransactionId { get; }

    decimal Price { get; }

    /// <summary>As the store writes it.</summary>
    string PriceString { get; }

    string Currency { get; }

    /// <summary>Null for something that was not bought.</summary>
    string? Receipt { get; }

    /// <summary>The store has told its price; until then the catalog's is shown.</summary>
    bool IsValid { get; }

    /// <summary>It has a receipt.</summary>
    bool WasProcessed { get; }

    ProductType Type { get; }

    string Title { get; }

    string Description { get; }
}
