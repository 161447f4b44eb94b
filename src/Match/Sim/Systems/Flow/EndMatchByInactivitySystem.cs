namespace Tharn.Sim.Systems;

/// <summary>Ends the match when a team has had no creature in the fight for too long.</summary>
public sealed class EndMatchByInactivitySystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        if (gs.RuleBook.MatchInactivity[SingletonUtils.EntityId] is not { } rules) return;
        if (gs.WorldState.MatchInactivity[SingletonUtils.EntityId] is not { } inactivity) return;

        uint active = 0, inactive = 0;
        foreach (var teamId in gs.WorldState.TeamScore.Ids)
        {
            if (IsActive(gs, teamId)) active = teamId;
            else inactive = teamId;
        }

        if (inactive == 0)
        {
            inactivity.InactivityStartTime = -1;
            return;
        }

        if (inactivity.InactivityStartTime == -1) inactivity.InactivityStartTime = gs.Time;
        inactivity.InactivityStartTime = Math.Max(inactivity.InactivityStartTime, FindChoiceStart(gs));
        inactivity.TeamId = inactive;
        if (gs.Time >= inactivity.InactivityStartTime + rules.InactiveNotifyDelay + rules.StopMatchDelay)
            MatchEnd.Declare(gs, MatchEndReason.SpawnTimeout, active);
    }

    /// <summary>Whether anybody of the team has a creature in the fight.</summary>
    public static bool IsActive(GameState gs, uint teamId)
    {
        foreach (var (id, avatar) in gs.WorldState.Avatar)
        {
            if (avatar.TharnInited && gs.WorldState.TeamRef[id]!.TeamId == teamId) return true;
        }

        return false;
    }

    /// <summary>Whoever comes late has as long as the others, and whoever has just fallen may first watch how it goes on.</summary>
    private static int FindChoiceStart(GameState gs)
    {
        var (start, rules) = (-1, SingletonUtils.GetGamePlaySettings(gs));
        foreach (var (id, avatar) in gs.WorldState.Avatar)
        {
            if (IsActive(gs, gs.WorldState.TeamRef[id]!.TeamId)) continue;
            var killCamEnd = gs.WorldState.Dead[id]?.RespawnTick + rules.TicksKillCam + rules.TicksMaxKillCam;
            start = Math.Max(start, killCamEnd ?? avatar.GameJoinTick);
        }

        return start;
    }
}
