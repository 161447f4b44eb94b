/*
 * Keeps one arc emitter per shooter on each creature that a tesla beam hits. Process drops hits
 * that don't count, lets FindOrAddEmitter look up or create the shooter's entry in the target's
 * list, then renews its working time and adds the beam's damage to it.
 */
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Common.WorldState;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Charges the enemy that a tesla beam hits; the arcs that jump from there belong to the world state.</summary>
public sealed class ElectricArcEmitterSpawnSystem
    : ProjectileDataSystemBase<Projectile, ProjectileHitScanResult, Components.Laser, SingleTargetDamage>
{
    public ElectricArcEmitterSpawnSystem() => IsPredicted = false;

    public override void Process(
        Ecs.Entity entity, ref Projectile projectile, ref ProjectileHitScanResult hit, ref Components.Laser laser,
        ref SingleTargetDamage damage)
    {
        // The creature may be gone since the moment in which the beam hit it.
        if (!hit.IsEnemyTharnHit() || State.WorldState[hit.TargetId] is null) return;

        var emitter = FindOrAddEmitter(hit.TargetId, projectile);
        // A hit moves the end of work only to the current tick, so an emitter that the beam has
        // left keeps the tick of its last hit.
        emitter.WorkTillTick = State.Time;
        emitter.AccumulatedDamage += damage.Damage;
    }

    protected override void InitQuery(IEntityQuery query)
    {
        base.InitQuery(query);
        query.Include<Tesla>();
    }

    private ElectricArcEmitter FindOrAddEmitter(uint targetId, in Projectile projectile)
    {
        var emitters = State.WorldState.ElectricArcEmitterList[targetId];
        if (emitters is null)
        {
            // Both lists of a target are inserted together, so a target that gets emitters also
            // has a place for its arcs.
            emitters = State.WorldState.ElectricArcEmitterList.Insert(targetId);
            State.WorldState.ElectricArcList.Insert(targetId);
        }

        foreach (var existing in emitters)
        {
            if (existing.OwnerId == projectile.OwnerId) return existing;
        }

        var rules = State.RuleBook.DropTeamTeslaGun[projectile.DropTeamId]!;
        var emitter = emitters.Add();
        emitter.OwnerId = projectile.OwnerId;
        emitter.DropTeamId = projectile.DropTeamId;
        emitter.BounceCount = rules.BouncesStart;
        emitter.CreationTick = State.Time;
        // At tick 100 with BouncesStart 2 and BounceAddTime 30 the first increase is due at 130;
        // with BouncesStart 0 FirstBounceAddTime counts instead.
        emitter.BounceCountIncreaseTick = State.Time + (rules.BouncesStart > 0 ? rules.BounceAddTime : rules.FirstBounceAddTime);
        return emitter;
    }
}
