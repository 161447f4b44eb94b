using Tharn.Common.Projectiles.Components;
using Tharn.Sim.Physics;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Explodes projectiles that have stopped; one that then stays in the world explodes again in every tick.</summary>
public sealed class ExplosionOnStopSystem(ITharnWorld physics) : AreaDamageSystem<SphereDamageOnStop>(physics)
{
    public override void Process(Ecs.Entity entity, ref Projectile projectile, ref SphereDamageOnStop area)
    {
        if (projectile.IsStopped) HurtAll(entity, projectile, area.Radius, area.Damage, area.DamageTypeIndex);
    }
}
