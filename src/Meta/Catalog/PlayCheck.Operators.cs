namespace Tharn.Meta;

// What an operator changes from month to month, and what has gone wrong with it.

public static partial class PlayCheck
{
    private static readonly BundlePath SkuAttr = "SKU", LeaguesAttr = "AvailableForLeague", ResetAttr = "reward_limit/reset_limit_delay";

    /// <summary>Numbers of records that only one item may have.</summary>
    private static readonly BundlePath[] RecordAttrs = ["ability_db_id", "frame_db_id"];

    /// <summary>They are read, and nothing comes of it.</summary>
    private static readonly HashSet<BundlePath> RestingSettings = new(
    [
        MatchingConfig.LocalMatchesPath, TeamSizeConfig.MinTeamSizePath, NotifySettings.LevelUpNotifyPath,
        .. Enumerable.Range(2, 5).Select(TeamSizeConfig.TeamSizeLimitPrefix),
    ], BundlePathComparer.Instance);

    /// <summary>Things that players keep, by their tags.</summary>
    private static readonly Tag[] Possessions =
        [TharnTags.Tharn, TharnTags.Slot, "weapon", "weapon_detail", "armor", "armor_detail", "battlepass_season"];

    /// <summary>What players may own of a published catalog that the next one lacks: they keep it, and no longer see it.</summary>
    public static IEnumerable<ValidationError> FindLosses(ICatalog published, ICatalog next)
    {
        const string Message = "players may own it, and it is no longer here";
        foreach (var part in published.Parts)
        {
            var place = new CustomErrorLocation(part.Id.Value);
            foreach (var item in part.ItemBlueprints.Where(item => Possessions.Any(item.HasTag) && next.FindItemBlueprint(item.Id).IsEmpty))
                yield return Mistake(item.Id.Value, Message, place);
            foreach (var line in part.Progressions)
            {
                var left = next.Progressions.FindProgression(line.Name).Map(found => found.Levels.Count).GetOrElse(0);
                if (left < line.Levels.Count)
                    yield return Mistake(line.Name, $"players may have level {line.Levels.Count}, and it ends at {left}", place);
            }

            foreach (var currency in part.Currencies.Where(old => next.Currencies.All(found => found.Currency != old.Currency)))
                yield return Mistake(currency.Currency.Name, Message, place);
        }
    }

    /// <summary>The first one gets what was paid for any of them.</summary>
    private static IEnumerable<ValidationError> Skus(ICatalog catalog) =>
        from item in catalog.ItemBlueprints
        let sku = TextOf(item, SkuAttr)
        where !string.IsNullOrEmpty(sku)
        group item by sku.ToLowerInvariant() into sold
        from item in sold.Skip(1)
        select Mistake(SkuAttr.Value, $"{sold.First().Id} is sold as \"{sold.Key}\" too", item);

    /// <summary>A price in a currency that nobody has can't be paid, and a reward in it is lost.</summary>
    private static IEnumerable<ValidationError> CurrencyNames(ICatalog catalog)
    {
        var known = catalog.Currencies.Select(description => description.Currency).Append(TharnCurrency.ShardPlaceholder).ToHashSet();
        return
            from place in Places(catalog)
            from attribute in place.Attributes
            where attribute.Key.Value.Split('/')[^1].Contains("currency", StringComparison.OrdinalIgnoreCase)
                && attribute.Value.AsObject() is string { Length: > 0 } name && !known.Contains(Currency.ValueOf(name))
            select Mistake(attribute.Key.Value, $"there is no currency \"{attribute.Value}\"", place.Location);
    }

    private static IEnumerable<ValidationError> LeagueNames(ICatalog catalog) =>
        from item in catalog.ItemBlueprints
        from name in (TextOf(item, LeaguesAttr) ?? "").Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
        where catalog.FindItemBlueprints("league").All(league => !league.Id.Value.Equals(name, StringComparison.OrdinalIgnoreCase))
        select Mistake(LeaguesAttr.Value, $"there is no league \"{name}\"", item);

    /// <summary>Anything but a link would keep the players of that build out, without a word.</summary>
    private static IEnumerable<ValidationError> UpdateLinks(ICatalog catalog) =>
        from setting in catalog.Settings
        where setting.Key.Value.StartsWith("obsolete_version_android/", StringComparison.OrdinalIgnoreCase)
            && !(Uri.TryCreate(setting.Value.AsObject() as string, UriKind.Absolute, out var link) && link.Scheme is "http" or "https")
        select Mistake(setting.Key.Value, "it wants the address of the newer version, such as \"https://...\"", Settings.ErrorLocation);

    private static IEnumerable<ValidationError> DailyLimits(ICatalog catalog) =>
        from setting in catalog.Settings
        where setting.Key.Value.StartsWith("reward_limit/", StringComparison.OrdinalIgnoreCase) && setting.Value.AsObject() is int and > 0
            && !(catalog.Settings.GetOptional(ResetAttr).TryGetValue(out var delay) && delay.AsTimeSpanWithConversion() > TimeSpan.Zero)
        select Mistake(setting.Key.Value, $"a limit needs {ResetAttr}, the time after which it begins anew", Settings.ErrorLocation);

    private static IEnumerable<ValidationError> Resting(ICatalog catalog) =>
        from place in Places(catalog)
        from attribute in place.Attributes
        where RestingSettings.Contains(attribute.Key)
        select Mistake(attribute.Key.Value, "nothing comes of this setting: leave it out", place.Location);

    /// <summary>The lobby shows each creature that is for sale once, and no team where there are two of one.</summary>
    private static IEnumerable<ValidationError> SalesOfOneCreature(ICatalog catalog) =>
        from item in catalog.ItemBlueprints
        where TharnBlueprint.IsTharnBlueprint(item) && item.Attributes.GetOptional("showcase_order").IsExists
            && !item.Attributes.Any(one => one.Key.Value.StartsWith("hide_in_shop", StringComparison.OrdinalIgnoreCase))
        group item by TextOf(item, "balance") into sold
        from item in sold.Skip(1)
        select Mistake("showcase_order", $"{sold.First().Id} sells the same creature", item);

    private static IEnumerable<ValidationError> AbilitySlots(ICatalog catalog)
    {
        var owners = catalog.FindItemBlueprints(AbilitySlot.ItemType).Select(slot => TextOf(slot, "tharn"))
            .ToHashSet(StringComparer.OrdinalIgnoreCase);
        return
            from item in catalog.ItemBlueprints
            where TharnBlueprint.IsTharnBlueprint(item)
            let owner = TextOf(item, "balance") + CatalogProgressionsFactory.BaseBlueprintSuffix
            where !owners.Contains(owner)
            select Mistake("balance", $"no {AbilitySlot.ItemType} is for {owner}, so it can use no ability", item);
    }

    /// <summary>Whoever copies an entry and keeps its number gets the record of the other one: its looks, and all that it does.</summary>
    private static IEnumerable<ValidationError> SharedRecords(ICatalog catalog) =>
        from path in RecordAttrs
        from item in catalog.ItemBlueprints
        let record = item.Attributes.GetOptional(path)
        where record.IsExists
        group item by (Path: path, Record: record.Value.AsObject()) into sharing
        from item in sharing.Skip(1)
        select Mistake(sharing.Key.Path.Value, $"{sharing.First().Id} has {sharing.Key.Record} too", item);

    /// <summary>Where attributes stand.</summary>
    private static IEnumerable<(IErrorLocation Location, IReadonlyBundle Attributes)> Places(ICatalog catalog) =>
    [
        (Settings.ErrorLocation, catalog.Settings),
        .. catalog.ItemBlueprints.Select(item => ((IErrorLocation)item, item.Attributes)),
        .. from box in catalog.LootBoxes
           from money in box.Groups.SelectMany(one => one.Entries).Select(entry => entry.Thing).OfType<LootBoxThingCurrency>()
           select ((IErrorLocation)new CustomErrorLocation($"LootBox(id={box.Id})"), money.Attributes),
    ];
}
