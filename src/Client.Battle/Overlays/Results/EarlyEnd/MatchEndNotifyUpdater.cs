using Client.Screens;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Shows that countdown as long as a team stays away.</summary>
public sealed class MatchEndNotifyUpdater(uint clientId, GameState state)
{
    /// <summary>Later than any match lasts.</summary>
    private const int Never = 65534;

    private readonly uint _allyTeamId = state.WorldState.TeamRef[clientId]?.TeamId ?? 0;

    public void UpdatePopup(IMatchEndNotifyPopup popup, GameState gameState)
    {
        var (rules, rows) = (gameState.RuleBook.MatchInactivity, gameState.WorldState.MatchInactivity);
        if (rules.Count == 0 || rows.Count == 0) return;
        var (rule, row) = (rules.CmpAt(0), rows.CmpAt(0));
        var notifyTick = rule.InactiveNotifyDelay + (row.InactivityStartTime == -1 ? Never : row.InactivityStartTime);
        if (!popup.IsShown && gameState.Time > notifyTick) popup.Show();
        else if (popup.IsShown && gameState.Time < notifyTick) popup.Hide();
        if (!popup.IsShown) return;
        var seconds = TimeUtils.GetTimeInSeconds(notifyTick + rule.StopMatchDelay, gameState.Time);
        popup.SetData((int)MathF.Ceiling(seconds), row.TeamId != _allyTeamId);
    }
}
