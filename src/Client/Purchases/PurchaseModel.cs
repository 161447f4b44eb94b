using Engine;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Net.Gameplay;

namespace Client.Purchases;

/// <summary>
/// Every purchase for real money: checks that the player may buy it, has the device's store sell it, the backend grant it, and the store
/// forget it, in this order. Update it once a frame for as long as the client lives.
/// </summary>
public sealed class PurchaseModel : GenericContext.State<PurchaseModelBaseState>, IPurchase
{
    private readonly PurchaseModelStateFactory _factory;
    private bool _wasConnected;

    public PurchaseModel(PurchaseModelStateFactory factory)
    {
        _factory = factory;
        BecomeContext();
        SetNewState(factory.CreateInitState());
    }

    public PurchaseModelState State => Execute.State;

    /// <summary>For developers.</summary>
    public PurchaseModelDebugSettings Debug => _factory.Debug;

    public IReadOnlyList<BankProductData> BankProducts => Execute.BankProducts;

    public IReadOnlyCollection<IPurchaseProduct> AvailableProducts => Execute.AvailableProducts;

    public IPurchaseOperation Buy(string id, string sku, string dbId) => Execute.Buy(id, sku, dbId);

    public IReadOnlyList<IPurchaseOperation> CheckPendingPurchases() => Execute.CheckPendingPurchases();

    public void ForceUpdateProducts() => Execute.ForceUpdateProducts();

    /// <param name="deltaTime">Seconds of real time.</param>
    public void Update(IMetaData metaData, float deltaTime)
    {
        var isConnected = metaData.State == MetaState.Connected;
        if (isConnected && !_wasConnected) Execute.CheckInitializing();
        _wasConnected = isConnected;
        Execute.Update(metaData, deltaTime);
    }
}

/// <summary>Base of the states of the purchase model. A state overrides what it can do; the rest refuses.</summary>
public abstract class PurchaseModelBaseState(PurchaseModelStateFactory factory) : GenericContext.State<PurchaseModelBaseState>, IPurchase
{
    private bool _hasEnded;

    public abstract PurchaseModelState State { get; }

    public IReadOnlyList<BankProductData> BankProducts => Context.BankProductsData;

    public IReadOnlyCollection<IPurchaseProduct> AvailableProducts => PurchaseService.AvailableProducts;

    protected PurchaseModelStateFactory Factory => factory;

    protected IPurchaseService PurchaseService => factory.PurchaseService;

    protected IPurchaseContext Context { get; } = factory.Context;

    protected IMetaData MetaData => factory.MetaData;

    /// <summary>Seconds until the state gives up; none for those that may wait as long as the player wants.</summary>
    protected float ForceInterruptTimer { get; set; } = float.PositiveInfinity;

    public virtual IPurchaseOperation Buy(string id, string sku, string dbId)
    {
        var operation = new PurchaseOperation(id, sku, dbId);
        operation.Fail(PurchaseError.WrongPurchaseState);
        return operation;
    }

    public virtual IReadOnlyList<IPurchaseOperation> CheckPendingPurchases() => [];

    public virtual void ForceUpdateProducts()
    {
    }

    /// <summary>The backend has been reached anew.</summary>
    public virtual void CheckInitializing()
    {
    }

    public void Update(IMetaData metaData, float deltaTime)
    {
        factory.MetaData = metaData;
        ForceInterruptTimer -= deltaTime;
        if (ForceInterruptTimer < 0) OnTimeout();
        else UpdateInternal(deltaTime);
    }

    public override void OnExit() => _hasEnded = true;

    protected virtual void UpdateInternal(float deltaTime)
    {
    }

    protected virtual void OnTimeout()
    {
    }

    /// <summary>An answer that comes after the state has given up moves nobody any more.</summary>
    protected void GoTo(PurchaseModelBaseState next)
    {
        if (!_hasEnded) SetNewState(next);
    }

    protected void SendPurchaseFunnelData(IPurchaseOperation operation, string step, bool isPending = false)
    {
        try
        {
            factory.AnalyticsService.SendPurchaseFunnelEvent(
                new PurchaseFunnelData(
                    operation.OperationId, step, operation.GetResult(), operation.Id, operation.Sku,
                    operation.Product?.TransactionId ?? ""),
                isPending);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}

/// <summary>Lets developers leave out steps of a purchase. In a released build none is ever left out.</summary>
public sealed class PurchaseModelDebugSettings(bool isDebugBuild)
{
    private bool _isDebugBuild = isDebugBuild;

    public bool ConfirmPending
    {
        get => field || !_isDebugBuild;
        set
        {
            field = value;
            Log.Info($"Purchase confirm pending set to {value}");
        }
    } = true;

    public bool SendToMeta
    {
        get => field || !_isDebugBuild;
        set
        {
            field = value;
            Log.Info($"Purchase send to meta set to {value}");
        }
    } = true;

    /// <summary>For programs that learn late how they were built; the game itself knows it from the start.</summary>
    public void SetEnvironmentType(EnvironmentType environmentType) => _isDebugBuild = environmentType == EnvironmentType.Debug;
}
