/*
 * Carries a purchase from the player's order to its confirmation, and settles those that were paid
 * for earlier. A new purchase passes through pre-validation, the device's store, the backend and
 * the confirmation, and each state hands the same IPurchaseOperation to the next through the
 * factory. UpdateInternal is called again and again, so the states that wait for an answer keep a
 * flag to ask only once. Failures are written into the operation, whose State also tells the code
 * after an await that a timeout has ended the purchase meanwhile. Earlier purchases skip the
 * store's part and go through a queue, one at a time.
 */
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Client.Purchases;

/// <summary>Checks that the player may still buy it.</summary>
public sealed class PurchaseModelPreValidationState : PurchaseModelBaseState
{
    private const string PurchaseFunnelStepName = "02_pre_validation";

    private readonly IPurchaseOperation _operation;
    private bool _validationRequested;

    public PurchaseModelPreValidationState(PurchaseModelStateFactory factory, IPurchaseOperation operation) : base(factory) =>
        (_operation, ForceInterruptTimer) = (operation, 20);

    public override PurchaseModelState State => PurchaseModelState.PreValidation;

    /// <summary>
    /// The snapshot may still arrive after this. The Error set here is what makes UpdateInternal
    /// drop it.
    /// </summary>
    protected override void OnTimeout()
    {
        _operation.Fail(PurchaseError.TaskFreeze);
        SendPurchaseFunnelData(_operation, PurchaseFunnelStepName);
        GoTo(Factory.CreateInitState());
    }

    protected override async void UpdateInternal(float deltaTime)
    {
        if (_validationRequested) return;
        // Set before the await, because updates go on while the snapshot is under way and each
        // would ask for it again.
        _validationRequested = true;
        var response = await MetaData.GetPlayerSnapshot(reloadFromServer: false);
        // OnTimeout has already sent the step and moved on. Going further would send it twice and
        // call GoTo from a state that was left.
        if (_operation.State == PurchaseOperationState.Error) return;
        if (!response.IsSuccess) _operation.Fail(PurchaseError.MetaServerError, response.ErrorMessage);
        else if (!IsSold(response.Player.Shop)) _operation.Fail(PurchaseError.PreValidationError);
        SendPurchaseFunnelData(_operation, PurchaseFunnelStepName);
        // Both failures above only mark the operation, so the funnel step is sent once for every
        // outcome before the way on is chosen.
        if (_operation.State == PurchaseOperationState.Error) GoTo(Factory.CreateRefreshProductsState());
        else GoTo(Factory.CreateStoreProcessingState(_operation));
    }

    /// <summary>What the device's store has no name for can't be asked of it.</summary>
    private bool IsSold(Shop shop) => _operation.Sku.Length > 0
        && (shop.Products.Any(product => product.Sku == _operation.Sku)
            || shop.ActiveOffers.Any(offer => offer.Price is DollarPrice price && price.Sku == _operation.Sku)
            || shop.PremiumBlueprints.Any(premium => premium.Sku == _operation.Sku)
            || shop.BattlepassSeasons.Any(season => season.Sku == _operation.Sku));
}

/// <summary>The device's store has the word, for as long as the player wants.</summary>
public sealed class PurchaseModelStoreProcessingState(PurchaseModelStateFactory factory, IPurchaseOperation operation)
    : PurchaseModelBaseState(factory)
{
    private bool _requestSent;

    public override PurchaseModelState State => PurchaseModelState.StoreProcessing;

    protected override void UpdateInternal(float deltaTime)
    {
        // The first update places the order and returns. Later ones only look at what
        // PurchaseService has written into the operation.
        if (!_requestSent)
        {
            _requestSent = true;
            PurchaseService.Buy(operation);
            SendPurchaseFunnelData(operation, "03_store_request");
            // Buy can fail at once, as when the store is not initialized or another purchase is in
            // progress. No answer will come then, so the response step is left out.
            if (operation.State == PurchaseOperationState.Error) GoTo(Factory.CreateRefreshProductsState());
            return;
        }

        // Looked at before the product, because both can be set: after a duplicate transaction the
        // failed operation may hold the product that was paid for earlier.
        var hasFailed = operation.State == PurchaseOperationState.Error;
        // Holds for a null Product too, which is what the operation has until the store's callback
        // delivers one.
        if (!hasFailed && operation.Product is not { WasProcessed: true }) return;
        SendPurchaseFunnelData(operation, "04_store_response");
        if (hasFailed) GoTo(Factory.CreateRefreshProductsState());
        else GoTo(Factory.CreateModelMetaProcessingState(operation));
    }
}

/// <summary>The backend checks the receipt and grants what was bought.</summary>
public sealed class PurchaseModelMetaProcessingState : PurchaseModelBaseState
{
    private const string PurchaseFunnelStepNameRequest = "05_meta_request";
    private const string PurchaseFunnelStepNameResponse = "06_meta_response";

    private readonly IPurchaseOperation _operation;
    private bool _receiptSent;

    public PurchaseModelMetaProcessingState(PurchaseModelStateFactory factory, IPurchaseOperation operation) : base(factory) =>
        (_operation, ForceInterruptTimer) = (operation, 20);

    public override PurchaseModelState State => PurchaseModelState.MetaProcessing;

    /// <summary>
    /// The player has paid, but no answer came. TaskFreeze is not Refused, so Fail keeps the
    /// product pending, and it can be sent again from the idle state.
    /// </summary>
    protected override void OnTimeout() =>
        Fail(PurchaseError.TaskFreeze, null, PurchaseFunnelStepNameResponse, Factory.CreateInitState());

    protected override async void UpdateInternal(float deltaTime)
    {
        if (_receiptSent) return;
        _receiptSent = true;
        var confirmation = Factory.CreateStoreModelPendingPurchaseConfirmationState(_operation);
        // With SendToMeta off the receipt stays here and Content is not set; the purchase goes
        // straight to its confirmation.
        if (!Factory.Debug.SendToMeta)
        {
            GoTo(confirmation);
            return;
        }

        var next = Factory.CreateRefreshProductsState();
        // Without a connection the receipt is not sent at all. The product goes to the pending
        // list, and the failure is reported under the request step, as there was no response.
        if (MetaData.State != MetaState.Connected)
        {
            Fail(PurchaseError.MetaServerError, null, PurchaseFunnelStepNameRequest, next);
            return;
        }

        SendPurchaseFunnelData(_operation, PurchaseFunnelStepNameRequest);
        var response = await MetaData.HandleReceipt(_operation.Product!.Receipt!);
        // The timeout has put the product into the pending list, and it is settled from there,
        // whatever this late answer says.
        if (_operation.State == PurchaseOperationState.Error) return;
        if (!response.IsSuccess)
        {
            Fail(ErrorOf(response), response.ErrorMessage, PurchaseFunnelStepNameResponse, next);
            return;
        }

        // Set before the confirmation state calls Succeed, so that whoever sees the success finds
        // the content too.
        _operation.Content = ParseContent(Factory, _operation, response);
        SendPurchaseFunnelData(_operation, PurchaseFunnelStepNameResponse);
        GoTo(confirmation);
    }

    /// <summary>It is granted already: a mistake in what is shown must not keep the purchase open.</summary>
    internal static PurchaseOperationContent? ParseContent(
        PurchaseModelStateFactory factory, IPurchaseOperation operation, MetaResponse response)
    {
        try
        {
            return factory.Parse(operation.Sku, response);
        }
        catch (Exception exception)
        {
            // Let through, the exception would end the caller before its GoTo, or before the
            // queue's Dequeue. Null only means that there is nothing to show.
            Log.Exception(exception);
            return null;
        }
    }

    /// <summary>A backend that gives no reason may grant it later.</summary>
    internal static PurchaseError ErrorOf(MetaResponse response) =>
        response.ErrorMessage is null or MetaResponse.Timeout ? PurchaseError.MetaServerError : PurchaseError.Refused;

    /// <summary>
    /// Decides whether the product can be tried again. A backend answer with no message or with
    /// MetaResponse.Timeout becomes MetaServerError and keeps it pending; any other message becomes
    /// Refused and takes it off the list. Either call also ends the service's purchase in progress,
    /// without which the next Buy would fail as a duplicate. The product must be set, which holds
    /// because the store state only goes on with a processed one.
    /// </summary>
    private void Fail(PurchaseError error, string? message, string step, PurchaseModelBaseState next)
    {
        if (error == PurchaseError.Refused) PurchaseService.Refuse(_operation.Product!);
        else PurchaseService.KeepPending(_operation.Product!);
        _operation.Fail(error, message);
        SendPurchaseFunnelData(_operation, step);
        GoTo(next);
    }
}

/// <summary>The device's store may forget the purchase.</summary>
public sealed class PurchaseModelPendingPurchaseConfirmationState(PurchaseModelStateFactory factory, IPurchaseOperation operation)
    : PurchaseModelBaseState(factory)
{
    public override PurchaseModelState State => PurchaseModelState.PendingPurchaseConfirmation;

    protected override void UpdateInternal(float deltaTime)
    {
        // With ConfirmPending off the store is not told and no payment event is sent, yet the
        // operation still succeeds.
        if (Factory.Debug.ConfirmPending) PurchaseService.ConfirmPendingProduct(operation.Product!, MetaData.LatestPlayerSnapshot!);
        operation.Succeed();
        SendPurchaseFunnelData(operation, "07_store_confirm");
        GoTo(Factory.CreateRefreshProductsState());
    }
}

/// <summary>Has the backend grant what was paid for earlier, one purchase after the other.</summary>
public sealed class PurchaseModelProcessPendingState : PurchaseModelBaseState
{
    private const float SecondsForEach = 20;

    /// <summary>
    /// The first one stays in the queue while its receipt is under way, so that a timeout fails it
    /// along with those still waiting.
    /// </summary>
    private readonly Queue<IPurchaseOperation> _operations;
    private bool _isBusy;

    public PurchaseModelProcessPendingState(PurchaseModelStateFactory factory, IEnumerable<IPurchaseOperation> operations)
        : base(factory) =>
        (_operations, ForceInterruptTimer) = (new Queue<IPurchaseOperation>(operations), SecondsForEach);

    public override PurchaseModelState State => PurchaseModelState.ProcessPending;

    /// <summary>
    /// Purchases settled before the timeout have left the queue and keep their outcome. The failed
    /// ones remain in the service's pending list, since they were neither confirmed nor refused,
    /// and can be tried again.
    /// </summary>
    protected override void OnTimeout()
    {
        foreach (var operation in _operations) operation.Fail(PurchaseError.TaskFreeze);
        GoTo(Factory.CreateRefreshProductsState());
    }

    protected override async void UpdateInternal(float deltaTime)
    {
        if (_isBusy) return;
        if (!_operations.TryPeek(out var operation))
        {
            GoTo(Factory.CreateRefreshProductsState());
            return;
        }

        _isBusy = true;
        SendPurchaseFunnelData(operation, "01_meta_request", isPending: true);
        var response = await MetaData.HandleReceipt(operation.Product!.Receipt!);
        // After a timeout the whole queue has failed and the state was left, so a late answer must
        // not confirm or dequeue anything.
        if (operation.State == PurchaseOperationState.Error) return;
        if (response.IsSuccess)
        {
            SendPurchaseFunnelData(operation, "02_meta_response", isPending: true);
            operation.Content = PurchaseModelMetaProcessingState.ParseContent(Factory, operation, response);
            PurchaseService.ConfirmPendingProduct(operation.Product, response.Player);
            operation.Succeed();
            SendPurchaseFunnelData(operation, "03_store_confirm", isPending: true);
        }
        else
        {
            operation.Fail(PurchaseModelMetaProcessingState.ErrorOf(response), response.ErrorMessage);
            // Other errors need no call: the product came from the pending list and simply stays
            // there.
            if (operation.Error == PurchaseError.Refused) PurchaseService.Refuse(operation.Product);
            SendPurchaseFunnelData(operation, "02_meta_response", isPending: true);
        }

        // Only now does the next one get its turn, with a fresh timer: three purchases have 20
        // seconds each, not 20 together.
        _operations.Dequeue();
        (_isBusy, ForceInterruptTimer) = (false, SecondsForEach);
    }
}
