/*
 * Reads the battle pass settings and seasons from the catalog, checks them, and answers which
 * season runs at a given time. From first reads the seasons, each of which reads its own levels
 * and rewards, and then joins them with the plain settings into one config. Problems are gathered
 * as validation errors instead of being thrown one by one. Lookups rely on the order and the lack
 * of overlaps that ReadSeasons enforces.
 */
namespace Tharn.Meta;

/// <summary>The battle pass as the catalog has it: its seasons in order, which never overlap, and when players hear of it.</summary>
public sealed record BattlepassConfig(
    bool Enabled,
    int ReqLevel,
    IReadOnlyList<BattlepassSeasonDescription> Seasons,
    TimeSpan EndingTime1,
    TimeSpan EndingTime2,
    TimeSpan StartTimer,
    int StartMinBattleCount,
    TimeSpan StartPopupPeriod,
    Option<Price> LevelBuyPrice)
{
    public static readonly Tag SeasonTag = "battlepass_season";

    private const string LevelBuyCurrencyAttr = "battle_pass/level_buy/currency";
    private const string LevelBuyPriceAttr = "battle_pass/level_buy/price";

    public static Validated<BattlepassConfig> From(
        ICatalog catalog,
        TharnBlueprintCollection tharns,
        DetailsCollection<WeaponDetailBlueprint> weaponDetails,
        DetailsCollection<ArmorDetailBlueprint> armorDetails,
        IReadOnlyCollection<PremiumBlueprint> premiums,
        CurrenciesCollection currencies)
    {
        // Binds the catalog and blueprint collections once, so that the season and level readers
        // need no more than a tag.
        Validated<BattlepassContent> ReadContent(Tag tag) =>
            BattlepassContent.Create(catalog, tag, tharns, weaponDetails, armorDetails, premiums);

        Validated<TimeSpan> ReadTime(BundlePath path, TimeSpan defaultValue) =>
            ValidationUtils.ShouldHasTimeSpanAttr(catalog.Settings, path, Settings.ErrorLocation, defaultValue);

        // The settings are read inside FlatMap, as the config needs valid seasons: while a season
        // is wrong, errors in these settings don't show.
        return ReadSeasons(catalog, ReadContent).FlatMap(seasons => Validated.From(
            Validate.ShouldHasBoolAttr(catalog.Settings, "switch_battlepass", Settings.ErrorLocation, false),
            Validate.ShouldHasIntAttr(catalog.Settings, "battle_pass/reqlevel", 0, Settings.ErrorLocation),
            ReadTime("battle_pass/ending_popup1", TimeSpan.Zero),
            ReadTime("battle_pass/ending_popup2", TimeSpan.Zero),
            ReadTime("battle_pass/start_popup", TimeSpan.Zero),
            Validate.ShouldHasIntAttr(catalog.Settings, "battle_pass/start_popup_min_battle_count", 1, Settings.ErrorLocation),
            ReadTime("battle_pass/start_popup_period", TimeSpan.FromDays(1)),
            ParseLevelBuyPrice(catalog, currencies),
            (enabled, reqLevel, ending1, ending2, startTimer, minBattles, startPeriod, levelBuyPrice) => new BattlepassConfig(
                enabled, reqLevel, seasons, ending1, ending2, startTimer, minBattles, startPeriod, levelBuyPrice)));
    }

    /// <summary>The price of one point.</summary>
    public static Validated<Option<Price>> ParseLevelBuyPrice(ICatalogData catalog, CurrenciesCollection currencies) =>
        Validate.ShouldHasOptStringAttr(catalog.Settings, LevelBuyCurrencyAttr, Settings.ErrorLocation).FlatMap(currency =>
            Validate.ShouldHasOptIntAttr(catalog.Settings, LevelBuyPriceAttr, Settings.ErrorLocation).FlatMap(amount =>
            {
                // Currency and price go together or not at all: a currency without an amount is an
                // error, and so is the reverse.
                if (currency.IsExists != amount.IsExists)
                {
                    return Validated.Fail<Option<Price>>(
                        $"'{LevelBuyCurrencyAttr}','{LevelBuyPriceAttr}'", "Both settings must be specified", Settings.ErrorLocation);
                }

                // With neither setting the result is a valid None, meaning that levels have no
                // price. With both, the currency has to be known and the amount at least 1.
                return currency.IsEmpty
                    ? Validated.Success(Option.None<Price>())
                    : Validated.Success(new Price(amount.Value, Currency.ValueOf(currency.Value)))
                        .And(
                            price => currencies.IsWellKnownCurrency(price.Currency),
                            LevelBuyCurrencyAttr,
                            $"Unknown currency: '{currency.Value.ToLowerInvariant()}'.",
                            Settings.ErrorLocation)
                        .And(price => price.Amount > 0, LevelBuyPriceAttr, "Must be greater then 0.")
                        .Map(Option.Some);
            }));

    /// <summary>
    /// At most one season can match, since ReadSeasons refuses overlaps. Between seasons the result
    /// is None.
    /// </summary>
    public Option<BattlepassSeasonDescription> FindCurrentActiveSeason(DateTimeOffset now) =>
        Seasons.LastOrDefault(season => season.IsActive(now)).AsOption();

    /// <summary>
    /// Ignores dates, so a season that is over is found as well, as long as the catalog still has
    /// it.
    /// </summary>
    public Option<BattlepassSeasonDescription> FindSeason(ItemBlueprintId seasonId) =>
        Seasons.LastOrDefault(season => season.Id == seasonId).AsOption();

    /// <summary>
    /// The required level itself is enough: with ReqLevel 5, level 4 fails and level 5 passes.
    /// UpdateBattlepassHook passes 0 for a player without progression.
    /// </summary>
    public bool CheckRequirements(int playerLevel) => playerLevel >= ReqLevel;

    private static Validated<IReadOnlyList<BattlepassSeasonDescription>> ReadSeasons(
        ICatalogData catalog, Func<Tag, Validated<BattlepassContent>> readContent)
    {
        // Collects the errors of all seasons, so that one reading of the catalog reports them
        // together.
        var errors = new List<ValidationError>();
        var seasons = catalog.FindItemBlueprints(SeasonTag)
            .Select(item => BattlepassSeasonDescription.From(catalog, readContent, item))
            .TakeValid(errors)
            .OrderBy(season => season.StartAt)
            .ToList();
        // Comparing neighbours is enough because the list is sorted by start. If one season ends
        // at noon, the next may start at noon, but a start at 11:59 is an error. Seasons that
        // failed to parse are no longer in the list and aren't compared.
        errors.AddRange(seasons.Zip(seasons.Skip(1))
            .Where(pair => pair.Second.StartAt < pair.First.EndAt)
            .Select(pair => new ValidationError(
                "end_at", $"Season '{pair.Second.Id}' intersects with season '{pair.First.Id}'", Settings.ErrorLocation)));
        // A single error fails the whole list, so no config is made from the seasons that happen
        // to be right.
        return errors.Count > 0
            ? Validated.Fail<IReadOnlyList<BattlepassSeasonDescription>>(errors)
            : Validated.Success<IReadOnlyList<BattlepassSeasonDescription>>(seasons);
    }
}
