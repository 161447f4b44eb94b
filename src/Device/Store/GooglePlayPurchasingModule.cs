using System.Text.Json;
using VX.NativeServices;

namespace VX.IAP;

/// <summary>Talks to the device's billing library. Only one at a time hears what that reports.</summary>
public sealed class GooglePlayPurchasingModule(JniDispatcher device) : IDisposable
{
    private const string BillingManager = "com.velmora.purchases.BillingManager";
    private const string SingleProducts = "inapp";
    private const string Subscriptions = "subs";

    private IJavaObject? _billingManager;
    private IDisposable? _statusHandler;
    private TaskCompletionSource? _connected;

    /// <summary>With the error, if there is one, in place of or beside the purchases.</summary>
    public event Action<IReadOnlyList<PurchaseData>, NativeCodeException?>? PurchaseQueueUpdated;

    private IJavaObject Manager => _billingManager ?? throw new InvalidOperationException("Module not initialized");

    public static PurchaseFailureReason GetFailureReasonByCode(int code) => code switch
    {
        -3 => PurchaseFailureReason.ServiceTimeout,
        -2 => PurchaseFailureReason.FeatureNotSupported,
        -1 or 2 => PurchaseFailureReason.PurchasingUnavailable,
        1 => PurchaseFailureReason.UserCancelled,
        3 => PurchaseFailureReason.StoreUnavailable,
        4 => PurchaseFailureReason.ProductUnavailable,
        5 => PurchaseFailureReason.DeveloperError,
        7 => PurchaseFailureReason.DuplicateTransaction,
        _ => PurchaseFailureReason.Unknown,
    };

    public Task InitializeAsync()
    {
        _statusHandler ??= device.Messages.Register("BillingStatus", HandleStatus);
        _connected?.TrySetCanceled();
        // There before the library is: it may connect at once.
        _connected = new TaskCompletionSource();
        _billingManager = device.Bridge.Create(BillingManager);
        return _connected.Task;
    }

    public Task<InventoryData?> QueryInventoryAsync(IReadOnlyList<string> products, bool areSubscriptions)
    {
        using var list = products.ToJavaList(device.Bridge);
        return Ask<InventoryData>("queryInventory", areSubscriptions ? Subscriptions : SingleProducts, list);
    }

    /// <summary>The purchase itself is reported later.</summary>
    public Task InitiatePurchaseAsync(string productId, string? payload) => Ask<object>("initiatePurchase", productId, payload);

    public Task ConfirmPendingPurchaseAsync(ProductType productType, PurchaseResponse response) => Ask<object>(
        productType == ProductType.Consumable ? "consumeAsync" : "acknowledgePurchase", ReadToken(response.Receipt));

    /// <summary>Has everything reported once more that was not confirmed.</summary>
    public void QueryPurchases() => Manager.Call("queryPurchases");

    public void Dispose()
    {
        _statusHandler?.Dispose();
        _connected?.TrySetCanceled();
        _billingManager?.Call("destroy");
        _billingManager?.Dispose();
        (_statusHandler, _billingManager) = (null, null);
    }

    private static string? ReadToken(string? receipt)
    {
        using var document = JsonDocument.Parse(receipt ?? "");
        var payload = document.RootElement.GetProperty("Payload").GetString() ?? "";
        // A purchase without the store's own record has its token alone.
        if (!payload.StartsWith('{')) return payload;
        using var record = JsonDocument.Parse(payload);
        return record.RootElement.GetProperty("token").GetString();
    }

    private Task<T?> Ask<T>(string method, params object?[] arguments)
    {
        var answer = new TaskCompletionSource<T?>();
        Manager.Call(method, [.. arguments, JavaCallback.FromAction<NativeCodeResult<T>>(result =>
        {
            if (result?.Exception is { } exception) answer.TrySetException(exception);
            else answer.TrySetResult(result is null ? default : result.Result);
        })]);
        return answer.Task;
    }

    private void HandleStatus(string text)
    {
        if (JavaJson.Read<StatusData>(text) is not { } status) return;
        switch (status.Status)
        {
            case "connected":
                _connected?.TrySetResult();
                break;
            case "disconnected":
                _connected?.TrySetException(new NativeCodeException(status.Code, status.Message ?? ""));
                break;
            case "purchase_updated":
                PurchaseQueueUpdated?.Invoke(
                    status.Purchases ?? [], status.Code == 0 ? null : new NativeCodeException(status.Code, status.Message ?? ""));
                break;
        }
    }
}
