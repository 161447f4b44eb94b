/*
 * Blends each target's damage between a centre and a border value by its horizontal distance, so
 * height affects only whether the search finds it.
 */
using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>As <see cref="ExplosionOnStopSystem"/>, but how much a target suffers depends on its distance.</summary>
public sealed class VariableExplosionOnStopSystem(ITharnWorld physics) : AreaDamageSystem<SphereVariableDamageOnStop>(physics)
{
    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref SphereVariableDamageOnStop area)
    {
        if (!projectile.IsStopped) return;

        foreach (var target in FindTargets(projectile, area.Radius))
        {
            if (PresentState.WorldState.CTransform[target.MainTargetId] is { } transform)
            {
                var distance = MathF.Sqrt(Vectors.HorizontalDistanceSquared(transform.Position, projectile.Position));
                // A target at or beyond the radius gets share 1, which also avoids dividing by a
                // zero radius. With radius 4, distance 1, centre damage 100 and border damage 20,
                // the share is 0.25 and the damage 80.
                var share = distance < area.Radius ? distance / area.Radius : 1;
                var damage = float.Lerp(area.DamageInCenter, area.DamageAtBorder, share);
                Hurt(entity, target, damage, area.DamageTypeIndex);
            }
            else
            {
                // Without a transform there is no distance to measure, so the border damage
                // applies; this path adds no TharnHit.
                DamageUtils.CreateDamage(
                    PresentState, projectile.OwnerId, target.DamageTargetId, area.DamageAtBorder, area.DamageTypeIndex, 0, 0);
            }
        }
    }
}
