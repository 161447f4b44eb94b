namespace VX.IAP;

/// <summary>What the game answers when the store reports a purchase.</summary>
public enum PurchaseResult
{
    /// <summary>The store may forget it.</summary>
    Complete = 0,

    /// <summary>The store keeps it until the game confirms.</summary>
    Pending = 1,
}

public enum PurchaseFailureReason
{
    Unknown = 0,
    ServiceTimeout = 1,
    FeatureNotSupported = 2,
    StoreUnavailable = 3,
    PaymentDeferred = 4,
    PurchasingUnavailable = 5,
    ExistingPurchasePending = 6,
    ProductUnavailable = 7,
    SignatureInvalid = 8,
    UserCancelled = 9,
    PaymentDeclined = 10,
    DuplicateTransaction = 11,
    DeveloperError = 12,
}

/// <summary>How something at the store has ended.</summary>
public record PurchaseSimpleResponse
{
    /// <summary>Null for a success.</summary>
    public Exception? Error { get; init; }

    public bool Success => Error is null;

    public PurchaseFailureReason PurchaseFailureReason { get; init; }

    /// <summary>The store's own number.</summary>
    public int ErrorCode { get; init; }
}

/// <summary>A purchase that the store reports.</summary>
/// <param name="ProductSku">Null where the store did not say.</param>
public sealed record PurchaseResponse(string? ProductSku) : PurchaseSimpleResponse
{
    /// <summary>For the game's backend, which has the store check it.</summary>
    public string? Receipt { get; init; }

    public string? TransactionId { get; init; }

    public string? Payload { get; init; }
}
