using Engine;
using Tharn.Common.WorldState;
using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>Turns the weapons to what their owner looks at, above it by as much as the shot will fall.</summary>
public sealed class WeaponRotationSystem(ITharnWorld world) : ExecutableSystem
{
    private const float MinSpeed = 0.001f;

    public override void Execute(GameState gs)
    {
        if (SingletonUtils.MatchEnded(gs)) return;
        foreach (var (id, weapon) in gs.WorldState.Weapon)
        {
            if (FindMount(gs, weapon) is { } mount) Aim(gs, weapon, gs.WorldState.WeaponTransform[id]!, mount);
        }
    }

    public override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        if (SingletonUtils.MatchEnded(gs)) return;
        foreach (var (id, weapon) in gs.WorldState.Weapon)
        {
            if (FindMount(gs, weapon) is not { } mount || gs.WorldState.WeaponTransform[id] is not { } transform) continue;
            if (weapon.OwnerId == clientId) Aim(gs, weapon, transform, mount);
            else transform.Point = mount.WeaponPosition;
        }
    }

    private IMountPoint? FindMount(GameState gs, Weapon weapon)
    {
        var bodyIndex = gs.WorldState.Avatar[weapon.OwnerId]?.BodyIndex ?? -1;
        if (bodyIndex < 0 || bodyIndex >= world.Tharns.Count) return null;
        var mounts = world.Tharns[bodyIndex].MountPoints;
        return weapon.WeaponIndex < mounts.Count ? mounts[weapon.WeaponIndex] : null;
    }

    private static void Aim(GameState gs, Weapon weapon, WeaponTransform transform, IMountPoint mount)
    {
        var mods = gs.WorldState.EffectModifiers[weapon.OwnerId];
        var aim = gs.WorldState.Input[weapon.OwnerId]!.LookPoint;
        if (gs.RuleBook.DropTeamProjectileBallistic[weapon.StatsId] is { } ballistic
            && gs.RuleBook.DropTeamProjectile[weapon.StatsId] is { ProjectileSpeed: >= MinSpeed } projectile)
        {
            aim = RaiseAim(aim, mount.WeaponPosition, projectile.ProjectileSpeed, ballistic.GravityPerTick, mods);
        }

        transform.CanShoot = mount.LookAt(aim) || mods is { IgnoreWeaponRotationRestrictions: true };
        if (!transform.CanShoot) mount.ResetRotation();
        transform.Point = mount.WeaponPosition;
        transform.Direction = mount.WeaponDirection;
        transform.GunAngleX = mount.GunAngleX;
        transform.LeverAngleY = mount.LeverAngleY;
    }

    private static Vector3 RaiseAim(Vector3 aim, Vector3 origin, float speed, float gravity, EffectModifiers? mods)
    {
        if (mods is not null)
        {
            speed *= mods.ProjectileSpeedMultiplier;
            gravity += mods.ProjectileGravityFlat;
        }

        var distance = Vector3.Distance(aim, origin);
        var velocity = Vectors.Normalize(aim - origin) * speed;
        velocity.Y += gravity * (distance / speed) * 0.5f;
        return origin + Vectors.Normalize(velocity) * distance;
    }
}
