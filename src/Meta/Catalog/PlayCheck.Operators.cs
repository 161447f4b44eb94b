/*
 * Checks a catalog for slips in the entries that an operator edits often: store names, currencies,
 * leagues, quests, limits and copied records. Each rule takes the catalog and returns its faults
 * as a query, and the tables of PlayCheck decide what a fault means: CurrencyNames and Skus count
 * as mistakes, the others as warnings. DoneQuests alone needs the parsed catalog; the rest read
 * raw items and settings. The rules share no changing state, so their order only sets the order of
 * the report. Most read text through TextOf, for which a blank value is a missing one.
 */
using System.Text.RegularExpressions;

namespace Tharn.Meta;

// What an operator changes from month to month, and what has gone wrong with it.

public static partial class PlayCheck
{
    /// <summary>
    /// ResetAttr lies under the same "reward_limit/" prefix that DailyLimits scans, so that rule
    /// meets the delay among the limits too.
    /// </summary>
    private static readonly BundlePath SkuAttr = "SKU", LeaguesAttr = "AvailableForLeague", ResetAttr = "reward_limit/reset_limit_delay";
    private static readonly BundlePath RarityAttr = "ui/rarity", ShelfAttr = "LootBoxTag", StrandsAttr = "shard_currency";
    private static readonly BundlePath CounterAttr = "Counter";

    /// <summary>Numbers of records that only one item may have.</summary>
    private static readonly BundlePath[] RecordAttrs = ["ability_db_id", "frame_db_id"];

    /// <summary>They are read, and nothing comes of it.</summary>
    private static readonly HashSet<BundlePath> RestingSettings = new(
    [
        MatchingConfig.LocalMatchesPath, TeamSizeConfig.MinTeamSizePath, NotifySettings.LevelUpNotifyPath,
        .. Enumerable.Range(2, 5).Select(TeamSizeConfig.TeamSizeLimitPrefix),
    ], BundlePathComparer.Instance);

    /// <summary>Whoever pays for one of them gets the first. A pass is always that of the season that runs.</summary>
    private static IEnumerable<ValidationError> Skus(ICatalog catalog) =>
        from item in catalog.ItemBlueprints
        where TextOf(item, SkuAttr) is not null
        group item by TextOf(item, SkuAttr)!.ToLowerInvariant() into sold
        from item in sold.Skip(1)
        where !(item.HasTag(BattlepassConfig.SeasonTag) && sold.First().HasTag(BattlepassConfig.SeasonTag))
        select Fault(SkuAttr.Value, $"{sold.First().Id} is sold as \"{sold.Key}\" too", item);

    /// <summary>
    /// The counterpart of Skus, which passes over items without a name. An offer counts only with a
    /// dollar price, since an offer paid for in another way needs no store name. A blank SKU is
    /// reported like a missing one, because TextOf gives null for both.
    /// </summary>
    private static IEnumerable<ValidationError> Unsold(ICatalog catalog) =>
        from item in catalog.ItemBlueprints
        where ProductBlueprint.IsProduct(item) || item.HasTag(PremiumBlueprint.Tag) || item.HasTag(BattlepassConfig.SeasonTag)
            || (OfferBlueprint.IsOfferBlueprint(item) && TextOf(item, DollarPriceAttr) is not null)
        where TextOf(item, SkuAttr) is null
        select Fault(SkuAttr.Value, "the store needs a name to sell it by", item);

    /// <summary>Their cards have a colour for each.</summary>
    private static IEnumerable<ValidationError> QuestRarities(ICatalog catalog) =>
        from quest in catalog.FindItemBlueprints("quest")
        where TextOf(quest, RarityAttr) is { } rarity && !Enum.TryParse<Rarity>(rarity, ignoreCase: true, out _)
        select Fault(RarityAttr.Value, $"there is no rarity \"{TextOf(quest, RarityAttr)}\"", quest);

    /// <summary>Scripts ask for them by the exact letters, and hear of any other name that there were none.</summary>
    private static IEnumerable<ValidationError> QuestMedals(ICatalog catalog) =>
        from quest in catalog.FindItemBlueprints("quest")
        from call in MedalCalls().Matches(TextOf(quest, CounterAttr) ?? "")
        let name = call.Groups["name"].Value
        where !AchievementType.TryParse(name, out var medal) || $"{medal}" != name
        select Fault(CounterAttr.Value, $"there is no medal \"{name}\"", quest);

    /// <summary>
    /// Takes the text after the opening quote up to the next quote of either kind; the bracket is
    /// optional and no closing quote is demanded. MedalCounter("Ace") &gt; 3 gives Ace. A call with
    /// a variable in place of a quoted name doesn't match, so QuestMedals says nothing of it. The
    /// word itself must match by case.
    /// </summary>
    [GeneratedRegex(@"MedalCounter\s*\(?\s*['""](?<name>[^'""]*)")]
    private static partial Regex MedalCalls();

    /// <summary>
    /// A target of 0 or less is reported, 1 is the least that passes. The target comes from the
    /// parsed quest, while Item fetches the raw blueprint of the same id, so that the fault points
    /// at the entry to edit.
    /// </summary>
    private static IEnumerable<ValidationError> DoneQuests(TharnCatalog catalog) =>
        from quest in catalog.QuestConfig.Quests
        where quest.TargetCounterValue < 1
        select Fault("TargetCounterValue", "players have done it as soon as they get it", Item(catalog, quest.Id));

    /// <summary>A price in a currency that nobody has can't be paid, and a reward in it is lost.</summary>
    private static IEnumerable<ValidationError> CurrencyNames(ICatalog catalog)
    {
        // Built once for the whole scan: the catalog's own currencies, the built-in ones and the
        // placeholder for shards. A currency of any other source has to be added here, or each use
        // of it becomes a mistake and blocks the catalog.
        var known = catalog.Currencies.Select(description => description.Currency).Concat(TharnCurrency.All)
            .Append(TharnCurrency.ShardPlaceholder).ToHashSet();
        // Only the last segment of a path is looked at, in any case: "price/currency" is checked,
        // "currency/amount" is not. StrandsAttr is exempt though its name would match. Values that
        // aren't text are passed over. A blank name is caught before Currency.ValueOf is asked, so
        // that call gets only names with content.
        return
            from place in Places(catalog)
            from attribute in place.Attributes
            where attribute.Key != StrandsAttr
                && attribute.Key.Value.Split('/')[^1].Contains("currency", StringComparison.OrdinalIgnoreCase)
                && attribute.Value.AsObject() is string name && (string.IsNullOrWhiteSpace(name) || !known.Contains(Currency.ValueOf(name)))
            select Fault(attribute.Key.Value, $"there is no currency \"{attribute.Value}\"", place.Location);
    }

    /// <summary>
    /// Names are compared with the ids of the items tagged "league", ignoring case, and each
    /// unknown name in a list gives its own fault. In a catalog without leagues, All holds for the
    /// empty list, so every name is reported. Items that name no league yield nothing.
    /// </summary>
    private static IEnumerable<ValidationError> LeagueNames(ICatalog catalog) =>
        from item in catalog.ItemBlueprints
        from name in LeaguesOf(item)
        where catalog.FindItemBlueprints("league").All(league => !league.Id.Value.Equals(name, StringComparison.OrdinalIgnoreCase))
        select Fault(LeaguesAttr.Value, $"there is no league \"{name}\"", item);

    /// <summary>
    /// Gathers the leagues named by all items that carry the shop's tag, then reports each league
    /// that is missing from them. With leagues gold and silver and boxes that name only gold, the
    /// shop gets one fault, for silver. One box for a league is enough. A box that names no league
    /// adds nothing to the set, and a shop without a LootBoxTag is skipped.
    /// </summary>
    private static IEnumerable<ValidationError> EmptyShops(ICatalog catalog) =>
        from shop in catalog.FindItemBlueprints(RandomShopSchedule.Tag)
        where TextOf(shop, ShelfAttr) is not null
        let served = catalog.FindItemBlueprints(TextOf(shop, ShelfAttr)!).SelectMany(LeaguesOf).ToHashSet(StringComparer.OrdinalIgnoreCase)
        from league in catalog.FindItemBlueprints("league")
        where !served.Contains(league.Id.Value)
        select Fault(ShelfAttr.Value, $"players of {league.Id} would find nothing: give one of its loot boxes to that league", shop);

    /// <summary>
    /// "gold, ,silver," gives gold and silver: entries are trimmed first and empty ones dropped. A
    /// missing or blank attribute gives an empty array, so callers need no check for null.
    /// </summary>
    private static string[] LeaguesOf(ItemBlueprint item) =>
        (TextOf(item, LeaguesAttr) ?? "").Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Players of that build can't play, and the button for the newer one needs a place to lead to.</summary>
    private static IEnumerable<ValidationError> UpdateLinks(ICatalog catalog) =>
        from setting in catalog.Settings
        where setting.Key.Value.StartsWith("obsolete_version_android/", StringComparison.OrdinalIgnoreCase)
            && !Uri.TryCreate(setting.Value.AsObject() as string, UriKind.Absolute, out _)
        select Fault(setting.Key.Value, "it wants the address of the newer version, such as \"https://...\"", Settings.ErrorLocation);

    /// <summary>
    /// Only whole numbers above zero count as limits, so a limit of 0 asks for no delay. A missing
    /// delay and one of zero or less are treated alike. The fault is given once for each limit, not
    /// once for the catalog.
    /// </summary>
    private static IEnumerable<ValidationError> DailyLimits(ICatalog catalog) =>
        from setting in catalog.Settings
        where setting.Key.Value.StartsWith("reward_limit/", StringComparison.OrdinalIgnoreCase) && setting.Value.AsObject() is int and > 0
            && !(catalog.Settings.GetOptional(ResetAttr).TryGetValue(out var delay) && delay.AsTimeSpanWithConversion() > TimeSpan.Zero)
        select Fault(setting.Key.Value, $"a limit needs {ResetAttr}, the time after which it begins anew", Settings.ErrorLocation);

    /// <summary>Each league says itself what its matches pay.</summary>
    private static IEnumerable<ValidationError> RewardsOutsideLeagues(ICatalog catalog)
    {
        // Without leagues these settings are what matches pay by, so there is nothing to report.
        if (catalog.FindItemBlueprints("league").Count == 0) return [];
        // Rather than keep a list of reward settings here, the rule lets the real reader run over
        // wrapped settings and reports the paths found in Heard. A setting that the reader learns
        // to read later is then covered without a change here.
        var settings = new HeardSettings(catalog.Settings);
        // Called only for what it reads; the config it returns is dropped. It has to run before
        // Heard is turned into faults.
        DefaultGameRewardsConfig.CreateFrom(new Catalog(catalog.Version, catalog.With(settings), catalog.Parts));
        return settings.Heard.Select(path =>
            Fault(path.Value, "only matches without a league would pay by it: leave it out", Settings.ErrorLocation));
    }

    /// <summary>
    /// Looks at items and at the currencies in loot boxes as well as at the settings, since Places
    /// lists all three. The numbered team size limits in RestingSettings run from 2 to 6, as Range
    /// takes a start and a count.
    /// </summary>
    private static IEnumerable<ValidationError> Resting(ICatalog catalog) =>
        from place in Places(catalog)
        from attribute in place.Attributes
        where RestingSettings.Contains(attribute.Key)
        select Fault(attribute.Key.Value, "nothing comes of this setting: leave it out", place.Location);

    /// <summary>The lobby shows each creature that is for sale once.</summary>
    private static IEnumerable<ValidationError> SalesOfOneCreature(ICatalog catalog) =>
        from item in catalog.ItemBlueprints
        where TharnBlueprint.IsTharnBlueprint(item) && item.Attributes.GetOptional("showcase_order").IsExists
            && !item.Attributes.Any(one => one.Key.Value.StartsWith("hide_in_shop", StringComparison.OrdinalIgnoreCase))
        group item by TextOf(item, "balance") into sold
        from item in sold.Skip(1)
        select Fault("showcase_order", $"{sold.First().Id} sells the same creature", item);

    private static IEnumerable<ValidationError> AbilitySlots(ICatalog catalog)
    {
        // A slot without a "tharn" puts a null in the set. That does no harm, because the owner
        // looked up below is a joined string and so never null.
        var owners = catalog.FindItemBlueprints(AbilitySlot.ItemType).Select(slot => TextOf(slot, "tharn"))
            .ToHashSet(StringComparer.OrdinalIgnoreCase);
        // Slots name their owner by the creature's balance with BaseBlueprintSuffix after it, so
        // the bare balance would find none. One slot is enough for a creature. Creatures that
        // share a balance share the owner, and each of them is reported if it has no slot.
        return
            from item in catalog.ItemBlueprints
            where TharnBlueprint.IsTharnBlueprint(item)
            let owner = TextOf(item, "balance") + CatalogProgressionsFactory.BaseBlueprintSuffix
            where !owners.Contains(owner)
            select Fault("balance", $"no {AbilitySlot.ItemType} is for {owner}, so it can use no ability", item);
    }

    /// <summary>Whoever copies an entry and keeps its number gets the record of the other one: its looks, and all that it does.</summary>
    private static IEnumerable<ValidationError> SharedRecords(ICatalog catalog) =>
        from path in RecordAttrs
        from item in catalog.ItemBlueprints
        let record = item.Attributes.GetOptional(path)
        where record.IsExists
        group item by (Path: path, Record: record.Value.AsObject()) into sharing
        from item in sharing.Skip(1)
        select Fault(sharing.Key.Path.Value, $"{sharing.First().Id} has {sharing.Key.Record} too", item);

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
