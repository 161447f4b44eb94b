/*
 * Writes the base values with which a shot begins, either as flying projectiles or as beams. Both
 * builders overwrite whole elements of the array, so they must run before the builders that adjust
 * speed, direction or lifespan. Owned supplies the identity that the two kinds share, and marker
 * components tell the systems how the projectile behaves on a hit or a stop.
 */
using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Systems;
using Tharn.Sim;

namespace Tharn.Common.Projectiles.Factory;

/// <summary>Everything that flies out of a muzzle: place, direction, speed and lifespan.</summary>
internal sealed class ProjectileBuilder : IProjectileBuilder
{
    public bool IsApplicable(GameState gs, in WeaponData data) => data.ProjectileRules is not null;

    public void BuildProjectiles(GameState gs, in WeaponData data, int count, Ecs.Entity[] entities, Projectile[] projectiles)
    {
        var rules = data.ProjectileRules!;
        // An owner without effect modifiers fires at the speed of the rules.
        var speed = rules.ProjectileSpeed * (gs.WorldState.EffectModifiers[data.OwnerId]?.ProjectileSpeedMultiplier ?? 1);
        float lifespan = rules.ProjectileLifeDuration;

        // A longer range is more ticks of flight at this speed.
        if (data.Mods is { } mods) lifespan = mods.RangeMultiplier * (mods.RangeFlatBonus / speed + lifespan);

        var aim = data.WeaponTransform;
        var muzzle = aim.Point + aim.Direction * data.WeaponRules.NozzleOffset;
        var projectile = Owned(gs, data);
        projectile.Origin = muzzle;
        projectile.Position = muzzle;
        projectile.Direction = aim.Direction;
        projectile.Speed = speed;
        projectile.RemainingLifespan = Numbers.ToInt32(lifespan);
        // Each element gets its own copy of the struct, which later builders can change one by
        // one. Only the first count elements belong to this shot.
        Array.Fill(projectiles, projectile, 0, count);

        var world = gs.Projectiles!;
        for (var i = 0; i < count; i++)
        {
            // These markers depend on the weapon's rules, whereas a beam gets its own set without
            // asking.
            if (rules.StopsOnCollision) world.GetTable<StopOnCollision>().AddDefaultComponent(entities[i]);
            if (rules.DestroyOnStop) world.GetTable<DestroyOnStop>().AddDefaultComponent(entities[i]);
            if (rules.PerformHitScans) world.GetTable<ProjectileHitScan>().AddDefaultComponent(entities[i]);
        }
    }

    /// <summary>A projectile that knows no more than whose it is.</summary>
    internal static Projectile Owned(GameState gs, in WeaponData data) => new()
    {
        OwnerId = data.OwnerId,
        DropTeamId = data.DropTeamWeaponId,
        WeaponId = data.WeaponId,
        WeaponType = data.WeaponRules.WeaponType,
        OwnerTeamId = gs.WorldState.TeamRef[data.OwnerId]!.TeamId,
    };
}

/// <summary>A beam over the weapon's whole range. <see cref="LaserSystem"/> puts it on the muzzle in every tick.</summary>
internal sealed class LaserBuilder : IProjectileBuilder
{
    public bool IsApplicable(GameState gs, in WeaponData data) => gs.RuleBook.DropTeamLaser[data.DropTeamWeaponId] is not null;

    public void BuildProjectiles(GameState gs, in WeaponData data, int count, Ecs.Entity[] entities, Projectile[] projectiles)
    {
        var world = gs.Projectiles!;
        var owned = Owned(gs, data);
        for (var i = 0; i < count; i++)
        {
            // Position, direction and lifespan stay at zero here, since the beam is placed anew in
            // every tick.
            projectiles[i] = owned;
            world.GetTable<Components.Laser>().AddDefaultComponent(entities[i]);
            world.GetTable<StopOnCollision>().AddDefaultComponent(entities[i]);
            world.GetTable<ProjectileHitScan>().AddDefaultComponent(entities[i]);
        }
    }

    private static Projectile Owned(GameState gs, in WeaponData data)
    {
        var beam = ProjectileBuilder.Owned(gs, data);
        // Speed is distance per tick and the ray covers the path of one tick, so this makes the
        // ray as long as the weapon's range.
        beam.Speed = data.WeaponRules.Range;
        return beam;
    }
}
