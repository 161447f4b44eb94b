/*
 * Looks for active lasers without a beam and lets the factory spawn one for each. A laser whose
 * beam still exists is skipped, so a run in every tick adds no second beam.
 */
using Tharn.Common.Projectiles.Components;
using Tharn.Common.Projectiles.Factory;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Gives every laser that is switched on its beam.</summary>
public sealed class LaserActivationSystem(IProjectileFactory factory) : ProjectileSystemBase
{
    protected override void OnExecute()
    {
        foreach (var (weaponId, laser) in State.WorldState.Laser)
        {
            if (!laser.IsActive || HasBeam(weaponId)) continue;

            factory.SpawnLaser(State, weaponId, State.WorldState.Weapon[weaponId]!, laser, IsServer, ClientId);
        }
    }

    private bool HasBeam(uint weaponId)
    {
        // A beam is matched by the weapon id in its Projectile; a Laser entry whose entity has no
        // Projectile counts as no beam.
        var beams = World.GetTable<Components.Laser>();
        var projectiles = World.GetTable<Projectile>();
        for (var i = 0; i < beams.Count; i++)
        {
            ref readonly var projectile = ref projectiles.FindComponent(beams.EntityAt(i), out var found);
            if (found && projectile.WeaponId == weaponId) return true;
        }

        return false;
    }
}
