using Nexarch.Common;

namespace Nexarch.Domain.Model.Catalogs;

/// <summary>The catalog as it is used: all its parts joined, under the version of the newest.</summary>
public sealed class Catalog(CatalogVersion version, ICatalogData data, IReadOnlyCollection<ICatalogPart> parts)
    : ForwardingCatalogData(data), ICatalog
{
    public static readonly Catalog Empty = new(CatalogVersion.Initial, CatalogData.Empty, []);

    public CatalogId Id => CatalogId.Default;

    public CatalogVersion Version { get; } = version;

    public IReadOnlyCollection<ICatalogPart> Parts { get; } = Ensure.NotNull(parts, nameof(parts));

    /// <summary>Joins the current parts; choosing them, and leaving out deleted ones, is the caller's business.</summary>
    public static Catalog FromParts(IEnumerable<ICatalogPart> parts)
    {
        var all = parts.ToList();
        return all.Count == 0
            ? Empty
            : new Catalog(all.Max(part => part.Version), CatalogDataExtensions.Join(all.Select(part => part.Data)), all);
    }
}

/// <summary>One stored part of the catalog.</summary>
public sealed class CatalogPart(CatalogPartId id, CatalogVersion version, ICatalogData data, bool deleted)
    : ForwardingCatalogData(data), ICatalogPart
{
    public CatalogPartId Id { get; } = Ensure.NotNull(id, nameof(id));

    public CatalogVersion Version { get; } = version;

    public bool Deleted { get; } = deleted;
}
