using Engine;
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Strengthens a creature near any tower of its team.</summary>
public sealed class TowerProximityPerkSystem(IEffectFactory effects) : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var (avatarId, perk) in gs.WorldState.TowerProximityPerk)
        {
            var towerId = FindTower(gs, avatarId, perk);
            var wasNear = perk.TowerId != 0;
            perk.TowerId = towerId;
            if (wasNear == (towerId != 0)) continue;

            var triggers = gs.RuleBook.TowerProximityTriggers[gs.WorldState.Avatar[avatarId]!.SelectedDropTeamMemberId];
            if (!wasNear)
            {
                PerkTriggers.Apply(effects, gs, avatarId, triggers);
                continue;
            }

            if (triggers is null) continue;
            foreach (var trigger in triggers) effects.RemoveEffect(gs, avatarId, trigger.EffectRulesId);
        }
    }

    /// <summary>The tower that it was near before, while that holds, else the first one.</summary>
    private static uint FindTower(GameState gs, uint avatarId, TowerProximityPerk perk)
    {
        if (gs.WorldState.CTransform[avatarId] is not { } own || gs.WorldState.TeamRef[avatarId] is not { } team) return 0;
        if (IsInRange(gs, perk.TowerId, own, team.TeamId, perk.Range)) return perk.TowerId;
        foreach (var towerId in gs.WorldState.CaptureTower.Ids)
        {
            if (IsInRange(gs, towerId, own, team.TeamId, perk.Range)) return towerId;
        }

        return 0;
    }

    private static bool IsInRange(GameState gs, uint towerId, CTransform own, uint teamId, float range) =>
        gs.WorldState.CaptureTower[towerId] is not null && gs.WorldState.TeamRef[towerId]?.TeamId == teamId
        && Vectors.HorizontalDistanceSquared(own.Position, gs.WorldState.CTransform[towerId]!.Position) < range * range;
}

/// <summary>Rewards whoever breaks a weak spot of a tower.</summary>
public sealed class TowerWeakspotDestroyPerkSystem(IEffectFactory effects) : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var kill in gs.WorldState.TowerWeakSpotKill.Values)
        {
            if (gs.WorldState.TowerWeakSpotKillPerk[kill.KillerId] is not { } perk) continue;
            perk.ActivationTick = gs.Time;
            var memberId = gs.WorldState.Avatar[kill.KillerId]!.SelectedDropTeamMemberId;
            if (gs.RuleBook.OnTowerWeakspotDestroyTriggers[memberId] is not { } triggers) continue;
            foreach (var trigger in triggers)
            {
                if (trigger.TargetType == EffectTargetType.Self) effects.CreateEffect(gs, kill.KillerId, trigger.EffectRulesId, 0, 0);
            }
        }
    }
}
