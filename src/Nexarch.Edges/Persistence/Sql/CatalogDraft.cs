using Nexarch.Common;
using Nexarch.Domain.Model.Catalogs;

namespace Nexarch.Persistence.Sql;

/// <summary>A catalog that nobody has yet, so that it can be looked at before it is published.</summary>
/// <param name="Catalog">As everybody will have it.</param>
/// <param name="Base">It takes the place of this version, and of no other.</param>
/// <param name="Changes">The parts that are new; none where everybody has this catalog already.</param>
/// <param name="OutdatedSince">When a newer catalog took its place. None for one that was never published.</param>
public sealed record CatalogDraft(
    ICatalog Catalog, CatalogVersion Base, IReadOnlyList<CatalogPart> Changes, Option<DateTime> OutdatedSince)
{
    /// <summary>Of the catalog once everybody has it.</summary>
    public CatalogVersion Version => Changes is [.., var last] ? last.Version : Base;
}
