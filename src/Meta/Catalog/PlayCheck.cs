namespace Tharn.Meta;

/// <summary>
/// Finds what a catalog loads without a complaint and what then shows in play, for some players and too late. A mistake stops somebody's
/// play or takes something from him, so nobody gets that catalog. All else is a warning: players live with it, and its author may mean it.
/// </summary>
public static partial class PlayCheck
{
    private static readonly Func<ICatalog, IEnumerable<ValidationError>>[] Mistakes =
        [CurrencyNames, Limits, EmptyContents, UnknownLootBoxes, SplitProgressions, Skus, Debts, Fights];

    private static readonly Func<TharnCatalog, IEnumerable<ValidationError>>[] ParsedMistakes =
        [Beginnings, LastLevels, AbilityLevels, FirstAbilitySlots, Grades, Bots, LatePasses];

    private static readonly Func<ICatalog, IEnumerable<ValidationError>>[] Warnings =
    [
        LeagueNames, EmptyShops, Unsold, DollarPrices, QuestRarities, QuestMedals, UpdateLinks, DailyLimits, RewardsOutsideLeagues, Resting,
        SalesOfOneCreature, AbilitySlots, SharedRecords, UnreadNumbers,
    ];

    private static readonly Func<TharnCatalog, IEnumerable<ValidationError>>[] ParsedWarnings =
        [Strands, LevelCurrencies, DefaultAbilities, DailyGift, UnseenFinds, PremiumKeys, SuperSteps, DoneQuests];

    /// <summary>Those that can be seen without parsing.</summary>
    public static IEnumerable<ValidationError> FindMistakes(ICatalog catalog) => Mistakes.SelectMany(rule => rule(catalog));

    public static IEnumerable<ValidationError> FindMistakes(TharnCatalog catalog) => ParsedMistakes.SelectMany(rule => rule(catalog));

    /// <inheritdoc cref="FindMistakes(ICatalog)"/>
    public static IEnumerable<ValidationError> FindWarnings(ICatalog catalog) => Warnings.SelectMany(rule => rule(catalog));

    public static IEnumerable<ValidationError> FindWarnings(TharnCatalog catalog) => ParsedWarnings.SelectMany(rule => rule(catalog));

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
                    yield return Fault(
                        "initial/tharn", $"slot {slot + 1} doesn't take {tharn.Id}: no new player", Settings.ErrorLocation);
                }
            }
        }

        foreach (var slot in catalog.SlotDescriptions.Where(slot => slot.Id != DropTeamSlotDescription.IdOf(slot.Number)))
            yield return Fault("number", $"it is not that of {slot.Id}", Item(catalog, slot.Id));

        if (catalog.SlotDescriptions.Count != 5) yield return Fault("slot", $"a team has 5 slots, not {catalog.SlotDescriptions.Count}");
        if (catalog.Leagues.Groups.Groups.Count == 0) yield return Fault("league", "there is no league");
        if (catalog.GearScoreGroups.IsEmpty && !catalog.UseLeagueBasedSettings)
            yield return Fault("GearScoreGroup", "there is no group by gear score: no match");
        if (catalog.Maps.Count == 0) yield return Fault("map", "no map has a weight");
    }

    /// <summary>A preset is read when the first match needs a bot.</summary>
    private static IEnumerable<ValidationError> Bots(TharnCatalog catalog)
    {
        var bots = BotGeneratorConfig.Create(catalog);
        if (bots.IsSuccess && bots.Value.GenericBotDefinitions.Count == 0) return [Fault("bot_preset", "there is none: no match")];
        return bots.IsFail ? bots.Errors :
            from bot in bots.Value.AllBotDefinitions
            from slot in bot.Preset.DropTeam
            from tharn in slot.Tharn
            where !Takes(catalog, slot.Number, tharn.Tharn)
            select Fault("preset", $"slot {slot.Number} doesn't take {tharn.Tharn.BalancePrefix}: no match", Item(catalog, bot.Id));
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

    private static ValidationError Fault(string property, string message, IErrorLocation? location = null) =>
        new(property, message, location);
}
