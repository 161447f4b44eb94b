namespace Tharn.Meta;

/// <summary>Finds what a catalog loads without a complaint and what then fails in play, for some players and too late.</summary>
public static partial class PlayCheck
{
    private static readonly Func<ICatalog, IEnumerable<ValidationError>>[] Rules =
    [
        Currencies, CurrencyNames, LeagueNames, Limits, EmptyContents, UnknownLootBoxes, SplitProgressions, Skus, UpdateLinks,
        DailyLimits, Resting, RewardsOutsideLeagues, Debts, SalesOfOneCreature, AbilitySlots, SharedRecords,
    ];

    private static readonly Func<TharnCatalog, IEnumerable<ValidationError>>[] ParsedRules =
        [Beginnings, ShardCurrencies, LastLevels, AbilityLevels, DefaultAbilities, PremiumKeys, SuperSteps, Bots];

    /// <summary>What a match gives is never taken.</summary>
    private static readonly BundlePath[] Gains =
    [
        "player_exp_win", "player_exp_draw", "player_exp_lose", "tharn_exp_for_battle", "tharn_exp_for_spawn", PremiumConfig.AddExpPath,
        PremiumConfig.PostcombatSoftPath, PremiumConfig.GachaKeyBonusPath, "max_achievements",
    ];

    private static readonly BundlePath[] ContentAttrs = ["Content", "regular_reward", "premium_reward"];

    /// <summary>What can be seen without parsing.</summary>
    public static IReadOnlyList<ValidationError> FindMistakes(ICatalog catalog) => [.. Rules.SelectMany(rule => rule(catalog))];

    public static IReadOnlyList<ValidationError> FindMistakes(TharnCatalog catalog) => [.. ParsedRules.SelectMany(rule => rule(catalog))];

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
                var sizes = catalog.FindSlotDescription(slot + 1).Map(description => description.AcceptableSizes).GetOrElse([]);
                if (!sizes.Contains(tharn.InitialBalance.Size))
                {
                    yield return Mistake(
                        "initial/tharn", $"slot {slot + 1} doesn't take {tharn.Id}: no new player", Settings.ErrorLocation);
                }
            }
        }

        if (catalog.SlotDescriptions.Count != 5) yield return Mistake("slot", $"a team has 5 slots, not {catalog.SlotDescriptions.Count}");
        if (catalog.Leagues.Groups.Groups.Count == 0) yield return Mistake("league", "there is no league");
        if (catalog.GearScoreGroups.IsEmpty) yield return Mistake("GearScoreGroup", "there is no group by gear score");
        if (catalog.Maps.Count == 0) yield return Mistake("map", "no map has a weight");
    }

    private static IEnumerable<ValidationError> Currencies(ICatalog catalog)
    {
        var known = catalog.Currencies.Select(description => description.Currency).ToHashSet();
        foreach (var currency in TharnCurrency.All.Where(currency => !known.Contains(currency)))
            yield return Mistake(currency.Name, "the catalog lacks this currency");
        foreach (var (path, value) in catalog.Settings.Where(one => one.Key.Value.StartsWith("currency/rate/", StringComparison.Ordinal)))
        {
            if (value.AsObject() is not (int or long or double) || value.AsDouble() <= 0)
                yield return Mistake(path.Value, "a rate is a number above 0", Settings.ErrorLocation);
        }
    }

    private static IEnumerable<ValidationError> Debts(ICatalog catalog) =>
        from path in Gains
        from value in catalog.Settings.GetOptional(path)
        where value.AsObject() is int or long or double && value.AsDouble() < 0
        select Mistake(path.Value, "nobody can get less than nothing", Settings.ErrorLocation);

    private static IEnumerable<ValidationError> ShardCurrencies(TharnCatalog catalog) =>
        from tharn in catalog.Tharns
        where catalog.Raw.Currencies.All(description => description.Currency != tharn.ShardCurrency)
        select Mistake("shard_currency", $"there is no currency \"{tharn.ShardCurrency}\"", Item(catalog, tharn.Id));

    /// <summary>A grant above a currency's limit is refused whole, so nobody would ever get it.</summary>
    private static IEnumerable<ValidationError> Limits(ICatalog catalog)
    {
        var limits = catalog.Currencies.Where(currency => currency.Limit.IsExists)
            .ToDictionary(currency => currency.Currency, currency => currency.Limit.Value);
        return
            from grant in LootBoxGrants(catalog).Concat(ProductGrants(catalog)).Concat(RewardGrants(catalog))
            where limits.TryGetValue(grant.Currency, out var limit) && grant.Amount > limit
            select Mistake(
                grant.Currency.Name, $"a grant of {grant.Amount} is above the limit of {limits[grant.Currency]} and would be refused",
                grant.Place);
    }

    private static IEnumerable<Grant> LootBoxGrants(ICatalog catalog) =>
        from box in catalog.LootBoxes
        from thing in box.Groups.SelectMany(one => one.Entries).Select(entry => entry.Thing).OfType<LootBoxThingCurrency>()
        select new Grant(new CustomErrorLocation($"LootBox(id={box.Id})"), thing.Currency, thing.MaxAmount);

    private static IEnumerable<Grant> ProductGrants(ICatalog catalog) =>
        from product in catalog.ItemBlueprints.Where(ProductBlueprint.IsProduct)
        let currency = Currency.ValueOf(TextOf(product, "currency") ?? TharnCurrency.Hard.Name)
        select new Grant(product, currency, NumberOf(product, "amount") + NumberOf(product, "BonusAmount"));

    private static IEnumerable<Grant> RewardGrants(ICatalog catalog) =>
        from item in catalog.ItemBlueprints
        where TextOf(item, "category") == "currency" && TextOf(item, "thing") is { Length: > 0 }
        select new Grant(item, Currency.ValueOf(TextOf(item, "thing")!), NumberOf(item, "quantity"));

    /// <summary>What names a content that no item belongs to gives nothing.</summary>
    private static IEnumerable<ValidationError> EmptyContents(ICatalog catalog) =>
        from item in catalog.ItemBlueprints
        from path in ContentAttrs
        from content in item.Attributes.GetOptional(path)
        where content.AsObject() is string tag && catalog.FindItemBlueprints(tag).Count == 0
        select Mistake(path.Value, $"there is no item with the tag \"{content}\", so it would give nothing", item);

    /// <summary>Some readers take any id and look for the box when it is to be opened.</summary>
    private static IEnumerable<ValidationError> UnknownLootBoxes(ICatalog catalog) =>
        from item in catalog.ItemBlueprints
        from attribute in item.Attributes
        where attribute.Key.Value.Split('/').Any(part => part is "lootboxid" or "lootbox_id")
            && attribute.Value.AsObject() is string id && catalog.FindLootBox(LootBoxId.ValueOf(id)).IsEmpty
        select Mistake(attribute.Key.Value, $"there is no loot box \"{attribute.Value}\"", item);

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

    /// <summary>A creature can't begin with an ability that it never learns.</summary>
    private static IEnumerable<ValidationError> DefaultAbilities(TharnCatalog catalog) =>
        from tharn in catalog.Tharns.DistinctBy(tharn => tharn.BalancePrefix)
        from slot in tharn.InitialBalance.AbilitySlots
        from ability in slot.DefaultAbility
        where tharn.Abilities.Find(ability).IsEmpty
        select Mistake("default_ability", $"{tharn.BalancePrefix} doesn't know \"{ability}\"", slot.Blueprint);

    /// <summary>The store tells how many keys premium adds to a chest, and the chest's own box says how many there are.</summary>
    private static IEnumerable<ValidationError> PremiumKeys(TharnCatalog catalog)
    {
        var promised = catalog.PremiumConfig.GachaKeyBonusSize;
        return
            from id in catalog.BattleChest.SelectMany(chests => chests.Progression.Values).SelectMany(row => row)
                .SelectMany(chest => chest.PremiumLootBoxId).Distinct()
            let content = BattleChestContent.CreateFrom(catalog, id)
            where catalog.PremiumConfig.BattleChestBonusEnabled && promised > 0 && content.IsSuccess
            let held = content.Value.Currency.GetValueOrDefault(TharnCurrency.GachaKey)
            where promised < held.MinQuantity || promised > held.MaxQuantity
            select Mistake(
                PremiumConfig.GachaKeyBonusPath.Value, $"players are promised {promised} keys, and {id} holds {held.MaxQuantity}",
                Settings.ErrorLocation);
    }

    /// <summary>After any number of spins another top prize is ahead.</summary>
    private static IEnumerable<ValidationError> SuperSteps(TharnCatalog catalog) =>
        from line in catalog.GachaConfig.Lines
        from end in line.Super.SelectMany(step => step.MaxSpinCount).Distinct()
        where !line.Super.Any(step => step.IsActiveAfter(end))
        select Mistake("maxSpinCount", $"after {end} spins the line \"{line.Kind}\" has no super step any more", line.Super
            .Where(step => step.MaxSpinCount.Match(end)).Select(step => Item(catalog, step.Id.Id)).First());

    /// <summary>A preset is read when the first match needs a bot.</summary>
    private static IEnumerable<ValidationError> Bots(TharnCatalog catalog) => BotGeneratorConfig.Create(catalog).Errors;

    /// <summary>Levels find their base in their own part only; elsewhere its values would vanish.</summary>
    private static IEnumerable<ValidationError> SplitProgressions(ICatalog catalog) =>
        from part in catalog.Parts
        from item in part.ItemBlueprints
        where CatalogProgressionsFactory.IsBaseBlueprint(item.Id, out _)
        let name = item.Id.Value[..^CatalogProgressionsFactory.BaseBlueprintSuffix.Length]
        where part.Progressions.FindProgression(name).IsEmpty && catalog.FindItemBlueprint(ItemBlueprintId.Unsafe($"{name}_1")).IsExists
        select Mistake("id", "its levels stand in another part of the catalog", item);

    private static string? TextOf(ItemBlueprint item, BundlePath path) =>
        item.Attributes.GetOptional(path).Map(value => value.AsObject()).GetOrElse(null) as string;

    /// <summary>Values of a wrong type are told elsewhere.</summary>
    private static long NumberOf(ItemBlueprint item, BundlePath path) =>
        item.Attributes.GetOptional(path).TryGetValue(out var value) && value.UnderlyingType == typeof(long) ? value.AsLong() : 0;

    private static ItemBlueprint Item(TharnCatalog catalog, ItemBlueprintId id) => catalog.Raw.GetItemBlueprint(id);

    private static ValidationError Mistake(string property, string message, IErrorLocation? location = null) =>
        new(property, message, location);

    private sealed record Grant(IErrorLocation Place, Currency Currency, long Amount);
}
