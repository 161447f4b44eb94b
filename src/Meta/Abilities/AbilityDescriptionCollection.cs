/*
 * Builds one description per ability progression and indexes it twice, by type in the base class
 * and by blueprint id here.
 */
namespace Tharn.Meta;

/// <summary>The abilities of a catalog or of one creature, by type and by blueprint.</summary>
public sealed class AbilityDescriptionCollection : DescriptionIndex<AbilityType, AbilityDescription>
{
    private readonly Dictionary<ItemBlueprintId, AbilityDescription> _byId;

    /// <summary>
    /// The id index enumerates the finished base collection, so it has to follow the base call; two
    /// descriptions with the same blueprint id make ToDictionary throw.
    /// </summary>
    public AbilityDescriptionCollection(IEnumerable<AbilityDescription> descriptions)
        : base(descriptions, description => description.Type, "ability") =>
        _byId = this.ToDictionary(description => description.Id);

    public static Validated<AbilityDescriptionCollection> LoadFrom(ICatalog catalog) =>
        catalog.CollectProgressions<AbilityProgressionEntry>().Map(progressions =>
            new AbilityDescriptionCollection(progressions.Values.Select(progression => new AbilityDescription(progression))));

    public Option<AbilityDescription> Find(ItemBlueprintId id) => _byId.GetOptional(id);

    /// <summary>
    /// For ids that must exist; Find returns an empty option instead.
    /// </summary>
    public AbilityDescription Get(ItemBlueprintId id) =>
        Find(id).GetOrThrow(() => new TharnException($"Ability not found (blueprintId={id})"));

    protected override string NotFound(AbilityType type) => $"Ability not found (ability_type={type})";
}
