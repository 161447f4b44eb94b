/*
 * Goes through the kills in the state, marks victims without lives as eliminated and raises their
 * team's count, which EliminationMatchSystem compares with the connected players. The lost life
 * must already have been taken off when this runs.
 */
using Tharn.Common.Logger;
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Puts a killed player out of the match who has no life left on any creature.</summary>
public sealed class PlayerEliminationSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        foreach (var avatarId in gs.WorldState.Kill.Ids)
        {
            // Kills are keyed by the victim; one without an avatar is no player and is passed
            // over.
            if (gs.WorldState.Avatar[avatarId] is null || HasLives(gs.WorldState.LifeSpawnDataList[avatarId])) continue;
            gs.WorldState.Eliminated.Insert(avatarId).EliminationTick = gs.Time;
            var teamId = gs.WorldState.TeamRef[avatarId]!.TeamId;
            var team = gs.WorldState.TeamLives[teamId]!;
            // Rises once per kill entry and run, so an entry still present in the next run would
            // count the same player again.
            team.EliminatedPlayerCount++;
            var client = gs.WorldState.Client[avatarId];
            Log.Info(
                $"Game {gs.RuleBook.Match[SingletonUtils.EntityId]!.GameId}: Player {client?.Name}:{client?.AccountId} was eliminated. "
                + $"Total eliminated players: {team.EliminatedPlayerCount}/{team.ConnectedPlayerCount} (team: {teamId})");
        }
    }

    private static bool HasLives(ComponentList<LifeSpawnData>? lives)
    {
        // A player without a list counts as having no lives.
        if (lives is null) return false;
        foreach (var life in lives)
        {
            if (life.LifeCount > 0) return true;
        }

        return false;
    }
}
