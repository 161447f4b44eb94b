using System.Text.Json.Serialization;
using VX.NativeServices;

namespace VX.IAP;

/// <summary>The message "BillingStatus" of the device's billing library.</summary>
public sealed record StatusData
{
    /// <summary>"connecting", "connected", "disconnected" or "purchase_updated".</summary>
    public string? Status { get; init; }

    /// <summary>0 for no error.</summary>
    public int Code { get; init; }

    public string? Message { get; init; }

    public IReadOnlyList<PurchaseData>? Purchases { get; init; }
}

/// <summary>A purchase as the billing library reports it, again and again until the game has confirmed it.</summary>
public sealed record PurchaseData
{
    /// <summary>Nothing to deliver.</summary>
    public const int Ignored = 0;

    /// <summary>The player pays later.</summary>
    public const int Deferred = 4;

    public string Sku { get; init; } = "";

    public string? OrderId { get; init; }

    public int PurchaseState { get; init; } = -1;

    /// <summary>The store's own record.</summary>
    public string? OriginalJson { get; init; }

    /// <summary>By this the store knows it when it is confirmed.</summary>
    public string? Token { get; init; }

    public string? Signature { get; init; }

    public bool IsAcknowledged { get; init; }

    public string? Payload { get; init; }

    public string Store { get; init; } = "Unknown";

    public string? Country { get; init; }

    [JsonIgnore]
    public string Receipt => JavaJson.Write(new Dictionary<string, string?>
    {
        ["Store"] = Store, ["Country"] = Country, ["TransactionID"] = OrderId, ["Payload"] = PayloadData,
    });

    private string? PayloadData => string.IsNullOrEmpty(Signature) && string.IsNullOrEmpty(OriginalJson)
        ? Token
        : JavaJson.Write(new Dictionary<string, string?> { ["json"] = OriginalJson, ["signature"] = Signature, ["token"] = Token });
}

/// <summary>What the store sells of that which it was asked for.</summary>
public sealed record InventoryData
{
    public IReadOnlyList<NativeProduct> Products { get; init; } = [];
}

public sealed record NativeProduct
{
    private const decimal Millionth = 1_000_000;

    public string Sku { get; init; } = "";

    public string Price { get; init; } = "";

    /// <summary>In millionths of the currency's unit.</summary>
    public long Amount { get; init; }

    public string Currency { get; init; } = "";

    public string Title { get; init; } = "";

    public string Description { get; init; } = "";

    public Product ToProduct(ProductType productType) =>
        new(new ProductDefinition(Sku, Sku, productType), new ProductMetadata(Price, Title, Description, Currency, Amount / Millionth));
}
