using Google.Protobuf;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Gateway.Protocol;
using Nexarch.Persistence.Sql;
using Part = Nexarch.Gateway.Protocol.GetCatalogPartsResponse.Types.Part;
using Serializer = Nexarch.Serialization.Serializer;

namespace Backend.Clients;

/// <summary>Tells clients what changed in the catalog. Everybody asks for the same parts, so each is encoded once.</summary>
public sealed class CatalogAnswers(SqlStorage storage)
{
    private static readonly ByteString Nothing =
        ByteString.CopyFrom(Serializer.CatalogToBytes(Nexarch.Domain.Model.Catalogs.CatalogData.Empty));

    private volatile Encoded _latest = new(CatalogVersion.Initial, []);

    /// <summary>
    /// A known part can be named several times; its newest version counts. Somebody may know newer parts than there are, or others, from
    /// before an older database was restored: he gets what holds now.
    /// </summary>
    public GetCatalogPartsResponse Answer(GetCatalogPartsRequest request)
    {
        var known = new Dictionary<string, int>(StringComparer.Ordinal);
        foreach (var part in request.Known.Where(part => part.Id is not null))
            known[part.Id.Value] = Math.Max(known.GetValueOrDefault(part.Id.Value), part.Version?.Value ?? 0);

        var latest = GetLatest();
        var lost = known.Where(part => part.Value > 0).Select(part => part.Key).Except(latest.Select(part => part.Id.Value))
            .Select(id => new Part
            {
                Id = new() { Value = id }, Version = new(), Data = new() { Data = Nothing }, Deleted = true,
            });
        return new() { Parts = { latest.Where(part => known.GetValueOrDefault(part.Id.Value) != part.Version.Value), lost } };
    }

    private IReadOnlyList<Part> GetLatest()
    {
        var catalog = storage.Catalog.GetLatest();
        if (_latest is { } latest && latest.Version == catalog.Version) return latest.Parts;

        var parts = catalog.Parts.Select(part => new Part
        {
            Id = new() { Value = part.Id.Value },
            Version = new() { Value = part.Version.Value },
            Data = new() { Data = UnsafeByteOperations.UnsafeWrap(Serializer.CatalogToBytes(part.Data)) },
            Deleted = part.Deleted,
        });
        return (_latest = new(catalog.Version, [.. parts])).Parts;
    }

    private sealed record Encoded(CatalogVersion Version, IReadOnlyList<Part> Parts);
}
