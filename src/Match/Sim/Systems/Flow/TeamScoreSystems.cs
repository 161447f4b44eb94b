/*
 * Keeps the two inputs of a team's score: how long it has held all towers, and its kills.
 * ScoreDominationSystem stores the start tick in TeamScore, with -1 for a team that does not
 * dominate, and ScoreUtils turns that tick into a multiplier. KillScoreSystem adds its points
 * without this multiplier; the cap on the score is applied by ScoreMatchSystem.
 */
using Tharn.Common.Logger;
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

public static class ScoreUtils
{
    /// <summary>What a team's score for its towers is worth: more while it has held all of them for a while.</summary>
    public static float GetScoreDominationMultiplier(TeamScore score, GameState gs)
    {
        // With a start at tick 200 and a delay of 50, the multiplier holds from tick 250 on;
        // before that, the factor is 1.
        var rules = SingletonUtils.GetScore(gs);
        return score.ScoreDominationStartTick >= 0 && gs.Time >= score.ScoreDominationStartTick + rules.ScoreDominationDelayTicks
            ? rules.ScoreDominationMultiplier
            : 1;
    }
}

/// <summary>Notes since when a team has held every tower.</summary>
public sealed class ScoreDominationSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        var dominating = FindDominatingTeam(gs.WorldState);
        foreach (var (teamId, team) in gs.WorldState.TeamScore)
        {
            if (teamId == dominating)
            {
                if (team.ScoreDominationStartTick >= 1) continue;
                team.ScoreDominationStartTick = gs.Time;
                Log.Debug($"Team {teamId} is dominating!");
            }
            else if (team.ScoreDominationStartTick >= 0)
            {
                // Losing a single tower is enough, and the whole delay has to pass again
                // afterwards.
                team.ScoreDominationStartTick = -1;
                Log.Debug($"Team {teamId} is no longer dominating!");
            }
        }
    }

    private static uint FindDominatingTeam(TableSet world)
    {
        var owner = 0u;
        foreach (var tower in world.CaptureTower.Values)
        {
            // One tower that is not captured, or a second owner, means that nobody dominates.
            // Without any towers the result is 0 as well.
            if (tower.State != CapturePointState.Captured || (owner != 0 && tower.CaptureTeamId != owner)) return 0;
            owner = tower.CaptureTeamId;
        }

        return owner;
    }
}

/// <summary>Gives the killer's team its score.</summary>
public sealed class KillScoreSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        var scorePerKill = SingletonUtils.GetScore(gs).TeamScorePerKill;
        if (scorePerKill <= 0) return;
        foreach (var kill in gs.WorldState.Kill.Values)
        {
            // A killer without a team, or whose team has no score entry, earns nothing.
            if (gs.WorldState.TeamRef[kill.KillerId] is { } team && gs.WorldState.TeamScore[team.TeamId] is { } score)
                score.Score += scorePerKill;
        }
    }
}
