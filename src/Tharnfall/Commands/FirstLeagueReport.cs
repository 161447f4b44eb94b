using Engine;
using Tharn.Common;
using Tharn.Sim;

namespace Tharnfall.Commands;

/// <summary>
/// Tells whether newcomers of every kind win and lose, and how close a match between equal teams is. Who is of no use should win 35 matches
/// of 100 or more, who is of use 65 at most, and equal losers should come to 70 % of the points.
/// </summary>
public static class FirstLeagueReport
{
    private static readonly (string Name, Func<FirstLeague, IEnumerable<NewcomerMatch>> Play)[] Newcomers =
    [
        ("shoots into the air", league => league.Play(null)), ("shoots", league => league.Play("behaviour_steady")),
        ("shoots well", league => league.Play("behaviour_keen")), ("is one of the bots", league => [league.PlayEvenly()]),
    ];

    /// <param name="output">Gets a line for each kind.</param>
    /// <param name="content">Opened for hosting.</param>
    /// <param name="mode">Of all matches; null for what the league plays.</param>
    /// <param name="count">The least number of matches of each kind; who has begun a league ends it.</param>
    /// <param name="workers">Threads.</param>
    public static void Write(TextWriter output, HostContent content, MatchMode? mode, int count, int workers)
    {
        output.WriteLine("newcomer             matches   won  | after the calm ones:  won  losers' points, middle  minutes");
        foreach (var (name, play) in Newcomers)
        {
            var matches = Play(() => play(new FirstLeague(content, mode)), count, workers);
            var later = matches.Where(match => !match.IsCalm).ToList();
            output.WriteLine(
                $"{name,-20} {matches.Count,7} {CountWins(matches),3:0} %  | {CountWins(later),24:0} % "
                + $"{100 * later.Select(match => match.LosersShare).Order().ElementAt(later.Count / 2),22:0} % "
                + $"{later.Average(match => match.Ticks) * GameState.TickDurationSec / 60,8:0.0}");
        }
    }

    private static double CountWins(List<NewcomerMatch> matches) => 100.0 * matches.Count(match => match.IsWon) / matches.Count;

    private static List<NewcomerMatch> Play(Func<IEnumerable<NewcomerMatch>> play, int count, int workers)
    {
        var played = new List<NewcomerMatch>();
        SideBySide.Run(workers, _ => Work());
        return played;

        void Work()
        {
            using var lines = EngineLog.Record();
            while (!IsEnough())
            {
                foreach (var match in play())
                {
                    lock (played) played.Add(match);
                }
            }
        }

        bool IsEnough()
        {
            lock (played) return played.Count >= count;
        }
    }
}
