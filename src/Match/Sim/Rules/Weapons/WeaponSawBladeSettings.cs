/*
 * Sets up a blade that is charged, flies out and returns. Fill first pins three fields of the
 * basic projectile row, which a blade can't leave to attributes, and then fills the blade's own
 * row. Most values go straight into their fields; the discharge speed is derived from two times,
 * which makes the order of those steps matter.
 */
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;
using Tharn.Settings.Common;

namespace Tharn.Settings.Weapons;

/// <summary>A blade that flies out, the further the longer it was charged, and comes back.</summary>
public sealed class WeaponSawBladeSettings : WeaponSettingsBase
{
    public FloatParameter MinMeleeDamage = new("parameters/dps_min", 100);
    /// <summary>
    /// Also the key of the beam's DamagePerSecond, but read there as a SpeedParameter and here as a
    /// plain number.
    /// </summary>
    public FloatParameter MaxMeleeDamage = new("parameters/dps_max", 500);
    public FloatParameter DamageRadius = new("parameters/DamageRadius", 5);
    public TimeParameter DamagePeriod = new("parameters/DamagePeriodT", 0.5);
    public DamageTypeParameter DamageType = new("parameters/damage_type", "saw_blade_dmg", isOptional: true);
    public TimeParameter FullChargeTime = new("parameters/SawBladesChargeT", 3);
    public TimeParameter FullDisChargeTime = new("parameters/SawBladesDisChargeT", 1);
    public FloatParameter MaxMeleeRange = new("parameters/MaxMeleeRange", 50);
    public FloatParameter HitScanBonusRange = new("parameters/HitScanBonusRange", 10);
    public FloatParameter AngularInterpolationK = new("parameters/AngularInterp", 0.2);
    public FloatParameter HitScanInterpolationK = new("parameters/HitScanInterp", 0.07);
    public FloatParameter MaxBonusRangeFromRotation = new("parameters/MaxBonusRangeFromRotation", 10, isOptional: true);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        // Fixed values instead of attributes: one blade per shot, predicted, and not destroyed
        // when it stops, since it still has to come back. This part has to follow
        // WeaponProjectileSettings, which resolves IsPredicted and ProjectilesPerShot into the
        // same kind of row.
        var projectile = entity.AddDropTeamProjectile();
        projectile.DestroyOnStop = false;
        projectile.IsPredicted = true;
        projectile.ProjectilesPerShot = 1;

        var blade = entity.AddDropTeamSawBlade();
        MinMeleeDamage.ResolveValue(ruleBook, bundle, ref blade.MinMeleeDamage);
        MaxMeleeDamage.ResolveValue(ruleBook, bundle, ref blade.MaxMeleeDamage);
        DamageRadius.ResolveValue(ruleBook, bundle, ref blade.DamageRadius);
        DamagePeriod.ResolveValue(ruleBook, bundle, ref blade.DamagePeriodTicks);
        DamageType.ResolveValue(ruleBook, bundle, ref blade.DamageTypeIndex);
        FullChargeTime.ResolveValue(ruleBook, bundle, ref blade.FullChargeTicks);

        // At least 1: a blade that discharged more slowly than it charged would never discharge at all.
        var dischargeTicks = blade.FullChargeTicks;
        // Starts from the charge time, so FullChargeTime must be resolved before it; if nothing is
        // written here, the blade discharges as fast as it charges.
        FullDisChargeTime.ResolveValue(ruleBook, bundle, ref dischargeTicks);
        // Units of charge lost per tick. By default 3 seconds are 60 ticks and 1 second is 20,
        // which gives 60 / 20 = 3. A discharge time of 0 is caught before the division and gives
        // 1.
        blade.DischargeSpeedPerTick = dischargeTicks == 0 ? 1 : Math.Max(1, blade.FullChargeTicks / dischargeTicks);

        MaxMeleeRange.ResolveValue(ruleBook, bundle, ref blade.MaxMeleeRange);
        HitScanBonusRange.ResolveValue(ruleBook, bundle, ref blade.HitScanBonusRange);
        AngularInterpolationK.ResolveValue(ruleBook, bundle, ref blade.AngularInterpolationK);
        HitScanInterpolationK.ResolveValue(ruleBook, bundle, ref blade.HitScanInterpolationK);
        MaxBonusRangeFromRotation.ResolveValue(ruleBook, bundle, ref blade.MaxBonusRangeFromRotation);
    }
}
