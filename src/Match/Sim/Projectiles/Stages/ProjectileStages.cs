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
    public static ProjectileStages Create(ITharnWorld physics, IEffectFactory effects)
    {
        var factory = new ProjectileFactory();
        return new ProjectileStages(
            [
                new ProjectileCleanUpSystem(),
            ],
            [
                new BounceSystem(),
                new ProjectileCollisionSystem(),
                new ProjectileFlySystem(),
                new StopOnTouchSystem(physics),
                new ProjectileAccelerationSystem(),
                new ProjectileTargetSwitchSystem(physics),
                new ProjectileTargetFollowSystem(),
                new ProjectileOscillationSystem(),
                new ProjectileBallisticSystem(),
            ],
            [
                new ProjectileSpawnSystem(factory),
            ]);
    }
}
