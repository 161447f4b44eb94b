/*
 * Holds the course and outcome of one purchase: the purchase states and PurchaseService fill it in
 * step by step, while whoever started the purchase keeps the same object and reads it.
 */
namespace Client.Purchases;

/// <inheritdoc cref="IPurchaseOperation"/>
public sealed class PurchaseOperation(string id, string sku, string? dbId) : IPurchaseOperation
{
    /// <summary>
    /// Made once for each object, so two tries at the same SKU can be told apart.
    /// </summary>
    public string OperationId { get; } = Guid.NewGuid().ToString();

    public string Id => id;

    public string Sku => sku;

    public string? DbId { get; set; } = dbId;

    public IPurchaseProduct? Product { get; set; }

    public PurchaseOperationState State { get; set; }

    public PurchaseError Error { get; set; }

    public string ErrorMessage { get; set; } = "";

    public PurchaseOperationContent? Content { get; set; }
}
