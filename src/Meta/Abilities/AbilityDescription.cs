/*
 * Wraps an ability's progression and copies out of its first level the values that serve for the
 * ability as a whole. What depends on the level is read through the indexers.
 */
namespace Tharn.Meta;

/// <summary>An ability of the catalog, with what it is at each level of the creature that has it.</summary>
public sealed class AbilityDescription
{
    private readonly UpgradableProgression<AbilityProgressionEntry> _progression;

    public AbilityDescription(UpgradableProgression<AbilityProgressionEntry> progression)
    {
        _progression = progression;
        Progression = [.. progression.Entries];
        var first = progression[progression.FirstLevel];
        // The base blueprint's id, which the levels share; a level's own blueprint would stand for
        // that level alone.
        Id = first.BaseBlueprint.Id;
        Name = first.Name;
        AbilityDbId = first.AbilityDbId;
        Type = first.BalancePrefix;
        Rarity = first.Rarity;
        ViewOrder = first.ViewOrder;
        UnlockStrategies = first.UnlockStrategies;
        // These are the first level's numbers; for a creature at level 5 read them from this[5].
        UiDescStat1 = first.UiDescStat1;
        UiDescStat2 = first.UiDescStat2;
        UiDescStat3 = first.UiDescStat3;
    }

    public ItemBlueprintId Id { get; }

    /// <summary>Details name an ability by it when they change one.</summary>
    public string Name { get; }

    public int AbilityDbId { get; }

    public AbilityType Type { get; }

    public Rarity Rarity { get; }

    public int ViewOrder { get; }

    public IReadOnlyList<IUnlockStrategy<Ability>> UnlockStrategies { get; }

    public double UiDescStat1 { get; }

    public double UiDescStat2 { get; }

    public double UiDescStat3 { get; }

    public IReadOnlyList<UpgradableProgression<AbilityProgressionEntry>.Entry> Progression { get; }

    public AbilityProgressionEntry this[int tharnLevel] => _progression[tharnLevel];

    /// <summary>
    /// Goes by the creature's level at the time of the call, so fetch the entry anew after it
    /// rises.
    /// </summary>
    public AbilityProgressionEntry this[Tharn tharn] => _progression[tharn.Level];

    public double GearScoreK(int tharnLevel) => this[tharnLevel].GearScore;
}
