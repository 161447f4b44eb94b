namespace Tharn.Meta;

/// <summary>The creatures of a catalog, by blueprint and by their line of levels.</summary>
public sealed class TharnBlueprintCollection : DescriptionIndex<ItemBlueprintId, TharnBlueprint>
{
    public static readonly TharnBlueprintCollection Empty = new([]);

    private readonly Dictionary<TharnBalancePrefix, TharnBlueprint> _byPrefix = [];

    private TharnBlueprintCollection(IEnumerable<TharnBlueprint> tharns)
        : base(tharns, tharn => tharn.Id, "tharn")
    {
        foreach (var tharn in this) _byPrefix.TryAdd(tharn.BalancePrefix, tharn);
    }

    public static Validated<TharnBlueprintCollection> LoadFrom(
        ICatalog catalog,
        AbilityDescriptionCollection abilities,
        AbilitySlotDescriptionCollection abilitySlots,
        PerkDescriptionCollection perks,
        WeaponDescriptionCollection weapons,
        ArmorBlueprintCollection armors,
        DetailsCollection<WeaponDetailBlueprint> weaponDetails,
        DetailsCollection<ArmorDetailBlueprint> armorDetails)
    {
        var equipment = new TharnEquipment(abilities, abilitySlots, perks, weapons, armors, weaponDetails, armorDetails);
        return catalog.FindItemBlueprints(TharnTags.Tharn)
            .Where(TharnBlueprint.IsTharnBlueprint)
            .ReadItems(blueprint => TharnBlueprint.CreateFrom(catalog, equipment, blueprint.Id))
            .Map(tharns => new TharnBlueprintCollection(tharns));
    }

    /// <summary>Of several creatures with one line, the first in the catalog.</summary>
    public Option<TharnBlueprint> Find(TharnBalancePrefix balancePrefix) => _byPrefix.GetOptional(balancePrefix);

    protected override string NotFound(ItemBlueprintId id) => $"Tharn not found (tharn_id={id})";
}
