using Client.Screens;
using Tharn.Common.Logger;

namespace Client.Purchases;

public enum PurchaseOperationState
{
    InProgress = 0,
    Success = 1,
    Error = 2,
}

/// <summary>Why a purchase failed. Statistics know them by these names.</summary>
public enum PurchaseError
{
    Unknown = 0,
    PurchasingUnavailable = 1,
    ExistingPurchasePending = 2,
    ProductUnavailable = 3,
    SignatureInvalid = 4,
    UserCancelled = 5,
    PaymentDeclined = 6,
    DuplicateTransaction = 7,
    MetaServerError = 8,
    PreValidationError = 9,
    WrongPurchaseState = 10,
    TaskFreeze = 11,
    ServiceTimeout = 12,
    FeatureNotSupported = 13,
    StoreUnavailable = 14,
    PaymentDeferred = 15,
    DeveloperError = 16,

    /// <summary>The backend does not take the receipt, or can't tell what it is for.</summary>
    Refused = 17,
}

/// <summary>One purchase for real money, from the press to the delivery. Whoever started it looks at its state each frame.</summary>
public interface IPurchaseOperation
{
    /// <summary>Joins the steps of this purchase in the statistics.</summary>
    string OperationId { get; }

    string Id { get; }

    string Sku { get; }

    string? DbId { get; set; }

    /// <summary>Null until the platform's store has answered.</summary>
    IPurchaseProduct? Product { get; set; }

    PurchaseOperationState State { get; set; }

    PurchaseError Error { get; set; }

    /// <summary>The backend's; often empty.</summary>
    string ErrorMessage { get; set; }

    /// <summary>Null where there is nothing to show.</summary>
    PurchaseOperationContent? Content { get; set; }
}

/// <summary>What a purchase has brought.</summary>
/// <param name="IsCompensation">The player could not use the offer any more and got amber for it.</param>
public sealed record PurchaseOperationContent(bool IsCompensation, IReadOnlyList<BaseRewardContent> Content);

public static class PurchaseErrorExtension
{
    /// <summary>He has changed his mind, or pays later: nothing that anybody has to look into.</summary>
    public static bool IsPlayersChoice(this PurchaseError error) => error is PurchaseError.UserCancelled or PurchaseError.PaymentDeferred;

    /// <summary>What the player is told of one that has failed. Only what no receipt came for is sure to have cost nothing.</summary>
    public static (string Header, string Text) ExplainFailure(this IPurchaseOperation operation) => operation.Error switch
    {
        PurchaseError.Refused => ("shop.error.1.header", "store.error.refused"),
        // A store says it of something that waits for its delivery, and of something that waits for its payment.
        PurchaseError.DuplicateTransaction when operation.Product is not null => ("shop.error.1.header", "store.error.undelivered"),
        PurchaseError.PaymentDeferred or PurchaseError.DuplicateTransaction => ("store.later.header", "store.later.text"),
        PurchaseError.MetaServerError or PurchaseError.ServiceTimeout => ("shop.error.1.header", "store.error.noanswer"),
        _ => ("shop.error.1.header", operation.Product is null ? "shop.error.1.text" : "store.error.noanswer"),
    };

    public static void Succeed(this IPurchaseOperation operation) => operation.State = PurchaseOperationState.Success;

    public static void Fail(this IPurchaseOperation operation, PurchaseError error, string? message = null) =>
        (operation.Error, operation.ErrorMessage, operation.State) = (error, message ?? "", PurchaseOperationState.Error);

    /// <summary>For the statistics.</summary>
    public static string GetResult(this IPurchaseOperation operation) => operation.State switch
    {
        PurchaseOperationState.Success => "success",
        PurchaseOperationState.Error => $"error_{(operation.ErrorMessage.Length > 0 ? operation.ErrorMessage : operation.Error)}",
        _ => "",
    };

    public static void LogFailure(this IPurchaseOperation operation)
    {
        if (operation.Error.IsPlayersChoice()) Log.Info($"Purchase operation with product id {operation.Id} has ended: {operation.Error}");
        else Log.Error($"Purchase operation with product id {operation.Id} complete with error: {operation.Error}");
    }
}
