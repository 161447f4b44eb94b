namespace Tharn.Meta;

/// <summary>Finds what a catalog loads without a complaint and what then fails in play, for some players and too late.</summary>
public static partial class PlayCheck
{
    private static readonly Func<ICatalog, IEnumerable<ValidationError>>[] Rules =
    [
        Currencies, CurrencyNames, LeagueNames, EmptyShops, Limits, EmptyContents, UnknownLootBoxes, SplitProgressions, Skus, QuestRarities,
        UpdateLinks, DailyLimits, Resting, RewardsOutsideLeagues, Debts, DollarPrices, SalesOfOneCreature, AbilitySlots, SharedRecords,
        Fights,
    ];

    private static readonly Func<TharnCatalog, IEnumerable<ValidationError>>[] ParsedRules =
        [Beginnings, ShardCurrencies, LastLevels, AbilityLevels, DefaultAbilities, Grades, PremiumKeys, SuperSteps, Bots];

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
                if (!Takes(catalog, slot + 1, tharn))
                {
                    yield return Mistake(
                        "initial/tharn", $"slot {slot + 1} doesn't take {tharn.Id}: no new player", Settings.ErrorLocation);
                }
            }
        }

        foreach (var slot in catalog.SlotDescriptions.Where(slot => slot.Id != DropTeamSlotDescription.IdOf(slot.Number)))
            yield return Mistake("number", $"it is not that of {slot.Id}", Item(catalog, slot.Id));

        if (catalog.SlotDescriptions.Count != 5) yield return Mistake("slot", $"a team has 5 slots, not {catalog.SlotDescriptions.Count}");
        if (catalog.Leagues.Groups.Groups.Count == 0) yield return Mistake("league", "there is no league");
        if (catalog.GearScoreGroups.IsEmpty) yield return Mistake("GearScoreGroup", "there is no group by gear score");
        if (catalog.Raw.FindLootBox(RegularGift.LootBoxId).IsEmpty)
            yield return Mistake(RegularGift.LootBoxId.Value, "there is no loot box of this name for the daily gift");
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

    /// <summary>A preset is read when the first match needs a bot.</summary>
    private static IEnumerable<ValidationError> Bots(TharnCatalog catalog)
    {
        var bots = BotGeneratorConfig.Create(catalog);
        return bots.IsFail ? bots.Errors :
            from bot in bots.Value.AllBotDefinitions
            from slot in bot.Preset.DropTeam
            from tharn in slot.Tharn
            where !Takes(catalog, slot.Number, tharn.Tharn)
            select Mistake("preset", $"slot {slot.Number} doesn't take {tharn.Tharn.BalancePrefix}: no match", Item(catalog, bot.Id));
    }

    private static bool Takes(TharnCatalog catalog, int slot, TharnBlueprint tharn) =>
        catalog.FindSlotDescription(slot).Map(description => description.AcceptableSizes).GetOrElse([])
            .Contains(tharn.InitialBalance.Size);

    /// <summary>A blank one is none.</summary>
    private static string? TextOf(ItemBlueprint item, BundlePath path) =>
        item.Attributes.GetOptional(path).Map(value => value.AsObject()).GetOrElse(null) is string text && !string.IsNullOrWhiteSpace(text)
            ? text
            : null;

    /// <summary>Values of a wrong type are told elsewhere.</summary>
    private static long NumberOf(ItemBlueprint item, BundlePath path) =>
        item.Attributes.GetOptional(path).TryGetValue(out var value) && value.UnderlyingType == typeof(long) ? value.AsLong() : 0;

    private static ItemBlueprint Item(TharnCatalog catalog, ItemBlueprintId id) => catalog.Raw.GetItemBlueprint(id);

    private static ValidationError Mistake(string property, string message, IErrorLocation? location = null) =>
        new(property, message, location);
}
