namespace Tharn.Meta;

// Levels and abilities of creatures.

public static partial class PlayCheck
{
    private static IEnumerable<ValidationError> ShardCurrencies(TharnCatalog catalog) =>
        from tharn in catalog.Tharns
        where catalog.Raw.Currencies.All(description => description.Currency != tharn.ShardCurrency)
        select Mistake("shard_currency", $"there is no currency \"{tharn.ShardCurrency}\"", Item(catalog, tharn.Id));

    /// <summary>Whoever pays for a level that isn't there loses his money; prices in other currencies can't be paid.</summary>
    private static IEnumerable<ValidationError> LastLevels(TharnCatalog catalog)
    {
        foreach (var tharn in catalog.Tharns.DistinctBy(tharn => tharn.BalancePrefix))
        {
            var last = tharn.Progression[tharn.Progression.LastLevel];
            if (last.UpgradePrice.IsExists || last.UpgradePriceFixed.IsExists || last.UpgradeShardsPriceFixed.IsExists)
                yield return Mistake("upgrade/price", "the last level leads nowhere and has no price", Item(catalog, last.Id));
            foreach (var level in Enumerable.Range(tharn.Progression.FirstLevel, tharn.Progression.LastLevel).Select(level => tharn[level]))
            {
                if (level.UpgradePrice.TryGetValue(out var price) && price.Currency != TharnCurrency.Soft
                    && price.Currency != TharnCurrency.Hard)
                {
                    yield return Mistake("upgrade/currency", $"levels cost soft or hard, not {price.Currency}", Item(catalog, level.Id));
                }
            }
        }
    }

    private static IEnumerable<ValidationError> AbilityLevels(TharnCatalog catalog) =>
        from tharn in catalog.Tharns.DistinctBy(tharn => tharn.BalancePrefix)
        from ability in tharn.Abilities
        where catalog.Raw.Progressions.FindProgression(ability.Type.Value).Map(line => line.Levels.Count)
            .GetOrElse(0) < tharn.Progression.LastLevel
        select Mistake(
            "ability", $"it needs {tharn.Progression.LastLevel} levels, as {tharn.BalancePrefix} has them", Item(catalog, ability.Id));

    /// <summary>A creature begins with an ability that it knows, in its first slot.</summary>
    private static IEnumerable<ValidationError> DefaultAbilities(TharnCatalog catalog)
    {
        foreach (var tharn in catalog.Tharns.DistinctBy(tharn => tharn.BalancePrefix))
        {
            foreach (var slot in tharn.InitialBalance.AbilitySlots)
            {
                if (slot.DefaultAbility.Filter(ability => tharn.Abilities.Find(ability).IsEmpty).TryGetValue(out var unknown))
                    yield return Mistake("default_ability", $"{tharn.BalancePrefix} doesn't know \"{unknown}\"", slot.Blueprint);
                if (slot is { Number: 1, ComingSoon: true })
                    yield return Mistake("coming_soon", "it is for the ability that each creature has from the beginning", slot.Blueprint);
            }
        }
    }

    private static IEnumerable<ValidationError> Grades(TharnCatalog catalog) =>
        from tharn in catalog.Tharns.DistinctBy(tharn => tharn.BalancePrefix)
        from level in Enumerable.Range(tharn.Progression.FirstLevel, tharn.Progression.LastLevel - tharn.Progression.FirstLevel)
        let step = tharn[level + 1].Grade - tharn[level].Grade
        where step is not (0 or 1)
        select Mistake("grade", "creatures rise by one rank at a time", Item(catalog, tharn[level + 1].Id));

    /// <summary>Levels find their base in their own part only; elsewhere its values would vanish.</summary>
    private static IEnumerable<ValidationError> SplitProgressions(ICatalog catalog) =>
        from part in catalog.Parts
        from item in part.ItemBlueprints
        where CatalogProgressionsFactory.IsBaseBlueprint(item.Id, out _)
        let name = item.Id.Value[..^CatalogProgressionsFactory.BaseBlueprintSuffix.Length]
        where part.Progressions.FindProgression(name).IsEmpty && catalog.FindItemBlueprint(ItemBlueprintId.Unsafe($"{name}_1")).IsExists
        select Mistake("id", "its levels stand in another part of the catalog", item);
}
