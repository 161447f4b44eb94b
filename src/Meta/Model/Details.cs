namespace Tharn.Meta.Model;

using global::Nexarch.Domain.Model.Bundles;
using global::Nexarch.Domain.Model.Items;

/// <summary>A module that creatures carry in one of their slots for weapon or armour.</summary>
public interface IDetailBlueprint
{
    ItemBlueprintId BlueprintId { get; }

    IReadonlyBundle Attributes { get; }

    /// <summary>The id by which content and matches know the detail.</summary>
    int DbId { get; }

    /// <summary>The creatures that may carry it.</summary>
    TharnBalancePrefix[] Tharn { get; }

    /// <summary>From 1 to 3.</summary>
    int Slot { get; }
}

public sealed record WeaponDetailBlueprint(ItemBlueprintId BlueprintId, IReadonlyBundle Attributes, int DbId, TharnBalancePrefix[] Tharn, int Slot)
    : IDetailBlueprint;

public sealed record ArmorDetailBlueprint(ItemBlueprintId BlueprintId, IReadonlyBundle Attributes, int DbId, TharnBalancePrefix[] Tharn, int Slot)
    : IDetailBlueprint;

/// <summary>A creature's slot with everything that fits into it.</summary>
public sealed record DetailSlotBlueprint<T>(int Number, IReadOnlyList<T> Details)
    where T : IDetailBlueprint;

/// <summary>All details of one kind.</summary>
public sealed class DetailsCollection<T>(IReadOnlyCollection<T> details)
    where T : IDetailBlueprint
{
    public static readonly DetailsCollection<T> Empty = new([]);

    public IReadOnlyCollection<T> Collection => details;
}
