/*
 * Reads the rules for leagues and ratings from a catalog, and tells what a rating may be and what
 * its matches pay. CreateFrom reads the two rating bounds ahead of the rest, because they have to
 * be compared with each other. PlayerLeague passes what is set as Rating through GetBondedRating,
 * and InitPlayerLeagueHook compares ResetRatingAt with the start of a player's rating to decide on
 * a reset.
 */
namespace Tharn.Meta;

/// <summary>The leagues, and the rules that hold for every player's rating.</summary>
public sealed class LeaguesConfig
{
    private static readonly BundlePath ResetRatingCompensationChestAttr = "league/reset_rating_compensation_chest";

    public required LeagueGroups Groups { get; init; }

    /// <summary>Whether players only meet others of their league.</summary>
    public required bool MatchInSameLeagueGroups { get; init; }

    /// <summary>What matches pay in a catalog without leagues.</summary>
    public required DefaultGameRewardsConfig DefaultGameRewards { get; init; }

    /// <summary>Whoever started before this moment starts anew when it has come.</summary>
    public required Option<DateTimeOffset> ResetRatingAt { get; init; }

    /// <summary>
    /// Nothing means that a reset is acknowledged without compensation.
    /// </summary>
    public required Option<LootBoxId> ResetRatingCompensationChest { get; init; }

    public required LeagueRating MinRating { get; init; }

    public required LeagueRating MaxRating { get; init; }

    /// <summary>So many matches after a change of league the lobby tells of the next one.</summary>
    public required int QuietLeagueChangingCount { get; init; }

    public static Validated<LeaguesConfig> CreateFrom(ICatalog catalog)
    {
        var minRating = Rating("league/rating_min", LeagueRating.Zero);
        var maxRating = Rating("league/rating_max", new LeagueRating(int.MaxValue));
        // Equal bounds fail too: a maximum of 0 with no minimum set compares 0 with 0. This
        // failure is returned alone, before the other settings are read. A bound that could not be
        // read has no value to compare, so it skips this check and is stripped with the rest
        // below.
        if (minRating.IsSuccess && maxRating.IsSuccess && minRating.Value >= maxRating.Value)
        {
            return Validated.Fail<LeaguesConfig>(
                "min & max league rating", "Min league rating should be less then max league rating", Settings.ErrorLocation);
        }

        return Protected.Result(protector => new LeaguesConfig
        {
            Groups = protector.Strip(LeagueGroups.CreateFrom(catalog)),
            MatchInSameLeagueGroups = protector.Strip(catalog.BoolSetting("league/enable_mm_same_league_group", false)),
            DefaultGameRewards = protector.Strip(DefaultGameRewardsConfig.CreateFrom(catalog)),
            ResetRatingAt = protector.Strip(
                ValidationUtils.ShouldHasDateTimeOptAttr(catalog.Settings, "league/reset_rating_at", Settings.ErrorLocation)),
            ResetRatingCompensationChest = protector.Strip(CompensationChest(catalog)),
            MinRating = protector.Strip(minRating),
            MaxRating = protector.Strip(maxRating),
            QuietLeagueChangingCount = protector.Strip(catalog.IntSetting("league/quiet_league_changing_count", 0)),
        });

        // A setting that is absent gives the default, so without either one the ratings run from 0
        // to int.MaxValue.
        Validated<LeagueRating> Rating(BundlePath path, LeagueRating defaultValue) =>
            LeagueRating.OptionalFrom(catalog.Settings, Settings.ErrorLocation, path).Map(rating => rating.GetOrElse(defaultValue));
    }

    /// <summary>
    /// With bounds of 100 and 3000, a rating of 50 becomes 100 and one of 5000 becomes 3000.
    /// </summary>
    public LeagueRating GetBondedRating(LeagueRating actual) =>
        new(Math.Max(MinRating.Value, Math.Min(MaxRating.Value, actual.Value)));

    /// <summary>
    /// Needs at least one league, since GetGroupBy throws without any; DefaultGameRewards is not
    /// consulted here.
    /// </summary>
    public IGameRewardsConfig GetGameRewards(LeagueRating rating) => Groups.GetGroupBy(rating).Rewards;

    /// <summary>
    /// An absent setting succeeds with nothing. An id that is set must belong to a loot box of the
    /// catalog, so a wrong one shows up when the catalog is read and not when a player is to be
    /// paid.
    /// </summary>
    private static Validated<Option<LootBoxId>> CompensationChest(ICatalog catalog) => catalog
        .OptTextSetting(ResetRatingCompensationChestAttr)
        .Map(text => text.Map(LootBoxId.ValueOf))
        .FlatMap(id => id.TryGetValue(out var known) && catalog.FindLootBox(known).IsEmpty
            ? Validated.Fail<Option<LootBoxId>>(
                ResetRatingCompensationChestAttr.Value, $"Unknown loot box '{known}'", Settings.ErrorLocation)
            : Validated.Success(id));
}
