/*
 * Turns the mounts of a creature's weapons to where it aims and hands the first weapon's angles,
 * in radians, to the body's motion. Across all its shown weapons it sums the shots fired and
 * compares the sum with the one kept per avatar index from the last update.
 */
using Client.Creatures;
using Engine;
using Tharn.Net.Gameplay;

namespace Client.Battle;

/// <summary>Turns the weapons, and lets them kick.</summary>
internal sealed class AvatarGunsUpdater(int bodyCount)
{
    private readonly int[] _shots = new int[bodyCount];

    public void OnUpdate(GameStateModel gsm, in PlayerModel player, in TharnBodyData data)
    {
        var weapons = player.Weapons;
        var motion = data.Body!.GetComponent<TharnMotion>();
        var shots = 0;
        for (var index = 0; index < Math.Min(weapons.Count, data.Weapons.Count); index++)
        {
            ref var weapon = ref weapons[index];
            var behaviour = data.Weapons[index];
            var isVisible = player.IsShown;
            behaviour.SetVisibility(isVisible);
            // Counted before the visibility check, so shots fired while hidden enter the stored
            // sum and cause no late kick.
            shots += gsm.GameState.WorldState.WeaponShot[weapon.WeaponId]?.ShotsFired ?? 0;
            if (!isVisible || behaviour.MountPoint is not { } mount) continue;
            if (weapon.CanShoot) mount.SetRotation(weapon.LeverAngleY, weapon.GunAngleX);
            else mount.ResetRotation();
            if (index > 0) continue;
            var (yaw, pitch) = weapon.CanShoot ? (weapon.LeverAngleY, -weapon.GunAngleX) : (0, 0);
            motion?.Aim(yaw * Vectors.RadiansPerDegree, pitch * Vectors.RadiansPerDegree);
        }

        // A stored 5 and a new 7 give one kick, not two; a lower sum gives none and is simply
        // stored.
        if (shots > _shots[player.AvatarIndex]) motion?.Shoot();
        _shots[player.AvatarIndex] = shots;
    }
}
