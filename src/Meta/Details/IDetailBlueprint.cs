namespace Tharn.Meta;

/// <summary>What any detail of the catalog tells, be it for weapons or for armours.</summary>
public interface IDetailBlueprint : IEquippable
{
    ItemBlueprintId BlueprintId { get; }

    /// <summary>All that it changes in a match stands here too.</summary>
    IReadonlyBundle Attributes { get; }

    int DbId { get; }

    /// <summary>The creatures that it fits; the first one owns it in rewards.</summary>
    IReadOnlyList<TharnBalancePrefix> Tharn { get; }

    int Slot { get; }

    PriceResolver Price { get; }

    Option<int> ShardPrice { get; }

    Rarity Rarity { get; }

    int UiOrder { get; }

    /// <summary>The share of the creature's own power that it adds.</summary>
    double UiPowerMod { get; }

    DetailsUiStatMods UiStatMods { get; }

    /// <summary>New creatures carry it.</summary>
    bool Default { get; }
}

/// <summary>Questions about any detail.</summary>
public static class DetailBlueprintExtensions
{
    public static bool IsBelongsTo(this IDetailBlueprint blueprint, TharnBalancePrefix balancePrefix) =>
        blueprint.Tharn.Contains(balancePrefix);

    /// <summary>What it adds to the power of a creature that has this much by itself.</summary>
    public static int PowerFor(this IDetailBlueprint blueprint, int basePower) => (int)(blueprint.UiPowerMod * basePower);
}
