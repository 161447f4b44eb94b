/*
 * Reads an experiment's league rating for each group from a blueprint and picks the one for a
 * player. Parse builds the table from the catalog; Resolve gives nothing if the switch is off, the
 * player has no group or his group has no rating, which lets the caller fall back.
 */
namespace Tharn.Meta;

/// <summary>The first league ratings that an experiment gives its groups.</summary>
public sealed record TestInitialLeagueRatings(bool ExperimentEnabled, IReadOnlyDictionary<ExperimentGroup, LeagueRating> LeagueRatings)
{
    public static readonly BundlePath ExperimentEnabledPath = "initial_league_rating_experiment_enabled";

    public static Validated<TestInitialLeagueRatings> Parse(IReadonlyBundle settings, ItemBlueprint blueprint, BundlePath ratingPath)
    {
        var enabled = Validate.ShouldHasBoolAttr(settings, ExperimentEnabledPath, Settings.ErrorLocation, false);
        // With a ratingPath of league/initial_rating, each group's rating is read from that path
        // plus the group's name.
        var ratings = Enum.GetValues<ExperimentGroup>()
            .ReadAll(group => LeagueRating.OptionalFrom(blueprint, $"{ratingPath}/{group}").Map(rating => (group, rating)));
        return Validated.From(enabled, ratings, (isEnabled, all) => new TestInitialLeagueRatings(
            isEnabled,
            all.Where(entry => entry.rating.IsExists).ToDictionary(entry => entry.group, entry => entry.rating.Value)));
    }

    public Option<LeagueRating> Resolve(Func<ExperimentId, Option<ExperimentGroup>> experiments) =>
        ExperimentEnabled ? experiments(TharnExperiments.InitialLeagueRating).FlatMap(group => LeagueRatings.GetOptional(group)) : default;
}
