namespace Tharn.Meta.Model;

using global::System.Collections;
using global::Nexarch.Common;
using global::Nexarch.Domain.Model.Bundles;
using global::Nexarch.Domain.Model.Items;

/// <summary>An ability as a creature of one level has it.</summary>
public sealed class AbilityProgressionEntry
{
    public required int Level { get; init; }

    public required string Name { get; init; }

    public required Rarity Rarity { get; init; }

    public required IReadonlyBundle Attributes { get; init; }
}

/// <summary>An ability of the catalog, for creatures of every level.</summary>
public sealed class AbilityDescription
{
    public required ItemBlueprintId Id { get; init; }

    /// <summary>The id by which content and matches know the ability.</summary>
    public required int AbilityDbId { get; init; }

    public required IReadOnlyList<AbilityProgressionEntry> Progression { get; init; }

    public AbilityProgressionEntry this[int tharnLevel] => Progression.FirstOrDefault(entry => entry.Level == tharnLevel)
        ?? throw new NexarchException($"Balance entry of {nameof(AbilityProgressionEntry)} for level {tharnLevel} is not defined.");
}

/// <summary>The abilities of a catalog or of one creature, in their order there.</summary>
public sealed class AbilityDescriptionCollection(IEnumerable<AbilityDescription> abilities) : IEnumerable<AbilityDescription>
{
    private readonly List<AbilityDescription> _abilities = [.. abilities];

    public Option<AbilityDescription> Find(ItemBlueprintId id) => _abilities.Find(ability => ability.Id == id).AsOption();

    public IEnumerator<AbilityDescription> GetEnumerator() => _abilities.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
