/*
 * While a match is in progress, has the factory spawn a blade for each saw weapon without one.
 */
using Tharn.Common.Projectiles.Factory;
using Tharn.Sim.Systems;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Gives every saw weapon that has none its blade.</summary>
public sealed class SawBladeSpawnSystem : ProjectileSystemBase
{
    private readonly IProjectileFactory _factory;

    public SawBladeSpawnSystem(IProjectileFactory factory)
    {
        _factory = factory;
        CanRollback = false;
    }

    protected override void OnExecute()
    {
        if (!SingletonUtils.MatchInProgress(State)) return;

        foreach (var (weaponId, saw) in State.WorldState.WeaponSawBlade)
        {
            // The id is 0 again after SawBladeShotSystem has thrown the blade, so the weapon then
            // gets another.
            if (saw.SawProjectileId != 0) continue;

            _factory.SpawnSaws(State, weaponId, State.WorldState.Weapon[weaponId]!, saw, IsServer, ClientId);
        }
    }
}
