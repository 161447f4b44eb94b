namespace Tharn.Sim.Systems;

/// <summary>Ends the match when at most one team still has players that may return.</summary>
public sealed class EliminationMatchSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        var standing = 0u;
        foreach (var (teamId, team) in gs.WorldState.TeamLives)
        {
            if (team.ConnectedPlayerCount == 0) return;
            if (team.EliminatedPlayerCount >= team.ConnectedPlayerCount) continue;
            if (standing != 0) return;
            standing = teamId;
        }

        MatchEnd.Declare(gs, MatchEndReason.Elimination, standing);
    }
}
