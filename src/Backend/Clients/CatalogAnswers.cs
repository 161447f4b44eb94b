using Google.Protobuf;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Gateway.Protocol;
using Nexarch.Persistence.Sql;
using Part = Nexarch.Gateway.Protocol.GetCatalogPartsResponse.Types.Part;
using Serializer = Nexarch.Serialization.Serializer;

namespace Backend.Clients;

/// <summary>
/// Tells clients and match servers what changed in the catalog. Everybody asks for the same parts, so each is encoded once. Clients hear
/// neither of hidden settings, nor which there are; but for those of a player who plays alone, since his matches run by their catalog.
/// </summary>
public sealed class CatalogAnswers(SqlStorage storage, BackendSettings settings)
{
    private static readonly ByteString Nothing =
        ByteString.CopyFrom(Serializer.CatalogToBytes(Nexarch.Domain.Model.Catalogs.CatalogData.Empty));

    private volatile Encoded _latest = new(CatalogVersion.Initial, [], []);

    public GetCatalogPartsResponse AnswerClient(GetCatalogPartsRequest request) => Answer(request, GetLatest().ForClients);

    public GetCatalogPartsResponse AnswerMatchServer(GetCatalogPartsRequest request) => Answer(request, GetLatest().Whole);

    /// <summary>
    /// A known part can be named several times; its newest version counts. Somebody may know newer parts than there are, or others, from
    /// before an older database was restored: he gets what holds now.
    /// </summary>
    private static GetCatalogPartsResponse Answer(GetCatalogPartsRequest request, IReadOnlyList<Part> latest)
    {
        var known = new Dictionary<string, int>(StringComparer.Ordinal);
        foreach (var part in request.Known.Where(part => part.Id is not null))
            known[part.Id.Value] = Math.Max(known.GetValueOrDefault(part.Id.Value), part.Version?.Value ?? 0);

        var lost = known.Where(part => part.Value > 0).Select(part => part.Key).Except(latest.Select(part => part.Id.Value))
            .Select(id => new Part
            {
                Id = new() { Value = id }, Version = new(), Data = new() { Data = Nothing }, Deleted = true,
            });
        return new() { Parts = { latest.Where(part => known.GetValueOrDefault(part.Id.Value) != part.Version.Value), lost } };
    }

    private Encoded GetLatest()
    {
        var catalog = storage.Catalog.GetLatest();
        if (_latest is { } latest && latest.Version == catalog.Version) return latest;

        var hidden = settings.Clients is null ? [] : catalog.SettingsHiddenFromClient;
        return _latest = new(
            catalog.Version,
            [.. catalog.Parts.Select(part => Encode(part, part.Data))],
            [.. catalog.Parts.Select(part => Encode(part, hidden.Count == 0 ? part.Data : part.Data.ForClients(hidden)))]);
    }

    private static Part Encode(ICatalogPart part, ICatalogData data) => new()
    {
        Id = new() { Value = part.Id.Value },
        Version = new() { Value = part.Version.Value },
        Data = new() { Data = UnsafeByteOperations.UnsafeWrap(Serializer.CatalogToBytes(data)) },
        Deleted = part.Deleted,
    };

    private sealed record Encoded(CatalogVersion Version, IReadOnlyList<Part> Whole, IReadOnlyList<Part> ForClients);
}
