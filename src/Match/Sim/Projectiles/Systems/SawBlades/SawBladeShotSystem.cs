/*
 * Turns a saw that is bound to its weapon into a free projectile, on the same entity. Process
 * clears the weapon's link, sets speed, lifespan and direction, and then swaps the components.
 * Only the server also exchanges the periodic damage for the constant damage of the perk.
 */
using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Sim.Physics;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>
/// Throws a fully charged blade when its button is released: it then flies and burns like a flame, and the weapon gets a new one. No match
/// applies this perk yet; its place would be after <see cref="SawBladeChargeSystem"/>.
/// </summary>
public sealed class SawBladeShotSystem : ProjectileDataSystemBase<SawBlade, SawBladeShot>
{
    private readonly ITharnWorld _physics;

    public SawBladeShotSystem(ITharnWorld physics)
    {
        _physics = physics;
        CanRollback = false;
    }

    public override void Process(Ecs.Entity entity, ref SawBlade blade, ref SawBladeShot shot)
    {
        // SawBladeChargeSystem counts the charge by the old IsActive before it copies the new one.
        // On release, a full blade is therefore inactive and still at 1; one pass later,
        // discharging could have taken it below 1.
        if (blade.IsActive || blade.ChargeNormalized < 1) return;

        var random = State.Random!.Shots;
        // Seeded before AddOscillation receives it, so that its numbers there depend on this shot
        // and not on earlier use.
        random.Seed(shot.RandomSeed);
        ref var projectile = ref World.GetTable<Projectile>().FindComponent(entity);
        // An id of 0 makes SawBladeSpawnSystem supply the next blade.
        if (State.WorldState.WeaponSawBlade[projectile.WeaponId] is { } weapon) weapon.SawProjectileId = 0;

        var rules = State.RuleBook.DropTeamProjectile[projectile.DropTeamId]!;
        projectile.Speed = rules.ProjectileSpeed * (State.WorldState.EffectModifiers[projectile.OwnerId]?.ProjectileSpeedMultiplier ?? 1);
        projectile.RemainingLifespan = rules.ProjectileLifeDuration;
        projectile.Direction = Vectors.Normalize(FindAimPoint(projectile) - projectile.Position);

        // SawBladeChargeSystem destroys a blade that its weapon no longer names; without this
        // component the thrown one escapes that query.
        World.GetTable<SawBlade>().Delete(entity);
        World.GetTable<SawBladeShot>().Delete(entity);
        World.GetTable<DestroyOnStop>().AddDefaultComponent(entity);
        World.GetTable<ProjectileOscillation>().AddOscillation(entity, random);
        if (IsServer) MakeDangerous(entity, shot.PerkId);
    }

    private void MakeDangerous(Ecs.Entity entity, uint perkId)
    {
        var perk = State.RuleBook.DropTeamSawBladeShotPerk[perkId]!;
        World.GetTable<SphereDamagePeriodic>().Delete(entity);
        World.GetTable<SphereDamageConstant>().AddComponent(
            entity, new SphereDamageConstant { Radius = perk.DamageRadius, Damage = perk.Damage, DamageTypeIndex = perk.DamageTypeIndex });
        if (perk.OnHitEffectId != 0)
            World.GetTable<EffectOnTharnHit>().AddComponent(entity, new EffectOnTharnHit { EffectId = perk.OnHitEffectId });
    }

    private Vector3 FindAimPoint(in Projectile projectile)
    {
        var aim = State.WorldState.WeaponTransform[projectile.WeaponId]!;
        var range = State.RuleBook.DropTeamWeapon[projectile.DropTeamId]!.Range;
        return PhysicsUtils.IgnoreSelfRaycast<IgnoreAlliedSummons>(
            _physics, State, projectile.OwnerId, aim.Point, aim.Direction, range, LayerIds.HitScanMask, out var hit)
            ? hit.Point
            : aim.Point + aim.Direction * range;
    }
}
