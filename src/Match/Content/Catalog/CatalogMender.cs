using Nexarch.Common.Validation;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;

namespace Tharn.Content;

/// <summary>
/// Gives wrong attributes the values of others, so that the rest of a catalog can be read. What that leads to is nobody's mistake.
/// </summary>
internal sealed class CatalogMender(IReadonlyBundle settings)
{
    private readonly HashSet<ItemBlueprintId> _items = [];
    private readonly HashSet<BundlePath> _settings = new(BundlePathComparer.Instance);

    /// <summary>
    /// An item counts once as a whole, whichever attribute is wrong; a setting counts only if it
    /// exists in the bundle given to the constructor.
    /// </summary>
    public bool IsFresh(ValidationError error) => error.Location is ItemBlueprint item
        ? !_items.Contains(item.Id)
        : settings.GetOptional(CompiledCatalog.PathOf(error)).IsExists && !_settings.Contains(CompiledCatalog.PathOf(error));

    /// <summary>False where nothing more can be done.</summary>
    public bool Mend(Dictionary<CatalogPartId, ICatalogData> parts, IReadOnlyCollection<ValidationError> errors)
    {
        // Has to be a list: IsFresh reads the sets filled below, so a lazy query would come out
        // empty when read again.
        var fresh = errors.Where(IsFresh).ToList();
        var wrong = fresh.Where(error => error.Location is ItemBlueprint).ToLookup(error => ((ItemBlueprint)error.Location).Id);
        // Comes before the loop, so that no item found wrong in this round lends its values to
        // another.
        _items.UnionWith(wrong.Select(item => item.Key));
        _settings.UnionWith(fresh.Where(error => error.Location is not ItemBlueprint)
            .Select(error => (BundlePath)CompiledCatalog.PathOf(error)));
        foreach (var (id, part) in parts.ToList())
        {
            var settings = part.Settings.Where(setting => !_settings.Contains(setting.Key)).ToDictionary(BundlePathComparer.Instance);
            parts[id] = part.With(new ReadonlyBundle(settings, copyOnWrite: false), part.ItemBlueprintsById.ToDictionary(
                item => item.Key, item => wrong.Contains(item.Key) ? Mend(item.Value, wrong[item.Key], part) : item.Value));
        }

        return fresh.Count > 0;
    }

    private ItemBlueprint Mend(ItemBlueprint item, IEnumerable<ValidationError> errors, ICatalogData part)
    {
        var attributes = item.Attributes.ToDictionary();
        foreach (var error in errors)
        {
            BundlePath path = CompiledCatalog.PathOf(error);
            // Lenders come from the same part, with equal tags in the same order, and have never
            // been mended.
            var others = part.ItemBlueprints.Where(other => !_items.Contains(other.Id) && other.Tags.SequenceEqual(item.Tags))
                .SelectMany(other => other.Attributes.GetOptional(path)).ToList();
            // Others with 3, 5 and 9 give 10; 3 and 3, or a lone 3, give 3. Without others the
            // message decides between 1, 1.0 and removal.
            if (Borrow(others, error.ErrorMessage) is { } value) attributes[path] = value;
            else attributes.Remove(path);
        }

        return new ItemBlueprint(item.Id, item.Name, item.Tags, new ReadonlyBundle(attributes, copyOnWrite: false), item.Prices);
    }

    /// <summary>Where each of the others has a number of its own, so gets this one.</summary>
    private static BundleValue? Borrow(List<BundleValue> others, string message) => others switch
    {
        [] => message.Contains("must be Int32") ? 1 : message.Contains("must be Double") ? 1.0 : null,
        [{ } first, _, ..] when first.UnderlyingType == typeof(long) && others.Distinct().Count() == others.Count =>
            others.Max(other => other.AsLong()) + 1,
        _ => others[0],
    };
}
