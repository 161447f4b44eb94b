namespace Tharn.Meta.Model;

using global::System.Collections;
using global::Nexarch.Common;
using global::Nexarch.Domain.Model.Items;

/// <summary>One kind of creature that players can own.</summary>
public sealed class TharnBlueprint
{
    public required ItemBlueprintId Id { get; init; }

    public required string Name { get; init; }

    public required TharnBalancePrefix BalancePrefix { get; init; }

    /// <summary>The id by which content and matches know the creature.</summary>
    public required int TharnDbId { get; init; }

    /// <summary>The level of a new one.</summary>
    public required int InitialLevel { get; init; }

    /// <summary>Lowest level first.</summary>
    public required IReadOnlyList<TharnBalance> Progression { get; init; }

    public required AbilityDescriptionCollection Abilities { get; init; }

    public required DetailSlotBlueprint<WeaponDetailBlueprint>[] WeaponSlots { get; init; }

    public required DetailSlotBlueprint<ArmorDetailBlueprint>[] ArmorSlots { get; init; }

    /// <summary>Without one the creature is not for sale.</summary>
    public Option<int> ShowcaseOrder { get; init; }

    public bool HideInShop { get; init; }

    public TharnBalance this[int level] => Progression.FirstOrDefault(balance => balance.Level == level)
        ?? throw new NexarchException($"Balance entry of {nameof(TharnBalance)} for level {level} is not defined.");

    public TharnBalance InitialBalance => this[InitialLevel];

    /// <summary>For a player who takes part in no experiment.</summary>
    public bool IsAvailableInShop() => ShowcaseOrder.IsExists && !HideInShop;
}

/// <summary>All creatures of a catalog, in its order.</summary>
public sealed class TharnBlueprintCollection(IEnumerable<TharnBlueprint> blueprints) : IEnumerable<TharnBlueprint>
{
    public static readonly TharnBlueprintCollection Empty = new([]);

    private readonly Dictionary<ItemBlueprintId, TharnBlueprint> _byId = blueprints.ToDictionary(blueprint => blueprint.Id);

    public Option<TharnBlueprint> Find(ItemBlueprintId id) => _byId.GetOptional(id);

    /// <summary>The first of those that share the balance line.</summary>
    public Option<TharnBlueprint> Find(TharnBalancePrefix balancePrefix) =>
        _byId.Values.FirstOrDefault(blueprint => blueprint.BalancePrefix.Equals(balancePrefix)).AsOption();

    public IEnumerator<TharnBlueprint> GetEnumerator() => _byId.Values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
