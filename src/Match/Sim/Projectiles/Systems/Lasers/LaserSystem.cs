using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Puts each beam back on its weapon's muzzle, or ends it when the laser is off.</summary>
public sealed class LaserSystem : ProjectileDataSystemBase<Projectile>
{
    public override void Process(Ecs.Entity entity, ref Projectile projectile)
    {
        if (State.WorldState.Laser[projectile.WeaponId] is not { IsActive: true })
        {
            World.DestroyEntity(entity);
            return;
        }

        var aim = State.WorldState.WeaponTransform[projectile.WeaponId]!;
        var rules = State.RuleBook.DropTeamWeapon[projectile.DropTeamId]!;
        projectile.Origin = projectile.Position = aim.Point + aim.Direction * rules.NozzleOffset;
        projectile.Direction = aim.Direction;
        projectile.IsStopped = false;

        // Enough for one step: the beam is put back before it can run out.
        projectile.RemainingLifespan = 2;
    }

    protected override void InitQuery(IEntityQuery query)
    {
        base.InitQuery(query);
        query.Include<Components.Laser>();
    }
}
