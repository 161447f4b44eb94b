namespace Tharn.Meta;

/// <summary>All that a catalog has for creatures to use; a balance line names its share of it.</summary>
public sealed record TharnEquipment(
    AbilityDescriptionCollection Abilities,
    AbilitySlotDescriptionCollection AbilitySlots,
    PerkDescriptionCollection Perks,
    WeaponDescriptionCollection Weapons,
    ArmorBlueprintCollection Armors,
    IReadOnlyCollection<WeaponDetailBlueprint> WeaponDetails,
    IReadOnlyCollection<ArmorDetailBlueprint> ArmorDetails);
