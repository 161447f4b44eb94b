using Tharn.Common.WorldState;
using Tharn.Meta;
using Tharn.Sim.Metrics;

namespace Tharn.Sim.Systems;

public sealed class AbilityMetricsSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (gs.AnalyticsMetrics.Abilities.Count == 0) return;
        foreach (var (id, ability) in gs.WorldState.Ability)
        {
            if (gs.AnalyticsMetrics.GetAbilityMetrics(id) is not { } metrics) continue;
            switch (ability.Stage)
            {
                case AbilityStage.Cooldown:
                    metrics.CoolDownTicks++;
                    break;
                case AbilityStage.Idle:
                    metrics.ReadyTicks++;
                    break;
                case AbilityStage.FirstStage:
                    if (ability.StageStartTick == gs.Time) metrics.UseCount++;
                    metrics.DurationTicks++;
                    break;
                case AbilityStage.SecondStage:
                    metrics.DurationTicks++;
                    break;
            }
        }
    }
}

/// <summary>Counts this tick's damage for the players that dealt and took it.</summary>
public sealed class DamageMetricsSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        gs.PlayerSpawnEvents.TrackDamage(gs);
        if (gs.AnalyticsMetrics.Players.Count > 0) Count(gs);
    }

    private static void Count(GameState gs)
    {
        var outgoing = gs.WorldState.OutgoingDamage;
        for (var i = 0; i < outgoing.Count; i++)
        {
            var (sourceId, list) = outgoing.At(i);
            var source = gs.AnalyticsMetrics.GetPlayerMetrics(sourceId);
            foreach (var damage in list)
            {
                if (source is not null) CountDealt(gs, sourceId, source, damage);
                if (gs.AnalyticsMetrics.GetPlayerMetrics(damage.TargetId) is not { } target) continue;
                target.DamageTaken += damage.Amount;
                if (source is null) target.ReceivedEnvironmentalDamage += damage.Amount;
            }
        }
    }

    private static void CountDealt(GameState gs, uint sourceId, PlayerMetrics metrics, Damage damage)
    {
        if (gs.WorldState.AvatarStatisticVolatile[sourceId] is not { } statistic) return;
        var type = gs.RuleBook.DamageType.CmpAt(damage.DamageTypeIndex);
        var target = gs.WorldState.Avatar[damage.TargetId];
        if (gs.WorldState.CaptureTower[damage.TargetId] is not null)
        {
            statistic.DamageToTowersExact += damage.Amount;
            metrics.DamageToTowers += damage.Amount;
        }
        else if (target is not null)
        {
            statistic.DamageToPlayersExact += damage.Amount;
            metrics.DamageToPlayers += damage.Amount;
            if (type.IsDotDamage) metrics.DamageOverTime += damage.Amount;
        }

        if (type.IsWeaponDamage)
        {
            metrics.DamageWithWeapon += damage.Amount;
            if (target is null) return;
            switch (gs.RuleBook.DropTeamMember[target.SelectedDropTeamMemberId]?.Size)
            {
                case TharnSize.S:
                    metrics.DamageToSmall += damage.Amount;
                    break;
                case TharnSize.M:
                    metrics.DamageToMedium += damage.Amount;
                    break;
                case TharnSize.L:
                    metrics.DamageToLarge += damage.Amount;
                    break;
            }
        }
        else if (damage.AbilityId != 0 && type.IsAbilityDamage && gs.AnalyticsMetrics.GetAbilityMetrics(damage.AbilityId) is { } ability)
        {
            ability.Damage += damage.Amount;
        }
    }
}

public sealed class TowerMetricsSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var (towerId, tower) in gs.WorldState.CaptureTower)
        {
            if (tower.OwnerChangedTick == gs.Time) CountOwnerChange(gs, towerId, tower);
        }

        foreach (var metrics in gs.AnalyticsMetrics.Towers.Values)
        {
            if (metrics.OwnerTeamIndex == 0) metrics.Team0CaptureDurationTicks++;
            if (metrics.OwnerTeamIndex == 1) metrics.Team1CaptureDurationTicks++;
        }

        foreach (var kill in gs.WorldState.TowerKill.Values)
        {
            if (gs.AnalyticsMetrics.GetPlayerMetrics(kill.KillerId) is { } metrics) metrics.TowerDestroyed++;
            if (gs.WorldState.AvatarStatisticVolatile[kill.KillerId] is { } shown) shown.TowersDestroyed++;
            gs.PlayerSpawnEvents.TrackTowerKill(gs, kill.KillerId);
        }
    }

    private static void CountOwnerChange(GameState gs, uint towerId, CaptureTower tower)
    {
        var metrics = gs.AnalyticsMetrics.GetTowerMetrics(towerId);
        if (tower.State == CapturePointState.Neutral)
        {
            if (metrics is not null) metrics.OwnerTeamIndex = -1;
            return;
        }

        var owner = gs.WorldState.TeamRef[towerId]!.TeamId;
        if (metrics is not null)
        {
            metrics.OwnerTeamIndex = owner == gs.WorldState.TeamScore.IdAt(0) ? 0 : 1;
            if (metrics.OwnerTeamIndex == 0) metrics.Team0CaptureCount++;
            else metrics.Team1CaptureCount++;
        }

        foreach (var (avatarId, place) in gs.WorldState.AvatarVolatile)
        {
            if (place.StandingAtPointId != towerId || gs.WorldState.TeamRef[avatarId]!.TeamId != owner) continue;
            gs.WorldState.AvatarStatistic[avatarId]!.CapturedTowers++;
            gs.PlayerSpawnEvents.TrackTowerCapture(gs, avatarId);
            if (gs.AnalyticsMetrics.GetPlayerMetrics(avatarId) is { } player) player.CapturedTowers++;
        }
    }
}

/// <summary>Tells everybody the damage so far each second, and with the tick that ends the match: its result is filled from that.</summary>
public sealed class MatchMetricsSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        var match = gs.WorldState.Match[SingletonUtils.EntityId]!;
        var hasJustEnded = match.StateId == MatchState.PostCombat && match.StateChangeTick == gs.Time;
        if (hasJustEnded) gs.PlayerSpawnEvents.TrackGameFinish(gs);
        if (!hasJustEnded && gs.Time % GameState.Hz != 0) return;
        foreach (var statistic in gs.WorldState.AvatarStatisticVolatile.Values)
            (statistic.DamageToPlayers, statistic.DamageToTowers) = (statistic.DamageToPlayersExact, statistic.DamageToTowersExact);
    }
}
