using Engine;
using Session.Models;

namespace Client.Purchases;

/// <summary>What the states of the purchase model have found out, until it starts anew.</summary>
public interface IPurchaseContext
{
    /// <summary>Empty until the store's products are known.</summary>
    IReadOnlyList<BankProductData> BankProductsData { get; set; }
}

/// <inheritdoc cref="IPurchaseContext"/>
public sealed class PurchaseContext : IPurchaseContext
{
    public IReadOnlyList<BankProductData> BankProductsData { get; set; } = [];
}

/// <summary>Makes the states of a <see cref="PurchaseModel"/>, and holds what all of them use.</summary>
public sealed class PurchaseModelStateFactory(
    IPurchaseService purchaseService, IPurchaseListenerAdapter purchaseListenerAdapter, IAnalyticsService analyticsService)
{
    /// <summary>Makes of the backend's answer what is shown of it; null where there is nothing to show.</summary>
    public Func<string, MetaResponse, PurchaseOperationContent?> Parse { get; init; } = static (_, _) => null;

    public PurchaseModelDebugSettings Debug { get; init; } = new(Device.IsDebugBuild);

    internal IPurchaseService PurchaseService => purchaseService;

    internal IAnalyticsService AnalyticsService => analyticsService;

    internal IPurchaseContext Context { get; private set; } = new PurchaseContext();

    /// <summary>That of the last update, so that a state which was never updated knows it too.</summary>
    internal IMetaData MetaData { get; set; } = null!;

    /// <summary>Begins a new context.</summary>
    public PurchaseModelBaseState CreateInitState()
    {
        Context = new PurchaseContext();
        return new PurchaseModelInitState(this, purchaseListenerAdapter);
    }

    public PurchaseModelBaseState CreateRefreshProductsState() => new PurchaseModelRefreshProductsState(this);

    public PurchaseModelBaseState CreateIdleState() => new PurchaseModelIdleState(this);

    public PurchaseModelBaseState CreatePurchaseModelProcessPendingState(IEnumerable<IPurchaseOperation> purchaseOperations) =>
        new PurchaseModelProcessPendingState(this, purchaseOperations);

    public PurchaseModelBaseState CreatePreValidationState(IPurchaseOperation purchaseOperation) =>
        new PurchaseModelPreValidationState(this, purchaseOperation);

    public PurchaseModelBaseState CreateStoreProcessingState(IPurchaseOperation purchaseOperation) =>
        new PurchaseModelStoreProcessingState(this, purchaseOperation);

    public PurchaseModelBaseState CreateModelMetaProcessingState(IPurchaseOperation purchaseOperation) =>
        new PurchaseModelMetaProcessingState(this, purchaseOperation);

    public PurchaseModelBaseState CreateStoreModelPendingPurchaseConfirmationState(IPurchaseOperation purchaseOperation) =>
        new PurchaseModelPendingPurchaseConfirmationState(this, purchaseOperation);
}
