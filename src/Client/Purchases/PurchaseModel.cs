using Engine;
using Session.Models;
using Tharn.Common.Logger;

namespace Client.Purchases;

/// <summary>What the states of the purchase model share.</summary>
/// <param name="Parse">Makes of the backend's answer what is shown of it; null where there is nothing to show.</param>
public sealed record PurchaseContext(
    PurchaseService Service, IMetaData MetaData, IAnalyticsService Analytics, Func<string, MetaResponse, PurchaseOperationContent?> Parse)
{
    public PurchaseModelDebugSettings Debug { get; init; } = new(Device.IsDebugBuild);

    /// <summary>Empty until the store's products are known.</summary>
    public IReadOnlyList<BankProductData> BankProductsData { get; set; } = [];
}

/// <summary>
/// Every purchase for real money: checks that the player may buy it, has the device's store sell it, the backend grant it, and the store
/// forget it, in this order. Update it once a frame for as long as the client lives.
/// </summary>
public sealed class PurchaseModel : GenericContext.State<PurchaseModelBaseState>, IPurchase
{
    private readonly PurchaseContext _context;
    private bool _wasConnected;

    public PurchaseModel(PurchaseContext context)
    {
        _context = context;
        BecomeContext();
        SetNewState(new PurchaseModelInitState(context));
    }

    public PurchaseModelState State => Execute.State;

    /// <summary>For developers.</summary>
    public PurchaseModelDebugSettings Debug => _context.Debug;

    public IReadOnlyList<BankProductData> BankProducts => _context.BankProductsData;

    public IReadOnlyCollection<IPurchaseProduct> AvailableProducts => _context.Service.AvailableProducts;

    public IPurchaseOperation Buy(string id, string sku, string dbId) => Execute.Buy(id, sku, dbId);

    public IReadOnlyList<IPurchaseOperation> CheckPendingPurchases() => Execute.CheckPendingPurchases();

    public void ForceUpdateProducts() => Execute.ForceUpdateProducts();

    /// <param name="deltaTime">Seconds of real time.</param>
    public void Update(float deltaTime)
    {
        var isConnected = _context.MetaData.State == MetaState.Connected;
        if (isConnected && !_wasConnected) Execute.CheckInitializing();
        _wasConnected = isConnected;
        Execute.Update(deltaTime);
    }
}

/// <summary>Base of the states of the purchase model. A state overrides what it can do; the rest refuses.</summary>
public abstract class PurchaseModelBaseState(PurchaseContext context) : GenericContext.State<PurchaseModelBaseState>
{
    private bool _hasEnded;

    public abstract PurchaseModelState State { get; }

    protected PurchaseContext Context => context;

    /// <summary>Seconds until the state gives up; none for those that may wait as long as the player wants.</summary>
    protected float ForceInterruptTimer { get; set; } = float.PositiveInfinity;

    public virtual PurchaseOperation Buy(string id, string sku, string dbId)
    {
        var operation = new PurchaseOperation(id, sku, dbId);
        operation.Fail(PurchaseError.WrongPurchaseState);
        return operation;
    }

    public virtual IReadOnlyList<PurchaseOperation> CheckPendingPurchases() => [];

    public virtual void ForceUpdateProducts()
    {
    }

    /// <summary>The backend has been reached anew.</summary>
    public virtual void CheckInitializing()
    {
    }

    public void Update(float deltaTime)
    {
        ForceInterruptTimer -= deltaTime;
        if (ForceInterruptTimer < 0) OnTimeout();
        else OnUpdate();
    }

    public override void OnExit() => _hasEnded = true;

    protected abstract void OnUpdate();

    protected virtual void OnTimeout()
    {
    }

    /// <summary>An answer that comes after the state has given up moves nobody any more.</summary>
    protected void GoTo(PurchaseModelBaseState next)
    {
        if (!_hasEnded) SetNewState(next);
    }

    protected void SendPurchaseFunnelData(PurchaseOperation operation, string step, bool isPending = false)
    {
        try
        {
            context.Analytics.SendEvent(
                isPending ? "pending_payment_funnel_tech" : "payment_funnel_tech",
                new Dictionary<string, string>
                {
                    ["event_id"] = operation.OperationId, ["transactionId"] = operation.Product?.TransactionId ?? "", ["step"] = step,
                    ["result"] = operation.Result, ["offer_id"] = operation.Id, ["sku"] = operation.Sku,
                },
                flush: true);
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
    public bool ConfirmPending
    {
        get => field || !isDebugBuild;
        set
        {
            field = value;
            Log.Info($"Purchase confirm pending set to {value}");
        }
    } = true;

    public bool SendToMeta
    {
        get => field || !isDebugBuild;
        set
        {
            field = value;
            Log.Info($"Purchase send to meta set to {value}");
        }
    } = true;
}
