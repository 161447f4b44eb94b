using Engine;
using VX.NativeServices;

namespace VX.IAP;

/// <inheritdoc cref="IIAPService"/>
public sealed class NativeIAPService : IIAPService
{
    private const int MostProductsInQuery = 50;
    private const int DeferredCode = 1002;

    private readonly GooglePlayPurchasingModule _purchasingModule;
    private readonly Dictionary<string, Product> _allProducts = [];
    private Func<PurchaseResponse, PurchaseResult>? _onPurchase;

    public NativeIAPService(JniDispatcher device)
    {
        _purchasingModule = new GooglePlayPurchasingModule(device);
        _purchasingModule.PurchaseQueueUpdated += (purchases, error) => _ = Watch(HandleUpdate(purchases, error));
    }

    /// <summary>The first try has ended, well or not.</summary>
    public bool IsInitialized { get; private set; }

    public void Initialize(
        IReadOnlyDictionary<string, ProductType> products, Func<PurchaseResponse, PurchaseResult> onPurchase,
        Action<PurchaseSimpleResponse>? onInitialized)
    {
        _onPurchase = onPurchase;
        _ = Watch(Start());

        async Task Start()
        {
            var result = await Try(async () =>
            {
                if (!IsInitialized) await _purchasingModule.InitializeAsync();
                await Query(products, areSubscriptions: false);
                await Query(products, areSubscriptions: true);
            });
            IsInitialized = true;
            onInitialized?.Invoke(result);
            if (result.Success) _purchasingModule.QueryPurchases();
        }
    }

    public void ConfirmPendingPurchase(PurchaseResponse purchaseResponse, Action<PurchaseSimpleResponse>? callback, ProductType productType)
    {
        if (string.IsNullOrEmpty(purchaseResponse.TransactionId) || !purchaseResponse.Success) return;
        _ = Watch(Confirm());

        async Task Confirm()
        {
            CheckInitialized();
            var result = await Try(() => _purchasingModule.ConfirmPendingPurchaseAsync(productType, purchaseResponse));
            if (result.Error is { } error)
                EngineLog.Error($"The store did not take the confirmation of {purchaseResponse.ProductSku}: {error.Message}");
            callback?.Invoke(result);
        }
    }

    public Product? GetProduct(string? productId) => string.IsNullOrEmpty(productId) ? null : _allProducts.GetValueOrDefault(productId);

    public IReadOnlyCollection<Product> GetAllProducts() => _allProducts.Values;

    public void Buy(string productId, string? payload)
    {
        ArgumentException.ThrowIfNullOrEmpty(productId);
        CheckInitialized();
        _ = Watch(Begin());

        async Task Begin()
        {
            var result = await Try(() => _purchasingModule.InitiatePurchaseAsync(productId, payload));
            // What was bought is reported by the store itself.
            if (!result.Success) _onPurchase?.Invoke(Fail(productId, result));
        }
    }

    public void Dispose() => _purchasingModule.Dispose();

    private static PurchaseResponse Fail(string? productSku, PurchaseSimpleResponse result) =>
        new(productSku) { Error = result.Error, ErrorCode = result.ErrorCode, PurchaseFailureReason = result.PurchaseFailureReason };

    private static PurchaseSimpleResponse Describe(Exception exception) => exception is NativeCodeException { Code: var code }
        ? new() { Error = exception, ErrorCode = code, PurchaseFailureReason = GooglePlayPurchasingModule.GetFailureReasonByCode(code) }
        : new() { Error = exception };

    private static async Task<PurchaseSimpleResponse> Try(Func<Task> action)
    {
        try
        {
            await action();
            return new PurchaseSimpleResponse();
        }
        catch (Exception exception)
        {
            return Describe(exception);
        }
    }

    /// <summary>Nobody waits for it, so nobody else would hear that it failed.</summary>
    private static async Task Watch(Task task)
    {
        try
        {
            await task;
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
        }
    }

    private void CheckInitialized()
    {
        if (!IsInitialized) throw new InvalidOperationException("Service not initialized");
    }

    private async Task Query(IReadOnlyDictionary<string, ProductType> products, bool areSubscriptions)
    {
        var ids = products.Where(product => (product.Value == ProductType.Subscription) == areSubscriptions).Select(product => product.Key)
            .ToArray();
        foreach (var chunk in ids.Chunk(MostProductsInQuery))
        {
            var inventory = await _purchasingModule.QueryInventoryAsync(chunk, areSubscriptions);
            foreach (var product in inventory?.Products ?? [])
            {
                if (products.TryGetValue(product.Sku, out var type)) _allProducts[product.Sku] = product.ToProduct(type);
            }
        }

        var missing = ids.Where(id => !_allProducts.ContainsKey(id)).ToArray();
        if (missing.Length == 0) return;
        EngineLog.Info($"NativeIAPService {(areSubscriptions ? "Subscriptions" : "Products")} not loaded: {string.Join(',', missing)}");
    }

    private async Task HandleUpdate(IReadOnlyList<PurchaseData> purchases, NativeCodeException? error)
    {
        if (_onPurchase is null) return;
        if (error is not null)
        {
            _onPurchase(Fail(purchases.FirstOrDefault()?.Sku, Describe(error)));
            return;
        }

        foreach (var purchase in purchases)
        {
            if (purchase.IsAcknowledged || purchase.PurchaseState == PurchaseData.Ignored) continue;
            if (purchase.PurchaseState == PurchaseData.Deferred)
            {
                _onPurchase(new PurchaseResponse(purchase.Sku)
                {
                    Error = new InvalidOperationException("Payment deferred"), ErrorCode = DeferredCode,
                    PurchaseFailureReason = PurchaseFailureReason.PaymentDeferred,
                });
                continue;
            }

            var response = new PurchaseResponse(purchase.Sku)
            {
                Receipt = purchase.Receipt, TransactionId = purchase.OrderId, Payload = purchase.Payload,
            };
            if (_onPurchase(response) == PurchaseResult.Pending || string.IsNullOrEmpty(purchase.OrderId)) continue;
            await _purchasingModule.ConfirmPendingPurchaseAsync(ProductType.Consumable, response);
        }
    }
}
