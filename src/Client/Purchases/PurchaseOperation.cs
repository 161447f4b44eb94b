namespace Client.Purchases;

/// <inheritdoc cref="IPurchaseOperation"/>
public sealed class PurchaseOperation(string id, string sku, string? dbId) : IPurchaseOperation
{
    /// <summary>Joins the steps of this purchase in the statistics.</summary>
    public string OperationId { get; } = Guid.NewGuid().ToString();

    public string Id => id;

    public string Sku => sku;

    public string? DbId => dbId;

    public PlatformPurchaseProduct? Product { get; set; }

    IPurchaseProduct? IPurchaseOperation.Product => Product;

    public PurchaseOperationState State { get; private set; }

    public PurchaseError Error { get; private set; }

    /// <summary>The backend's; often empty.</summary>
    public string ErrorMessage { get; private set; } = "";

    public PurchaseOperationContent? Content { get; set; }

    /// <summary>For the statistics.</summary>
    public string Result => State switch
    {
        PurchaseOperationState.Success => "success",
        PurchaseOperationState.Error => $"error_{(ErrorMessage.Length > 0 ? ErrorMessage : Error)}",
        _ => "",
    };

    public void Succeed() => State = PurchaseOperationState.Success;

    public void Fail(PurchaseError error, string? message = null) =>
        (Error, ErrorMessage, State) = (error, message ?? "", PurchaseOperationState.Error);
}
