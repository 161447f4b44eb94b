/*
 * Holds the damage types in catalog order and finds them by index or id. Create gathers the errors
 * of all the blueprints before it decides whether a collection can be built.
 */
namespace Tharn.Meta;

/// <summary>All kinds of damage of a catalog; there is at least one. The first stands in for every unknown one.</summary>
public sealed class DamageTypeCollection
{
    private readonly DamageTypeSettings[] _settings;

    public DamageTypeCollection(params DamageTypeSettings[] settings) => _settings = settings;

    public int Count => _settings.Length;

    /// <summary>
    /// With 3 types, index 3 or 5 gives entry 0; a negative index throws.
    /// </summary>
    public ref readonly DamageTypeSettings this[int damageTypeIndex] =>
        ref _settings[damageTypeIndex < _settings.Length ? damageTypeIndex : 0];

    public static Validated<DamageTypeCollection> Create(ICatalogData catalog)
    {
        // Select passes each blueprint's position as the index, so Index matches the place in the
        // array built below.
        var settings = catalog.FindItemBlueprints("dmg_type").Select(DamageTypeSettings.Create).ToList();
        if (settings.Count == 0)
            return Validated.Fail<DamageTypeCollection>("dmg_type", "At least one damage type must be specified in catalog.");

        var errors = settings.SelectMany(type => type.Errors).ToList();
        return errors.Count > 0
            ? Validated.Fail<DamageTypeCollection>(errors)
            : Validated.Success(new DamageTypeCollection([.. settings.Select(type => type.Value)]));
    }

    /// <summary>Letter case counts.</summary>
    public ref readonly DamageTypeSettings FindById(string id) =>
        ref _settings[Math.Max(0, Array.FindIndex(_settings, type => type.Id == id))];
}
