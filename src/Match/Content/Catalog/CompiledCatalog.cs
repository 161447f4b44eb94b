using Engine;
using Nexarch.Common.Validation;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;

namespace Tharn.Content;

/// <summary>The catalog that authored files make, and where in them everything stands.</summary>
public sealed class CompiledCatalog
{
    private readonly CatalogVersion _version;
    private readonly Dictionary<ItemBlueprintId, (string File, AuthoredAttributes Attributes)> _items;
    private readonly Dictionary<string, AuthoredAttributes> _settings;
    private readonly Dictionary<string, (string File, int Line)> _lootBoxes;

    internal CompiledCatalog(
        CatalogVersion version,
        IReadOnlyDictionary<CatalogPartId, ICatalogData> parts,
        IReadOnlyList<ContentProblem> problems,
        Dictionary<ItemBlueprintId, (string File, AuthoredAttributes Attributes)> items,
        Dictionary<string, AuthoredAttributes> settings,
        Dictionary<string, (string File, int Line)> lootBoxes) =>
        (_version, Parts, Problems, _items, _settings, _lootBoxes) = (version, parts, problems, items, settings, lootBoxes);

    /// <summary>As a backend stores and sends them.</summary>
    public IReadOnlyDictionary<CatalogPartId, ICatalogData> Parts { get; }

    /// <summary>What could not be made; the rest is there.</summary>
    public IReadOnlyList<ContentProblem> Problems { get; }

    public ICatalog ToCatalog(IReadonlyBundle? changedSettings = null)
    {
        if (Problems.Count > 0) throw new ContentException(Problems);
        var catalog = Catalog.FromParts(Parts.Select(part => new CatalogPart(part.Key, _version, part.Value, deleted: false)));
        if (changedSettings is null) return catalog;
        var settings = new ReadonlyBundle(new MergedAttributes(catalog.Settings, changedSettings).ToDictionary(), copyOnWrite: false);
        return new Catalog(_version, catalog.With(settings), catalog.Parts);
    }

    /// <summary>Finds the file and the line that a mistake is about.</summary>
    public ContentProblem Locate(ValidationError error)
    {
        var path = PathOf(error);
        // An exception brings its whole trace along.
        var message = error.ErrorMessage.Split(" at ", 2)[0].Split('\n')[0].Trim();
        if (error.Location is ItemBlueprint item && _items.TryGetValue(item.Id, out var place))
            return new ContentProblem(place.File, place.Attributes.LineOf(path), item.Id.Value, path, message);
        if (_lootBoxes.TryGetValue($"{error.Location}", out var box)) return new ContentProblem(box.File, box.Line, $"{error.Location}", path, message);
        foreach (var (file, settings) in _settings)
        {
            if (settings.ToBundle().GetOptional(path).IsExists) return new ContentProblem(file, settings.LineOf(path), "Settings", path, message);
        }

        return new ContentProblem("catalog.asset", 0, $"{error.Location}", path, message);
    }

    /// <summary>Some checks put "attr/" in front of the attribute's path.</summary>
    internal static string PathOf(ValidationError error) =>
        error.PropertyName.StartsWith("attr/", StringComparison.Ordinal) ? error.PropertyName[5..] : error.PropertyName;
}
