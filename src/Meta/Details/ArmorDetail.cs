namespace Tharn.Meta;

/// <summary>A module for an armour.</summary>
public sealed class ArmorDetail : Detail<ArmorDetailBlueprint>
{
    public const string ItemType = "armor_detail";

    private ArmorDetail(ItemUnion item, ArmorDetailBlueprint blueprint)
        : base(blueprint, item)
    {
    }

    public static ArmorDetail New(ItemUnion item, ArmorDetailBlueprint blueprint)
    {
        item.Attributes.Set(Entity.ItemTypeAttr, ItemType);
        return Restore(item, blueprint);
    }

    public static ArmorDetail Restore(ItemUnion item, ArmorDetailBlueprint blueprint) => new(item, blueprint);

    public static bool TryRestore(ItemUnion item, ITharnCatalog catalog, [NotNullWhen(true)] out ArmorDetail? detail)
    {
        detail = TryFindBlueprint(item, ItemType, catalog.ArmorDetails, out var blueprint) ? Restore(item, blueprint) : null;
        return detail is not null;
    }

    protected override IReadOnlyList<DetailSlot<ArmorDetailBlueprint>> SlotsOf(Tharn tharn) => tharn.ArmorSlots;
}
