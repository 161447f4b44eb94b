using Tharn.Meta;

namespace Client.Purchases;

/// <summary>The purchase model's way to a store: sells one thing at a time, and keeps what was paid for until it is granted.</summary>
public interface IPurchaseService
{
    bool IsInitialized { get; }

    /// <summary>Empty until it is initialized.</summary>
    IReadOnlyCollection<IPurchaseProduct> AvailableProducts { get; }

    /// <summary>Paid for and not granted yet.</summary>
    IReadOnlyList<IPurchaseProduct> PendingProducts { get; }

    /// <summary>Gives the operation its product once that is paid for, or has it fail.</summary>
    void Buy(IPurchaseOperation purchaseOperation);

    /// <summary>The backend has granted it, and the store may forget it.</summary>
    void ConfirmPendingProduct(IPurchaseProduct product, TharnPlayerSnapshot player);

    /// <summary>The backend could not grant it now. It is tried again like one of an earlier run; others can be made meanwhile.</summary>
    void KeepPending(IPurchaseProduct product)
    {
    }

    /// <summary>The backend will not grant it.</summary>
    void Refuse(IPurchaseProduct product)
    {
    }
}

/// <summary>Brings up the store for an <see cref="IPurchaseService"/>.</summary>
public interface IPurchaseListenerAdapter
{
    /// <summary>Does nothing while it is still trying.</summary>
    /// <param name="ids">What the game sells, by the store's names. One may come twice.</param>
    void Initialize(IEnumerable<string> ids);
}

/// <summary>For programs without a store: nothing is ever for sale. The game itself uses <see cref="PurchaseService"/>.</summary>
public sealed class FakePurchaseService : IPurchaseService, IPurchaseListenerAdapter
{
    public bool IsInitialized => false;

    public IReadOnlyCollection<IPurchaseProduct> AvailableProducts => [];

    public IReadOnlyList<IPurchaseProduct> PendingProducts => [];

    public void Initialize(IEnumerable<string> ids)
    {
    }

    public void Buy(IPurchaseOperation purchaseOperation)
    {
    }

    public void ConfirmPendingProduct(IPurchaseProduct product, TharnPlayerSnapshot player)
    {
    }
}
