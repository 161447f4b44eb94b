/*
 * Stands between the purchase states and the device's store, and remembers what was paid for but
 * not yet settled by the backend. Initialize creates a store that answers through OnInitialized
 * and OnPurchase. Buy orders one SKU, and OnPurchase writes the result into the current operation;
 * a delivery that was not ordered goes to the pending list instead. The states then end a
 * delivered purchase with ConfirmPendingProduct, KeepPending or Refuse, each of which makes room
 * for the next Buy. Settled and repeated purchases are recognized by transaction id, since the
 * same SKU can be bought many times.
 */
using Session.Models;
using Session.Preferences;
using Tharn.Common.Logger;
using Tharn.Meta;
using VX.Common.Extensions;
using VX.IAP;

namespace Client.Purchases;

/// <summary>Sells in the device's own store, which keeps open what it has delivered until the backend has granted it.</summary>
/// <param name="createStore">Each try to reach the store needs a new one.</param>
public sealed class PurchaseService(IAnalyticsService analytics, IPrefsDataProvider preferences, Func<IIAPService> createStore)
    : IPurchaseService, IPurchaseListenerAdapter, IDisposable
{
    private readonly List<IPurchaseProduct> _pendingProducts = [];

    /// <summary>Asked for again when the game starts anew: what has left the catalog may be back by then.</summary>
    private readonly List<IPurchaseProduct> _refused = [];
    private readonly PurchaseEvents _events = new(analytics, preferences);
    private IIAPService? _store;
    /// <summary>
    /// Not cleared when the purchase ends, so that a repeated delivery of its transaction can still
    /// be recognized.
    /// </summary>
    private IPurchaseOperation? _currentOperation;
    /// <summary>
    /// The SKU the store still owes an answer for. It is cleared as soon as that answer comes,
    /// whereas _isInProgress stays true after a delivery until the backend's part is over.
    /// </summary>
    private string _currentProductSku = "";
    private bool _isInProgress;
    private bool _isInitializing;

    /// <summary>Something is the player's, and paid for.</summary>
    public event Action<IPurchaseProduct>? Paid;

    public bool IsInitialized { get; private set; }

    public IReadOnlyCollection<IPurchaseProduct> AvailableProducts { get; private set; } = [];

    public IReadOnlyList<IPurchaseProduct> PendingProducts => _pendingProducts;

    public void Initialize(IEnumerable<string> ids)
    {
        // A second call during a try would dispose the store whose answer is still awaited.
        if (_isInitializing) return;
        _isInitializing = true;
        _store?.Dispose();
        _store = createStore();
        // Distinct is needed because ToDictionary throws on a repeated key: "a", "a", "b" must
        // become two entries.
        _store.Initialize(ids.Distinct().ToDictionary(sku => sku, _ => ProductType.Consumable), OnPurchase, OnInitialized);
    }

    public void Buy(IPurchaseOperation purchaseOperation)
    {
        if (!IsInitialized)
        {
            _events.SendInit("buy_no_init");
            purchaseOperation.Fail(PurchaseError.PurchasingUnavailable);
            return;
        }

        _currentOperation = purchaseOperation;
        if (_isInProgress)
        {
            purchaseOperation.Fail(PurchaseError.DuplicateTransaction);
            return;
        }

        (_currentProductSku, _isInProgress) = (purchaseOperation.Sku, true);
        _store!.Buy(purchaseOperation.Sku, null);
    }

    public void KeepPending(IPurchaseProduct product)
    {
        _isInProgress = false;
        // The product may be pending already, and listing it twice would send its receipt twice.
        if (!_pendingProducts.Exists(pending => pending.TransactionId == product.TransactionId)) _pendingProducts.Add(product);
    }

    /// <summary>The backend will not grant it. The store keeps it, and gives the money back in time.</summary>
    public void Refuse(IPurchaseProduct product)
    {
        _isInProgress = false;
        // Remembered so that OnPurchaseProcessed does not make it pending again when the store
        // delivers it once more.
        _refused.Add(product);
        _pendingProducts.RemoveAll(pending => pending.TransactionId == product.TransactionId);
    }

    public void ConfirmPendingProduct(IPurchaseProduct product, TharnPlayerSnapshot player)
    {
        // There is no store to tell, so the product stays pending and can be confirmed on a later
        // pass.
        if (!IsInitialized)
        {
            _events.SendInit("confirm_no_init");
            KeepPending(product);
            return;
        }

        _events.SendPayment(product, player);
        _store!.ConfirmPendingPurchase(
            new PurchaseResponse(product.Sku) { Receipt = product.Receipt, TransactionId = product.TransactionId }, null,
            ProductType.Consumable);
        // Does nothing for a purchase that came straight from Buy and was never pending.
        _pendingProducts.RemoveAll(pending => pending.TransactionId == product.TransactionId);
        _isInProgress = false;
        // Granted and confirmed: who only wants to know of it can't keep it open any more.
        Paid.InvokeSafe(product);
    }

    public void Dispose() => _store?.Dispose();

    /// <summary>
    /// Clears _isInitializing on failure too, so that Initialize can try again with a new store.
    /// AvailableProducts is only replaced on success.
    /// </summary>
    private void OnInitialized(PurchaseSimpleResponse response)
    {
        (_isInitializing, IsInitialized) = (false, response.Success);
        if (response.Success)
        {
            AvailableProducts = [.. _store!.GetAllProducts().Select(product => new PlatformPurchaseProduct(product))];
            _events.SendInit("success");
            Log.Info("InAppPurchasing was initialized");
            return;
        }

        var error = response.PurchaseFailureReason switch
        {
            PurchaseFailureReason.PurchasingUnavailable => "PurchasingUnavailable",
            PurchaseFailureReason.ProductUnavailable => "AppNotKnown",
            PurchaseFailureReason.DeveloperError => "NoProductsAvailable",
            _ => "Unknown",
        };
        Log.Error($"Initialization failed. Error code: {response.ErrorCode}, Error: {response.PurchaseFailureReason}");
        Log.Exception(response.Error!);
        _events.SendInit("error_" + error);
        Log.Error($"InAppPurchasing failed to initialize with error {error}");
    }

    /// <summary>
    /// The result tells the store what to do with the transaction: Complete closes a failed one,
    /// Pending keeps a paid one open until ConfirmPendingPurchase is called for it.
    /// </summary>
    private PurchaseResult OnPurchase(PurchaseResponse response)
    {
        if (!response.Success)
        {
            // Matched by name, not by number: PurchasingUnavailable exists in both enums and is
            // carried over, while a reason without a namesake becomes Unknown.
            OnPurchaseFailed(Enum.TryParse<PurchaseError>(response.PurchaseFailureReason.ToString(), out var error)
                ? error
                : PurchaseError.Unknown);
            return PurchaseResult.Complete;
        }

        // Whatever happens here, the store must keep what was paid for until the backend has granted it.
        try
        {
            OnPurchaseProcessed(PlatformPurchaseProduct.FromPurchase(response, _store!.GetProduct(response.ProductSku)));
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }

        return PurchaseResult.Pending;
    }

    private void OnPurchaseProcessed(IPurchaseProduct product)
    {
        // Compared by SKU, as an order has no transaction id before the store answers. Once the
        // SKU is cleared, a further delivery of it goes on to the checks below.
        if (product.Sku == _currentProductSku)
        {
            Log.Info($"Current purchase receipt: {PlatformPurchaseProduct.Mask(product.Receipt)}");
            _currentOperation!.Product = product;
            _currentProductSku = "";
            return;
        }

        // The store may deliver an open transaction again. It is skipped if it was refused,
        // belongs to the current operation or is pending already; otherwise it would be listed and
        // reported twice.
        if (_refused.Exists(refused => refused.TransactionId == product.TransactionId)
            || product.TransactionId == _currentOperation?.Product?.TransactionId
            || _pendingProducts.Exists(pending => pending.TransactionId == product.TransactionId))
        {
            return;
        }

        Log.Info($"Pending purchase receipt: {PlatformPurchaseProduct.Mask(product.Receipt)}");
        _pendingProducts.Add(product);
        _events.SendPendingPaymentReceived(product);
    }

    private void OnPurchaseFailed(PurchaseError error)
    {
        // Cleared here because no state will settle a purchase that the store has turned down.
        _isInProgress = false;
        // Without an awaited SKU the failure belongs to no order, so there is no operation to
        // fail. For a duplicate, the earlier purchase is attached before Fail, pending ones first
        // and then refused ones; it is null if neither list has the SKU.
        if (_currentProductSku.Length > 0)
        {
            // The store sells nothing twice that was paid for and not delivered.
            if (error == PurchaseError.DuplicateTransaction)
                _currentOperation!.Product = _pendingProducts.Concat(_refused).FirstOrDefault(paid => paid.Sku == _currentProductSku);
            _currentOperation!.Fail(error);
        }

        _currentProductSku = "";
        if (!error.IsPlayersChoice()) Log.Error($"InAppPurchasing failed to purchase product with error {error}");
    }
}
