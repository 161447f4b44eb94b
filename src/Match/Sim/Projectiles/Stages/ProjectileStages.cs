/*
 * Sorts the projectile systems of a match into three arrays, where the place in an array is the
 * running order. ProjectileSystemGroup walks each from front to back: the first and third once per
 * execution, the second, on the server, once for each distinct lag offset. Moving a system to
 * another array therefore changes how often it runs and which moment of the physics it sees. The
 * systems leave here uninitialised; the group's Init must run before they execute.
 */
using Tharn.Common.Projectiles.Factory;
using Tharn.Common.Projectiles.Systems;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Common.Projectiles;

/// <summary>The projectile systems of a match in the order in which they run.</summary>
internal sealed record ProjectileStages(
    ProjectileSystemBase[] BeforeCompensation,
    ProjectileCompensationSystemBase[] Compensation,
    ProjectileSystemBase[] AfterCompensation)
{
    /// <summary>
    /// Builds new systems on each call, because a system keeps the state and queries of its match,
    /// so two groups must not share a result.
    /// </summary>
    public static ProjectileStages Create(ITharnWorld physics, IEffectFactory effects)
    {
        // The laser activation and both spawn systems share this one instance.
        var factory = new ProjectileFactory();
        // Garbage is collected after each system of the first and last lists, but not between
        // those of the middle one.
        return new ProjectileStages(
            [
                new ProjectileCleanUpSystem(),
                new LaserActivationSystem(factory),
                new LaserSystem(),
                new LaserDamageModifierSystem(),
                new SawBladeChargeSystem(),
                new SawBladeResetSystem(),
                new SawBladeDamageActivationSystem(),
                new SawBladeDamageSystem(),
            ],
            [
                new ProjectileHitScanSystem(physics),
                new BounceSystem(),
                new ProjectileCollisionSystem(),
                new ProjectileFlySystem(),
                new SawBladeHitScanCorrectionSystem(physics),
                new StopOnTouchSystem(physics),
                new ProjectileAccelerationSystem(),
                new PlasmaLanceCollisionSystem(),
                new PlasmaLanceTailSystem(),
                new ProjectileTargetSwitchSystem(physics),
                new ProjectileTargetFollowSystem(),
                new ProjectileOscillationSystem(),
                new ProjectileBallisticSystem(),
                new FlameDamageSystem(physics),
                new ExplosionOnStopSystem(physics),
                new SphereDamagePeriodicSystem(physics),
                new PoisonDamageSystem(physics),
                new PlasmaLanceDamageSystem(physics),
                new VariableExplosionOnStopSystem(physics),
            ],
            [
                new LaserMineSystem(physics),
                new ElectricArcEmitterSpawnSystem(),
                new BulletDamageSystem(),
                new NailGunMineSpawnSystem(),
                new EffectOnTharnHitSystem(effects),
                new WeaponHitStackSystem(),
                new ProjectileSpawnSystem(factory),
                new SawBladeSpawnSystem(factory),
            ]);
    }
}
