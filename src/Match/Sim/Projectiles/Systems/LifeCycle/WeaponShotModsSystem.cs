using Engine;
using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Common.Projectiles.Systems;

/// <summary>
/// Works out what status effects and perks do to the shots that a weapon is about to fire. Runs in the match's tick after the weapons and
/// before the projectiles.
/// </summary>
public sealed class WeaponShotModsSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        // Both tables hold the same weapons in the same order: they are always added together.
        var shots = gs.WorldState.WeaponShot;
        var allMods = gs.WorldState.WeaponShotMods;
        for (var i = 0; i < shots.Count; i++)
        {
            var (weaponId, shot) = shots.At(i);
            if (shot.ShotsHandled >= shot.ShotsFired) continue;

            var mods = allMods.CmpAt(i);
            mods.Reset();
            var weapon = gs.WorldState.Weapon[weaponId]!;
            ApplyAvatarMods(gs, mods, weapon);
            ApplyEmpoweredShot(gs, mods, weapon, shot);
        }
    }

    public override void Execute(GameState gs, uint clientId, bool isRollback) => Execute(gs);

    private static void ApplyAvatarMods(GameState gs, WeaponShotMods mods, Weapon weapon)
    {
        if (gs.WorldState.EffectModifiers[weapon.OwnerId] is not { } effects) return;

        mods.RangeMultiplier = MathF.Max(mods.RangeMultiplier, effects.WeaponRangeMultiplier);
        mods.RangeFlatBonus = MathF.Max(mods.RangeFlatBonus, effects.AttackRangeIncreaseFlat);
        mods.DispersionIncreaseMultiplierH = MathF.Max(mods.DispersionIncreaseMultiplierH, effects.DispersionIncreaseMultiplierH);
        mods.DispersionIncreaseMultiplierV = MathF.Max(mods.DispersionIncreaseMultiplierV, effects.DispersionIncreaseMultiplierV);
        mods.DispersionDecreaseMultiplierH = MathF.Min(mods.DispersionDecreaseMultiplierH, effects.DispersionDecreaseMultiplierH);
        mods.DispersionDecreaseMultiplierV = MathF.Min(mods.DispersionDecreaseMultiplierV, effects.DispersionDecreaseMultiplierV);
        mods.BonusProjectilesPerShot =
            Math.Max(mods.BonusProjectilesPerShot, Numbers.ToInt32(MathF.Round(effects.AdditionalBulletsPerShot)));
    }

    /// <summary>Range and accuracy grow over a cycle of shots; the last one of each is the empowered shot.</summary>
    private static void ApplyEmpoweredShot(GameState gs, WeaponShotMods mods, Weapon weapon, WeaponShot weaponShot)
    {
        // A cycle of one shot or none has no last shot that could stand out.
        if (gs.RuleBook.DropTeamEmpoweredShotPerk[weapon.StatsId] is not { EmpoweredShotInterval: > 1 } perk) return;

        var progress = weaponShot.ShotsHandled % perk.EmpoweredShotInterval / (perk.EmpoweredShotInterval - 1f);
        mods.RangeMultiplier = MathF.Max(mods.RangeMultiplier, Grow(perk.EmpoweredShotRangeMultiplier));
        mods.DispersionDecreaseMultiplierH = MathF.Min(mods.DispersionDecreaseMultiplierH, Grow(perk.EmpoweredShotDispersionMultiplierH));
        mods.DispersionDecreaseMultiplierV = MathF.Min(mods.DispersionDecreaseMultiplierV, Grow(perk.EmpoweredShotDispersionMultiplierV));
        mods.IsEmpowered = progress >= 1;

        float Grow(float multiplier) => 1 + (multiplier - 1) * progress;
    }
}
