/*
 * Turns the new projectiles' direction away from the straight line to which an earlier builder set
 * them. BallisticBuilder raises the aim against gravity, DispersionBuilder then spreads the shot
 * around that raised direction. Both change the base values in place, so the origin, direction and
 * speed must already be filled in.
 */
using Engine;
using Tharn.Common.Projectiles.Components;
using Tharn.Sim;

namespace Tharn.Common.Projectiles.Factory;

/// <summary>Falls on its way, and is therefore aimed higher.</summary>
internal sealed class BallisticBuilder : IProjectileBuilder
{
    private const float Negligible = 0.00001f;

    /// <summary>
    /// Only the weapon's own gravity decides here; the owner's flat modifier is added when the shot
    /// is built.
    /// </summary>
    public bool IsApplicable(GameState gs, in WeaponData data) =>
        gs.RuleBook.DropTeamProjectileBallistic[data.DropTeamWeaponId] is { } rules && MathF.Abs(rules.GravityPerTick) > Negligible;

    public void BuildProjectiles(GameState gs, in WeaponData data, int count, Ecs.Entity[] entities, Projectile[] projectiles)
    {
        var gravity = gs.RuleBook.DropTeamProjectileBallistic[data.DropTeamWeaponId]!.GravityPerTick
            + (gs.WorldState.EffectModifiers[data.OwnerId]?.ProjectileGravityFlat ?? 0);
        // The weapon must have a shot entry in the world state by now, for it holds the point
        // aimed at.
        var target = gs.WorldState.WeaponShot[data.WeaponId]!.TargetPosition;
        var table = gs.Projectiles!.GetTable<ProjectileBallistic>();
        for (var i = 0; i < count; i++)
        {
            ref var projectile = ref projectiles[i];
            var way = target - projectile.Origin;
            // At speed 2 a target 60 away takes 30 ticks. With gravity 0.02 the lift is 0.02 * 30
            // * 0.5 = 0.3 per tick.
            var flightTicks = way.Length() / projectile.Speed;

            // Half of the speed that gravity takes on the way: the arc comes down again near the target.
            var velocity = Vectors.Normalize(way) * projectile.Speed + Vector3.UnitY * (gravity * flightTicks * 0.5f);
            // The lift adds to the speed instead of being taken from it, so the way towards the
            // target still takes the computed ticks.
            projectile.Speed = velocity.Length();
            projectile.Direction = Vectors.Normalize(velocity);
            // Flight must use the same modified gravity as the aim, or the arc would miss the
            // target.
            table.AddComponent(entities[i], new ProjectileBallistic { GravityPerTick = gravity });
        }
    }
}

/// <summary>Spreads the projectiles of a shot, at random or evenly, on each axis for itself.</summary>
internal sealed class DispersionBuilder : IProjectileBuilder
{
    /// <summary>
    /// One axis with a spread is enough; the other then gets a width of tan(0) = 0.
    /// </summary>
    public bool IsApplicable(GameState gs, in WeaponData data) =>
        gs.RuleBook.DropTeamProjectileDispersion[data.DropTeamWeaponId] is { } rules
        && (rules.HalfHorizontalDispersionRad > 0 || rules.HalfVerticalDispersionRad > 0);

    public void BuildProjectiles(GameState gs, in WeaponData data, int count, Ecs.Entity[] entities, Projectile[] projectiles)
    {
        var rules = gs.RuleBook.DropTeamProjectileDispersion[data.DropTeamWeaponId]!;
        var (horizontal, vertical) = data.Mods is { } mods
            ? (mods.DispersionIncreaseMultiplierH * mods.DispersionDecreaseMultiplierH,
                mods.DispersionIncreaseMultiplierV * mods.DispersionDecreaseMultiplierV)
            : (1, 1);
        // The tangent turns the half angle into a sideways offset at distance one, which fits a
        // direction of length one.
        var width = MathF.Tan(rules.HalfHorizontalDispersionRad * horizontal);
        var height = MathF.Tan(rules.HalfVerticalDispersionRad * vertical);
        var isFanWide = rules.HorizontalDispersionIsEven && count > 1;
        var isFanHigh = rules.VerticalDispersionIsEven && count > 1;
        for (var i = 0; i < count; i++)
        {
            // Drawn also when unused: the draws of later traits must not depend on the spread.
            var random = gs.Random!.Shots.InDisc();
            // Five projectiles get -0.5, -0.25, 0, 0.25 and 0.5. A single one would divide by
            // zero, and takes the random offset instead.
            var inFan = count > 1 ? i / (count - 1f) - 0.5f : 0;
            var x = width * (isFanWide ? inFan : random.X);
            var y = height * (isFanHigh ? inFan : random.Y);
            ref var direction = ref projectiles[i].Direction;
            // The offset is turned into the frame of the flight direction, and the sum is
            // normalised because Speed alone holds the length of a step.
            direction = Vectors.Normalize(direction + Vector3.Transform(new Vector3(x, y, 0), Rotations.Look(direction, Vector3.UnitY)));
        }
    }
}
