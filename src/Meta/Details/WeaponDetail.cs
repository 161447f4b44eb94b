namespace Tharn.Meta;

/// <summary>A module for a weapon.</summary>
public sealed class WeaponDetail : Detail<WeaponDetailBlueprint>
{
    public const string ItemType = "weapon_detail";

    private WeaponDetail(ItemUnion item, WeaponDetailBlueprint blueprint)
        : base(blueprint, item)
    {
    }

    public static WeaponDetail New(ItemUnion item, WeaponDetailBlueprint blueprint)
    {
        item.Attributes.Set(Entity.ItemTypeAttr, ItemType);
        return Restore(item, blueprint);
    }

    public static WeaponDetail Restore(ItemUnion item, WeaponDetailBlueprint blueprint) => new(item, blueprint);

    public static bool TryRestore(ItemUnion item, ITharnCatalog catalog, [NotNullWhen(true)] out WeaponDetail? detail)
    {
        detail = TryFindBlueprint(item, ItemType, catalog.WeaponDetails, out var blueprint) ? Restore(item, blueprint) : null;
        return detail is not null;
    }

    protected override IReadOnlyList<DetailSlot<WeaponDetailBlueprint>> SlotsOf(Tharn tharn) => tharn.WeaponSlots;
}
