/*
 * Reads the leagues of a catalog, checks their lower bounds, and finds a league by rating, by id
 * or as a neighbour of another. CreateFrom sorts by bound and the lookups rely on that order,
 * since the constructor keeps the groups as they come. A league reaches from its own bound up to
 * the next one's, and the last has no upper end.
 */
namespace Tharn.Meta;

/// <summary>All leagues of a catalog, lowest first.</summary>
public sealed class LeagueGroups(IEnumerable<LeagueGroup> groups)
{
    private const string Property = "League group rating";

    private readonly LeagueGroup[] _groups = [.. groups];

    public IReadOnlyCollection<LeagueGroup> Groups => _groups;

    public static Validated<LeagueGroups> CreateFrom(ICatalog catalog)
    {
        var errors = new List<ValidationError>();
        var groups = new List<LeagueGroup>();
        foreach (var blueprint in catalog.FindItemBlueprints("league"))
        {
            var group = LeagueGroup.CreateFrom(catalog.Settings, blueprint);
            // Errors are gathered over all blueprints, and a league that can't be read is left out
            // of the checks below.
            errors.AddRange(group.Errors);
            if (group.IsSuccess) groups.Add(group.Value);
        }

        // Sorting puts equal bounds side by side, so comparing each league with its follower finds
        // every duplicate.
        groups = [.. groups.OrderBy(group => group.RatingLeftBound)];
        errors.AddRange(groups.Zip(groups.Skip(1))
            .Where(pair => pair.First.RatingLeftBound == pair.Second.RatingLeftBound)
            .Select(pair => new ValidationError(
                Property, $"League groups with duplicated rating {pair.First.RatingLeftBound} was found")));
        // An empty list doesn't match, so a catalog without leagues passes.
        if (groups is [{ RatingLeftBound: not 0 and var first }, ..])
        {
            errors.Add(new ValidationError(
                Property, $"League groups should have first group which rating started from 0 but {first} was found"));
        }

        return errors.Count > 0 ? Validated.Fail<LeagueGroups>(errors) : Validated.Success(new LeagueGroups(groups));
    }

    public LeagueGroup GetGroupBy(LeagueRating rating)
    {
        if (_groups.Length == 0) throw new TharnException("League groups are not configured");
        // With bounds 0, 100 and 300, a rating of 250 gives the league that starts at 100.
        return Array.FindLast(_groups, group => group.RatingLeftBound <= rating.Value)
            ?? throw new TharnException($"Unexpected rating {rating.Value} without correspond league group.");
    }

    public Option<LeagueGroup> GetGroupBy(LeagueGroupId id) => Array.Find(_groups, group => group.Id == id).AsOption();

    /// <summary>The highest league is its own next.</summary>
    public Option<LeagueGroup> GetNextGroup(LeagueGroupId id) => GetNeighbour(id, 1);

    /// <summary>The lowest league is its own previous.</summary>
    public Option<LeagueGroup> GetPreviousGroup(LeagueGroupId id) => GetNeighbour(id, -1);

    private Option<LeagueGroup> GetNeighbour(LeagueGroupId id, int step)
    {
        var index = Array.FindIndex(_groups, group => group.Id == id);
        // An unknown id must be caught before the step, or -1 would be clamped to the lowest
        // league.
        return index < 0 ? default : Option.Some(_groups[Math.Clamp(index + step, 0, _groups.Length - 1)]);
    }
}
