namespace Tharn.Sim.Systems;

/// <summary>Kills, deaths, assists and streaks, as the match table shows them.</summary>
public sealed class AvatarStatisticSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        foreach (var (victimId, kill) in gs.WorldState.Kill)
        {
            CountDeath(gs, victimId, kill.KillerId);
            CountKill(gs, victimId, kill.KillerId);
            gs.PlayerSpawnEvents.TrackPlayerDeath(gs, victimId);
            CountAssists(gs, victimId, kill.KillerId);
        }

        foreach (var statistic in gs.WorldState.AvatarStatistic.Values)
        {
            if (statistic.CurrentKillStreak != 0 && gs.Time >= statistic.KillStreakTimeOutTick) statistic.CurrentKillStreak = 0;
        }
    }

    private static void CountDeath(GameState gs, uint victimId, uint killerId)
    {
        if (gs.WorldState.AvatarStatistic[victimId] is not { } victim) return;
        victim.CurrentKillStreak = 0;
        victim.Deaths++;
        if (gs.WorldState.DamageZone[killerId] is not null) victim.KilledByEnvironment++;
    }

    private static void CountKill(GameState gs, uint victimId, uint killerId)
    {
        if (gs.WorldState.AvatarStatistic[killerId] is { } killer)
        {
            killer.Kills++;
            killer.CurrentKillStreak++;
            killer.MaxKillStreak = Math.Max(killer.MaxKillStreak, killer.CurrentKillStreak);
            killer.KillStreakTimeOutTick = gs.Time + SingletonUtils.GetGamePlaySettings(gs).TicksToExpiredKillStreak;
        }

        if (gs.AnalyticsMetrics.GetPlayerMetrics(killerId) is not { } metrics) return;
        metrics.Kills++;
        if (gs.AnalyticsMetrics.GetPlayerMetrics(victimId) is not { } victim) return;
        var type = (uint)victim.TharnType;
        metrics.KilledTharnCountById[type] = metrics.KilledTharnCountById.GetValueOrDefault(type) + 1;
    }

    private static void CountAssists(GameState gs, uint victimId, uint killerId)
    {
        if (gs.WorldState.AssistList[victimId] is not { } assists) return;
        foreach (var assist in assists)
        {
            if (assist.SourceId == killerId) continue;
            if (gs.WorldState.AvatarStatistic[assist.SourceId] is { } statistic) statistic.Assist++;
            if (gs.AnalyticsMetrics.GetPlayerMetrics(assist.SourceId) is { } metrics) metrics.Assists++;
            gs.PlayerSpawnEvents.TrackAssist(gs, assist.SourceId);
        }
    }
}
