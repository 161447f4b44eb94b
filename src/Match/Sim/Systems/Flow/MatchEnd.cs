/*
 * Writes the winner, the reason and the PostCombat state into the match; the systems that call it
 * check MatchInProgress beforehand, since Declare overwrites whatever result is already there.
 */
using Tharn.Common.Logger;

namespace Tharn.Sim.Systems;

internal static class MatchEnd
{
    /// <summary>Ends the combat. Whoever calls it first in a tick decides the match.</summary>
    public static void Declare(GameState gs, MatchEndReason reason, uint winnerTeamId)
    {
        var match = gs.WorldState.Match[SingletonUtils.EntityId]!;
        var rules = gs.RuleBook.Match[SingletonUtils.EntityId]!;
        match.StateChangeTick = gs.Time;
        match.StateId = MatchState.PostCombat;
        match.WinnerTeamId = winnerTeamId;
        match.EndReason = reason;
        // Once this tick has passed, CommonMatchSystem moves the match to ReadyToDispose.
        match.StateTimeout = gs.Time + rules.PostCombatDurationTicks;
        Log.Info($"Game {rules.GameId}: '{reason}' victory. Winner: {winnerTeamId}. MatchState set to PostCombat.");
    }
}
