using System.Security.Cryptography;
using Engine;
using Nexarch.Common.Validation;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;
using Nexarch.Serialization;

namespace Tharn.Content;

/// <summary>The catalog that authored files make, and where in them everything stands.</summary>
public sealed class CompiledCatalog
{
    private readonly Lazy<CatalogVersion> _version;
    private readonly Dictionary<ItemBlueprintId, (string File, AuthoredAttributes Attributes)> _items;
    private readonly Dictionary<string, AuthoredAttributes> _settings;
    private readonly Dictionary<string, (string File, int Line)> _lootBoxes;

    internal CompiledCatalog(
        IReadOnlyDictionary<CatalogPartId, ICatalogData> parts,
        IReadOnlyList<ContentProblem> problems,
        Dictionary<ItemBlueprintId, (string File, AuthoredAttributes Attributes)> items,
        Dictionary<string, AuthoredAttributes> settings,
        Dictionary<string, (string File, int Line)> lootBoxes) =>
        (Parts, Problems, _items, _settings, _lootBoxes, _version) =
            (parts, problems, items, settings, lootBoxes, new(() => VersionOf(parts.Values)));

    /// <summary>As a backend stores and sends them.</summary>
    public IReadOnlyDictionary<CatalogPartId, ICatalogData> Parts { get; }

    /// <summary>What could not be made; the rest is there.</summary>
    public IReadOnlyList<ContentProblem> Problems { get; }

    public ICatalog ToCatalog(IReadonlyBundle? changedSettings = null)
    {
        if (Problems.Count > 0) throw new ContentException(Problems);
        var catalog = Catalog.FromParts(Parts.Select(part => new CatalogPart(part.Key, _version.Value, part.Value, deleted: false)));
        if (changedSettings is null) return catalog;
        var settings = new ReadonlyBundle(new MergedAttributes(catalog.Settings, changedSettings).ToDictionary(), copyOnWrite: false);
        var changed = catalog.With(settings);
        return new Catalog(VersionOf([changed]), changed, catalog.Parts);
    }

    /// <summary>
    /// What was parsed is kept by the catalog's version, so other content has another one. A backend counts versions of its own.
    /// </summary>
    private static CatalogVersion VersionOf(IEnumerable<ICatalogData> parts)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var part in parts) hash.AppendData(Serializer.CatalogToBytes(part));
        return CatalogVersion.ValueOf(BitConverter.ToInt32(hash.GetHashAndReset()) & int.MaxValue);
    }

    /// <summary>Finds the file and the line that a mistake is about.</summary>
    public ContentProblem Locate(ValidationError error)
    {
        var path = PathOf(error);
        // An exception's may have several lines.
        var message = error.ErrorMessage.Split('\n')[0].Trim();
        if (error.Location is ItemBlueprint item && _items.TryGetValue(item.Id, out var place))
            return new ContentProblem(place.File, place.Attributes.LineOf(path), item.Id.Value, path, message);
        if (_lootBoxes.TryGetValue($"{error.Location}", out var box))
            return new ContentProblem(box.File, box.Line, $"{error.Location}", path, message);
        foreach (var (file, settings) in _settings)
        {
            if (settings.ToBundle().GetOptional(path).IsExists)
                return new ContentProblem(file, settings.LineOf(path), "Settings", path, message);
        }

        return new ContentProblem("catalog.asset", 0, $"{error.Location}", path, message);
    }

    /// <summary>As <see cref="Locate(ValidationError)"/>, for what only the databases tell.</summary>
    public ContentProblem Locate(ItemBlueprintId item, string path, string message) => _items.TryGetValue(item, out var place)
        ? new ContentProblem(place.File, place.Attributes.LineOf(path), item.Value, path, message)
        : new ContentProblem("catalog.asset", 0, item.Value, path, message);

    /// <summary>Some checks put "attr/" in front of the attribute's path.</summary>
    internal static string PathOf(ValidationError error) =>
        error.PropertyName.StartsWith("attr/", StringComparison.Ordinal) ? error.PropertyName[5..] : error.PropertyName;
}
