using Client.View;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Shows that countdown as long as a team stays away from the fight.</summary>
public sealed class MatchEndNotifyUpdater(uint clientId, GameState state)
{
    private readonly uint _allyTeamId = state.WorldState.TeamRef[clientId]?.TeamId ?? 0;

    public void UpdatePopup(IMatchEndNotifyPopup popup, GameState gameState)
    {
        var (rules, rows) = (gameState.RuleBook.MatchInactivity, gameState.WorldState.MatchInactivity);
        if (rules.Count == 0 || rows.Count == 0) return;
        var (rule, start) = (rules.CmpAt(0), rows.CmpAt(0).InactivityStartTime);
        var notifyTick = start + rule.InactiveNotifyDelay;
        var isDue = start >= 0 && gameState.Time > notifyTick && SingletonUtils.MatchInProgress(gameState);
        if (isDue != popup.IsShown) popup.SetShown(isDue);
        if (!isDue) return;
        var seconds = TimeUtils.GetTimeInSeconds(notifyTick + rule.StopMatchDelay, gameState.Time);
        // The match itself names one team, and both may be away.
        popup.SetData(
            (int)MathF.Ceiling(seconds), !EndMatchByInactivitySystem.IsActive(gameState, gameState.GetEnemyTeamId(_allyTeamId)),
            !EndMatchByInactivitySystem.IsActive(gameState, _allyTeamId));
    }
}
