using Nexarch.Common.Logging;

namespace Nexarch.Domain.Model.Purchases;

/// <summary>A store product.</summary>
public sealed class ProductId(string id) : StringId<ProductId>(id), ILoggable
{
    private static readonly Interner<ProductId> Known = new(text => new ProductId(text));

    public static ProductId ValueOf(string text) => Known.Get(text);

    public LogPair ToLogPair() => new("product_id", Value);
}

/// <summary>One purchase in a store.</summary>
public sealed class PurchaseId(string id) : StringId<PurchaseId>(id), ILoggable
{
    public LogPair ToLogPair() => new("purchase_id", Value);
}

/// <summary>The store platform on which a purchase was made.</summary>
public sealed class Platform(string id) : StringId<Platform>(id), ILoggable
{
    private static readonly Interner<Platform> Known = new(text => new Platform(text));

    public static Platform ValueOf(string text) => Known.Get(text);

    public LogPair ToLogPair() => new("platform", Value);
}
