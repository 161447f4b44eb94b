/*
 * Caps each team's score, finds the single leader and declares the end by score or, failing that,
 * by time.
 */
namespace Tharn.Sim.Systems;

/// <summary>Ends the match when a team has reached the score, or when the time is up.</summary>
public sealed class ScoreMatchSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        var maxScore = gs.RuleBook.Match[SingletonUtils.EntityId]!.MaxScore;
        var best = 0f;
        var leader = 0u;
        foreach (var (teamId, team) in gs.WorldState.TeamScore)
        {
            // Capping comes before comparing, so with a maximum of 100 teams at 104 and 101 are
            // level.
            team.Score = MathF.Min(team.Score, maxScore);
            if (team.Score > best) (best, leader) = (team.Score, teamId);
            else if (team.Score == best) leader = 0;
        }

        if (best >= maxScore) MatchEnd.Declare(gs, MatchEndReason.Score, leader);
        else if (gs.Time > gs.WorldState.Match[SingletonUtils.EntityId]!.StateTimeout) MatchEnd.Declare(gs, MatchEndReason.Timeout, leader);
    }
}
