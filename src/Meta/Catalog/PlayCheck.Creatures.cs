/*
 * Finds faults in creatures' levels, ranks and abilities that would otherwise show up only in
 * play. Each check is an independent lazy query that yields one error per fault and nothing for
 * sound data, so its work is done as the result is enumerated. Most take one creature per balance
 * prefix, so creatures that share a prefix don't repeat the same error. The check for split
 * progressions needs the raw catalog instead, because it compares each single part with the whole.
 */
namespace Tharn.Meta;

// Levels and abilities of creatures.

public static partial class PlayCheck
{
    /// <summary>What leads beyond the last level is offered for ever, and never given.</summary>
    private static IEnumerable<ValidationError> LastLevels(TharnCatalog catalog) =>
        from tharn in catalog.Tharns.DistinctBy(tharn => tharn.BalancePrefix)
        let last = tharn[tharn.Progression.LastLevel]
        where last.UpgradePrice.IsExists || last.UpgradePriceFixed.IsExists || last.UpgradeShardsPriceFixed.IsExists
        select Fault("upgrade/price", "the last level leads nowhere and has no price", Item(catalog, last.Id));

    /// <summary>
    /// A level without an upgrade price adds no row and passes. Only UpgradePrice is looked at
    /// here, not the fixed price or the one in shards.
    /// </summary>
    private static IEnumerable<ValidationError> LevelCurrencies(TharnCatalog catalog) =>
        from tharn in catalog.Tharns.DistinctBy(tharn => tharn.BalancePrefix)
        from entry in tharn.Progression.Entries
        from price in entry.Balance.UpgradePrice
        where price.Currency != TharnCurrency.Soft && price.Currency != TharnCurrency.Hard
        select Fault("upgrade/currency", $"players see prices in soft and hard, not in {price.Currency}", Item(catalog, entry.Balance.Id));

    /// <summary>
    /// An ability without a progression counts as having 0 levels, so it is reported too. With a
    /// last level of 10, a line of 9 levels fails, while 10 or more pass.
    /// </summary>
    private static IEnumerable<ValidationError> AbilityLevels(TharnCatalog catalog) =>
        from tharn in catalog.Tharns.DistinctBy(tharn => tharn.BalancePrefix)
        from ability in tharn.Abilities
        where catalog.Raw.Progressions.FindProgression(ability.Type.Value).Map(line => line.Levels.Count)
            .GetOrElse(0) < tharn.Progression.LastLevel
        select Fault(
            "ability", $"it needs {tharn.Progression.LastLevel} levels, as {tharn.BalancePrefix} has them", Item(catalog, ability.Id));

    /// <summary>Bots get the ability that each creature has from the beginning, or there is no match.</summary>
    private static IEnumerable<ValidationError> FirstAbilitySlots(TharnCatalog catalog) =>
        from tharn in catalog.Tharns.DistinctBy(tharn => tharn.BalancePrefix)
        from slot in tharn.AbilitySlots
        where slot is { Number: 1, ComingSoon: true }
        select Fault("coming_soon", "it is for the ability that each creature has from the beginning", slot.Blueprint);

    /// <summary>
    /// The filter keeps a default only if the creature lacks that ability, so a slot without a
    /// default passes.
    /// </summary>
    private static IEnumerable<ValidationError> DefaultAbilities(TharnCatalog catalog) =>
        from tharn in catalog.Tharns.DistinctBy(tharn => tharn.BalancePrefix)
        from slot in tharn.AbilitySlots
        from unknown in slot.DefaultAbility.Filter(ability => tharn.Abilities.Find(ability).IsEmpty)
        select Fault("default_ability", $"{tharn.BalancePrefix} doesn't know \"{unknown}\"", slot.Blueprint);

    /// <summary>
    /// Compares each level with the next and stops one before the last, so that level + 1 exists:
    /// levels 1 to 5 give the pairs 1-2 to 4-5, and a single level gives none. Ranks 2 to 2 or 2 to
    /// 3 pass; 2 to 4 or 3 to 2 are reported at the higher level's item.
    /// </summary>
    private static IEnumerable<ValidationError> Grades(TharnCatalog catalog) =>
        from tharn in catalog.Tharns.DistinctBy(tharn => tharn.BalancePrefix)
        from level in Enumerable.Range(tharn.Progression.FirstLevel, tharn.Progression.LastLevel - tharn.Progression.FirstLevel)
        let step = tharn[level + 1].Grade - tharn[level].Grade
        where step is not (0 or 1)
        select Fault("grade", "creatures rise by one rank at a time", Item(catalog, tharn[level + 1].Id));

    /// <summary>Levels find their base in their own part only; elsewhere its values would vanish.</summary>
    private static IEnumerable<ValidationError> SplitProgressions(ICatalog catalog) =>
        from part in catalog.Parts
        from item in part.ItemBlueprints
        where CatalogProgressionsFactory.IsBaseBlueprint(item.Id, out _)
        let name = item.Id.Value[..^CatalogProgressionsFactory.BaseBlueprintSuffix.Length]
        where part.Progressions.FindProgression(name).IsEmpty && catalog.FindItemBlueprint(ItemBlueprintId.Unsafe($"{name}_1")).IsExists
        select Fault("id", "its levels stand in another part of the catalog", item);
}
