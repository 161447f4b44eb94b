using Tharn.Meta;

namespace Client.Battle;

/// <summary>Where a match has moved a player between the leagues.</summary>
public enum LeagueMove
{
    Stays,
    Up,
    Down,

    /// <summary>There is no league above.</summary>
    AtTheTop,
}

/// <summary>What a match has done to a player's league, seen from the league in which it began.</summary>
/// <param name="Rating">After the match.</param>
/// <param name="From">A share of the way to the next league, like <paramref name="To"/>.</param>
/// <param name="MissingPoints">To the next league, or back into the one that was lost.</param>
public sealed record LeagueProgress(
    LeagueGroup League, LeagueMove Move, int Rating, int RatingChange, float From, float To, int MissingPoints)
{
    /// <summary>Null where there is nothing to tell.</summary>
    /// <param name="rating">Before the match.</param>
    public static LeagueProgress? Of(LeagueTransition transition, LeaguesConfig leagues, int rating, int change)
    {
        if (!transition.OldLeague.FlatMap(leagues.Groups.GetGroupBy).TryGetValue(out var league)) return null;
        // Nobody's rating falls below nothing.
        var (next, after) = (leagues.Groups.GetNextGroup(league.Id).GetOrElse(league), Math.Max(rating + change, 0));
        if (next == league) return new LeagueProgress(league, LeagueMove.AtTheTop, after, 0, 1, 1, 0);
        if (change == 0) return null;
        var (low, high) = (league.RatingLeftBound, next.RatingLeftBound);
        var reached = transition.NewLeague.FlatMap(leagues.Groups.GetGroupBy).GetOrElse(league);
        var (move, to, missing) = reached == league ? (LeagueMove.Stays, Share(after), high - after)
            : reached.RatingLeftBound > low ? (LeagueMove.Up, 1, 0)
            : (LeagueMove.Down, 0, low - after);
        return new LeagueProgress(league, move, after, change, Share(rating), to, missing);

        float Share(int points) => (float)(points - low) / (high - low);
    }
}
