using System.Diagnostics.CodeAnalysis;

namespace Tharn.Meta;

/// <summary>A module that a player owns. It lies in his inventory until he installs it in a creature.</summary>
public abstract class Detail<TBlueprint>(TBlueprint blueprint, ItemUnion item) : IEquippable
    where TBlueprint : IDetailBlueprint
{
    public ItemId Id => item.Id;

    public TBlueprint Blueprint { get; } = blueprint;

    public IReadOnlyCollection<IEquipStrategy> EquipStrategies => Blueprint.EquipStrategies;

    /// <summary>Puts it in the creature's slot of its number, in the place of what is there.</summary>
    public void InstallTo(Tharn tharn)
    {
        if (!Blueprint.IsBelongsTo(tharn.BalancePrefix))
        {
            throw new TharnException(
                "Detail doesn't belong to tharn: "
                + $"detail tharn={string.Join(",", Blueprint.Tharn)}, target tharn={tharn.BalancePrefix}");
        }

        SlotsOf(tharn)[Blueprint.Slot - 1].Detail = this;
    }

    protected abstract IReadOnlyList<DetailSlot<TBlueprint>> SlotsOf(Tharn tharn);

    /// <summary>Finds the blueprint of an item that was marked as a detail of this kind.</summary>
    protected static bool TryFindBlueprint(
        ItemUnion item, string itemType, DetailsCollection<TBlueprint> blueprints, [MaybeNullWhen(false)] out TBlueprint blueprint)
    {
        var isDetail = item.Attributes.GetStringOptional(Entity.ItemTypeAttr).Match(itemType);
        blueprint = isDetail ? blueprints.Get(item.BlueprintId) : default;
        return isDetail;
    }
}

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
