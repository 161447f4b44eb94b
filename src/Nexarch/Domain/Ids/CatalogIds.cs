using Nexarch.Common.Logging;

namespace Nexarch.Domain.Model.Catalogs;

/// <summary>One stored part of the catalog.</summary>
public sealed class CatalogPartId(string id) : StringId<CatalogPartId>(id), ILoggable
{
    private static readonly Interner<CatalogPartId> Known = new(text => new CatalogPartId(text));

    public static CatalogPartId ValueOf(string text) => Known.Get(text);

    public LogPair ToLogPair() => new("catalog_part_id", Value);
}

public sealed class CatalogId(string id) : StringId<CatalogId>(id), ILoggable
{
    public static readonly CatalogId Default = new("default");

    public LogPair ToLogPair() => new("catalog_id", Value);
}
