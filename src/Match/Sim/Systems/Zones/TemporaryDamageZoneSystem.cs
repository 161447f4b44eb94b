/*
 * Damages enemies inside the zones of DamageZoneList at a common interval and deletes zones that
 * have run out. Execute decides once per tick whether damage is due, then Hurt queries the sphere
 * of each zone and notes its hits in _hurt, which the zones of that tick share.
 */
using Tharn.Common.WorldState;
using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>Hurts who stands in what an explosion left behind, each target once a tick however many zones overlap.</summary>
public sealed class TemporaryDamageZoneSystem(ITharnWorld world, IEffectFactory effects) : ExecutableSystem
{
    /// <summary>
    /// The owner is part of the key: two zones of one owner hurt a target once, zones of two owners
    /// once each.
    /// </summary>
    private readonly List<(uint Owner, uint Target)> _hurt = new(20);

    public override void Execute(GameState gs)
    {
        _hurt.Clear();
        var interval = SingletonUtils.GetGamePlaySettings(gs).TempDamageZoneTickInterval;
        // Counted from tick 0, not from a zone's birth: 15 gives 0, 15, 30. Zero is kept away from
        // the division and is due only at tick 0.
        var isDue = interval == 0 ? gs.Time == 0 : gs.Time % interval == 0;
        for (var i = 0; i < gs.WorldState.DamageZoneList.Count; i++)
        {
            var (ownerId, zones) = gs.WorldState.DamageZoneList.At(i);
            for (var j = zones.Count - 1; j >= 0; j--)
            {
                var zone = zones.CmpAt(j);
                // Before the deletion, so a zone still hurts on its last tick if that is due.
                if (isDue) Hurt(gs, ownerId, zone);
                if (gs.Time >= zone.DestructionTick) zones.DeleteAt(j);
            }
        }
    }

    private void Hurt(GameState gs, uint ownerId, TemporaryDamageZone zone)
    {
        if (gs.RuleBook.DropTeamResidualDamageZonePerk[zone.DropTeamId] is not { } rules) return;
        var teamId = gs.WorldState.TeamRef[ownerId]?.TeamId;
        var mask = LayerIds.TharnAndGeometry | (rules.DamageToWeakSpot ? 1 << LayerIds.Default : 0);
        foreach (var target in world.OverlapSphere(zone.Position, rules.Radius, mask))
        {
            if (target.EntityId == 0 || target.Type == GameObjectType.TharnBodyPart) continue;
            // Targets without a team are spared. If the owner has no team, teamId is null and
            // differs from every team.
            if (gs.WorldState.TeamRef[target.EntityId] is not { } team || team.TeamId == teamId) continue;
            if (_hurt.Contains((ownerId, target.EntityId))) continue;
            _hurt.Add((ownerId, target.EntityId));

            var isWeakSpot = rules.DamageToWeakSpot && target.Type == GameObjectType.TharnWeakSpot;
            var amount = rules.DamagePerActivation * (isWeakSpot ? rules.WeakSpotDamageMultiplier : 1);
            DamageUtils.CreateDamage(gs, ownerId, target.EntityId, amount, rules.DamageTypeIndex, 0, 0);
            if (rules.SlowDownEffectRulesId != 0) effects.CreateEffect(gs, target.EntityId, rules.SlowDownEffectRulesId, 0, 0);
            if (rules.DamageVulnerabilityEffectRulesId != 0)
                effects.CreateEffect(gs, target.EntityId, rules.DamageVulnerabilityEffectRulesId, 0, 0);
        }
    }
}
