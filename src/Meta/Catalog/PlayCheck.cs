namespace Tharn.Meta;

/// <summary>Finds what a catalog loads without a complaint and what then fails in play, for some players and too late.</summary>
public static class PlayCheck
{
    private static readonly Func<TharnCatalog, IEnumerable<ValidationError>>[] Rules =
        [Beginnings, Currencies, Limits, OffersWithoutCurrency, LastLevels, AbilityLevels, SplitProgressions];

    public static IReadOnlyList<ValidationError> FindMistakes(TharnCatalog catalog) => [.. Rules.SelectMany(rule => rule(catalog))];

    /// <summary>What a new player, his first command and his first match look up.</summary>
    private static IEnumerable<ValidationError> Beginnings(TharnCatalog catalog)
    {
        foreach (var error in Settings.ValidatePlayerName(catalog.Raw.Settings).Errors) yield return error;
        var tharns = Settings.ValidateInitialTharns(catalog.Raw.Settings, catalog.Tharns);
        foreach (var error in tharns.Errors) yield return error;
        if (tharns.IsSuccess)
        {
            foreach (var (slot, tharn) in tharns.Value.Values.SelectMany(team => team.Index()).Distinct())
            {
                if (!catalog.FindSlotDescription(slot + 1).TryGetValue(out var description) || !description.AcceptableSizes.Contains(tharn.InitialBalance.Size))
                    yield return Mistake("initial/tharn", $"slot {slot + 1} doesn't take {tharn.Id}, a new player can't be made", Settings.ErrorLocation);
            }
        }

        if (catalog.SlotDescriptions.Count != 5) yield return Mistake("slot", $"a team has 5 slots, not {catalog.SlotDescriptions.Count}");
        if (catalog.Leagues.Groups.Groups.Count == 0) yield return Mistake("league", "there is no league");
        if (catalog.GearScoreGroups.IsEmpty) yield return Mistake("GearScoreGroup", "there is no group by gear score");
        if (catalog.Maps.Count == 0) yield return Mistake("map", "no map has a weight");
    }

    private static IEnumerable<ValidationError> Currencies(TharnCatalog catalog)
    {
        var known = catalog.Raw.Currencies.Select(description => description.Currency).ToHashSet();
        foreach (var currency in TharnCurrency.All.Where(currency => !known.Contains(currency)))
            yield return Mistake(currency.Name, "the catalog lacks this currency");
        foreach (var tharn in catalog.Tharns.Where(tharn => !known.Contains(tharn.ShardCurrency)))
            yield return Mistake("shard_currency", $"there is no currency \"{tharn.ShardCurrency}\"", Item(catalog, tharn.Id));
        foreach (var (path, value) in catalog.Raw.Settings.Where(one => one.Key.Value.StartsWith("currency/rate/", StringComparison.Ordinal)))
        {
            if (value.AsDouble() <= 0) yield return Mistake(path.Value, "a rate is above 0", Settings.ErrorLocation);
        }
    }

    /// <summary>A grant above a currency's limit is refused whole, so nobody would ever get it.</summary>
    private static IEnumerable<ValidationError> Limits(TharnCatalog catalog)
    {
        var limits = catalog.Raw.Currencies.Where(currency => currency.Limit.IsExists).ToDictionary(currency => currency.Currency, currency => currency.Limit.Value);
        return
            from grant in LootBoxGrants(catalog).Concat(ProductGrants(catalog)).Concat(RewardGrants(catalog))
            where limits.TryGetValue(grant.Currency, out var limit) && grant.Amount > limit
            select Mistake(
                grant.Currency.Name, $"a grant of {grant.Amount} is above the limit of {limits[grant.Currency]} and would be refused", grant.Place);
    }

    private static IEnumerable<Grant> LootBoxGrants(TharnCatalog catalog) =>
        from box in catalog.Raw.LootBoxes
        from thing in box.Groups.SelectMany(one => one.Entries).Select(entry => entry.Thing).OfType<LootBoxThingCurrency>()
        select new Grant(new CustomErrorLocation($"LootBox(id={box.Id})"), thing.Currency, thing.MaxAmount);

    private static IEnumerable<Grant> ProductGrants(TharnCatalog catalog) =>
        from product in catalog.Raw.ItemBlueprints.Where(ProductBlueprint.IsProduct)
        let currency = Currency.ValueOf(product.Attributes.GetString("currency", TharnCurrency.Hard.Name))
        select new Grant(product, currency, (long)product.Attributes.GetInt("amount", 0) + product.Attributes.GetInt("BonusAmount", 0));

    private static IEnumerable<Grant> RewardGrants(TharnCatalog catalog) =>
        from item in catalog.Raw.ItemBlueprints
        where IsText(item, "category", "currency") && item.Attributes.GetOptional("quantity").IsExists
        select new Grant(item, Currency.ValueOf(item.Attributes.GetString("thing", "?")), item.Attributes.GetInt("quantity", 0));

    private static IEnumerable<ValidationError> OffersWithoutCurrency(TharnCatalog catalog) =>
        from offer in catalog.Offers
        where offer.Price is TharnCurrencyPrice price && catalog.Raw.Currencies.All(description => description.Currency != price.Price.Currency)
        select Mistake("CurrencyName", "there is no such currency, so nobody can buy it", Item(catalog, ItemBlueprintId.ValueOf(offer.Id.Value)));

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
                if (level.UpgradePrice.TryGetValue(out var price) && price.Currency != TharnCurrency.Soft && price.Currency != TharnCurrency.Hard)
                    yield return Mistake("upgrade/currency", $"levels cost soft or hard, not {price.Currency}", Item(catalog, level.Id));
            }
        }
    }

    private static IEnumerable<ValidationError> AbilityLevels(TharnCatalog catalog) =>
        from tharn in catalog.Tharns.DistinctBy(tharn => tharn.BalancePrefix)
        from ability in tharn.Abilities
        where catalog.Raw.Progressions.FindProgression(ability.Type.Value).Map(line => line.Levels.Count).GetOrElse(0) < tharn.Progression.LastLevel
        select Mistake("ability", $"\"{ability.Type}\" has fewer levels than {tharn.BalancePrefix}, which has {tharn.Progression.LastLevel}", Item(catalog, ability.Id));

    /// <summary>Levels find their base in their own part only; elsewhere its values would vanish.</summary>
    private static IEnumerable<ValidationError> SplitProgressions(TharnCatalog catalog) =>
        from part in catalog.Raw.Parts
        from item in part.ItemBlueprints
        where CatalogProgressionsFactory.IsBaseBlueprint(item.Id, out _)
        let name = item.Id.Value[..^CatalogProgressionsFactory.BaseBlueprintSuffix.Length]
        where part.Progressions.FindProgression(name).IsEmpty && catalog.Raw.FindItemBlueprint(ItemBlueprintId.Unsafe($"{name}_1")).IsExists
        select Mistake("id", "its levels stand in another part of the catalog", item);

    private static bool IsText(ItemBlueprint item, BundlePath path, string text) =>
        item.Attributes.GetOptional(path).TryGetValue(out var value) && value.AsObject() is string held && held == text;

    private static ItemBlueprint Item(TharnCatalog catalog, ItemBlueprintId id) => catalog.Raw.GetItemBlueprint(id);

    private static ValidationError Mistake(string property, string message, IErrorLocation? location = null) => new(property, message, location);

    private sealed record Grant(IErrorLocation Place, Currency Currency, long Amount);
}
