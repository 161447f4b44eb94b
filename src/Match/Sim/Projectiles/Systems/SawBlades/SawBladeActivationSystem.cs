using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>Switches saws with the fire button. Runs in the match's tick, before the weapons turn.</summary>
public sealed class SawBladeActivationSystem : ExecutableSystem
{
    public override void Execute(GameState gs) => Activate(gs, null);

    public override void Execute(GameState gs, uint clientId, bool isRollback) => Activate(gs, clientId);

    private static void Activate(GameState gs, uint? onlyOwnerId)
    {
        foreach (var (weaponId, saw) in gs.WorldState.WeaponSawBlade)
        {
            if (gs.WorldState.Weapon[weaponId] is not { } weapon || (onlyOwnerId ?? weapon.OwnerId) != weapon.OwnerId) continue;

            var wasActive = saw.IsActive;
            saw.IsActive = gs.WorldState.Input[weapon.OwnerId] is { FireButtonPressed: true };

            // A saw that runs, or ran a moment ago, swings freely.
            if (wasActive || saw.IsActive) gs.WorldState.EffectModifiers.Insert(weapon.OwnerId).IgnoreWeaponRotationRestrictions = true;
        }
    }
}
