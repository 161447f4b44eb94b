namespace VX.NativeServices;

/// <summary>The game's page in the device's store: asks for a rating or for a newer version there.</summary>
public sealed class StoreManagement(JniDispatcher device)
{
    public enum ProductStorePromotionVisibility
    {
        Default = 0,
        Show = 1,
        Hide = 2,
    }

    private sealed record StatusData(bool Success = false, string? Error = null);

    /// <param name="callback">Hears whether it was done, and what was wrong; both can be.</param>
    public void RequestReview(Action<bool, Exception?>? callback) => Request("requestReview", callback);

    /// <inheritdoc cref="RequestReview"/>
    public void RequestUpdate(Action<bool, Exception?>? callback) => Request("requestUpdate", callback);

    // Other stores let a game put its products in order. This one does not, and says so.

    public static void FetchPromotionOrder(Action<IReadOnlyList<string>>? completionHandler, Action<Exception>? errorHandler) =>
        Refuse(errorHandler);

    public static void UpdatePromotionOrder(
        IReadOnlyList<string> productIds, Action? completionHandler, Action<Exception>? errorHandler) => Refuse(errorHandler);

    public static void FetchPromotionVisibility(
        string productId, Action<ProductStorePromotionVisibility>? completionHandler, Action<Exception>? errorHandler) =>
            Refuse(errorHandler, productId);

    public static void UpdatePromotionVisibility(
        string productId, ProductStorePromotionVisibility visibility, Action? completionHandler, Action<Exception>? errorHandler) =>
            Refuse(errorHandler, productId);

    private static void Refuse(Action<Exception>? errorHandler, string productId = "any") => errorHandler?.Invoke(productId.Length == 0
        ? new ArgumentException("Product id is empty")
        : new NotSupportedException("Feature doesn't supported on this platform"));

    private void Request(string method, Action<bool, Exception?>? callback) => device.Call<object>(
        PlatformManagement.Utils, method, JavaCallback.FromAction<StatusData>(status =>
            callback?.Invoke(status?.Success ?? false,
                status?.Error is { Length: > 0 } error ? new InvalidOperationException(error) : null)));
}
