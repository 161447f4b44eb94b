/*
 * Covers weapons that need more than a flying projectile: damage scaled by charge, a refilling
 * magazine, leaping arcs and beams. The classes don't call one another; a weapon lists the ones
 * that it needs, and their Fill methods add separate rows to the same entity. Apart from the beam,
 * whose row alone is the message, they copy attributes or defaults into that row and leave all
 * calculation to whoever reads it.
 */
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;
using Tharn.Settings.Common;

namespace Tharn.Settings.Weapons;

/// <summary>Damage that depends on how full the charge is.</summary>
public sealed class WeaponChargeDamageMultiplierSettings : WeaponSettingsBase
{
    public FloatParameter DamageMultiplier = new("parameters/acc_dmg_k1", 2);
    public FloatParameter DamageChargeMultiplier = new("parameters/acc_dmg_k2", 1);
    /// <summary>
    /// Both limits default to 1, so a weapon that sets only acc_dmg_k1 and acc_dmg_k2 gets a range
    /// with the single value 1. To let the charge matter, its attributes have to widen the range as
    /// well.
    /// </summary>
    public FloatParameter MinDamageMultiplier = new("parameters/acc_dmg_kmin", 1);
    public FloatParameter MaxDamageMultiplier = new("parameters/acc_dmg_kmax", 1);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddDropTeamDamageModifierByCharge();
        DamageMultiplier.ResolveValue(ruleBook, bundle, ref row.DamageMultiplier);
        // Mind the names: the parameter says Charge, the field that it fills says Change.
        DamageChargeMultiplier.ResolveValue(ruleBook, bundle, ref row.DamageChangeMultiplier);
        MinDamageMultiplier.ResolveValue(ruleBook, bundle, ref row.MinDamageMultiplier);
        MaxDamageMultiplier.ResolveValue(ruleBook, bundle, ref row.MaxDamageMultiplier);
    }
}

/// <summary>A magazine that refills.</summary>
public sealed class WeaponChargeSettings : WeaponSettingsBase
{
    public BoolParameter IsSharedCharge = new("parameters/acc_shared_pool", true, isOptional: true);
    /// <summary>
    /// Fills ChargingSpeed and counts units per interval, not per second. With the defaults, 1 unit
    /// per interval and room for 10, an empty magazine takes ten intervals to fill.
    /// </summary>
    public IntParameter ChargeReloadPerInterval = new("parameters/acc_reload_per_interval", 1);
    public IntParameter MaxChargeCount = new("parameters/acc_max", 10);
    /// <summary>
    /// Equal to MaxChargeInterval by default, so the interval is fixed at one second unless the
    /// attributes set the two apart. Fill doesn't check that the minimum is the smaller one.
    /// </summary>
    public TimeParameter MinChargeInterval = new("parameters/acc_interval_min", 1);
    public TimeParameter MaxChargeInterval = new("parameters/acc_interval_max", 1);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddDropTeamWeaponCharge();
        IsSharedCharge.ResolveValue(ruleBook, bundle, ref row.IsSharedPool);
        ChargeReloadPerInterval.ResolveValue(ruleBook, bundle, ref row.ChargingSpeed);
        MaxChargeCount.ResolveValue(ruleBook, bundle, ref row.MaxChargeCount);
        MinChargeInterval.ResolveValue(ruleBook, bundle, ref row.MinChargeTicks);
        MaxChargeInterval.ResolveValue(ruleBook, bundle, ref row.MaxChargeTicks);
    }
}

/// <summary>Arcs that leap on from whom they hit.</summary>
public sealed class WeaponTeslaSettings : WeaponSettingsBase
{
    public FloatParameter BounceRadius = new("parameters/bounce_radius", 10);
    public TimeParameter BounceAddTime = new("parameters/bounce_add_time", 0.25);
    /// <summary>
    /// Written to the row as a bare factor; Fill multiplies no damage with it.
    /// </summary>
    public FloatParameter BounceDamageCoef = new("parameters/bounce_damage_coef", 0.85);
    public IntParameter BouncesStart = new("parameters/bounces_start", 1);
    public TimeParameter FirstBounceAddTime = new("parameters/bounce_first_time", 0.25);
    /// <summary>
    /// Has a key of its own, apart from the raycast_damage_type that the direct damage settings
    /// read, so that leaps can count as another type of damage than the first hit.
    /// </summary>
    public DamageTypeParameter BounceDamageType = new("parameters/bounce_damage_type", "tesla_gun_bounce_damage", isOptional: true);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddDropTeamTeslaGun();
        BounceRadius.ResolveValue(ruleBook, bundle, ref row.BounceRadius);
        BounceAddTime.ResolveValue(ruleBook, bundle, ref row.BounceAddTime);
        BounceDamageCoef.ResolveValue(ruleBook, bundle, ref row.BounceDamageCoef);
        BouncesStart.ResolveValue(ruleBook, bundle, ref row.BouncesStart);
        FirstBounceAddTime.ResolveValue(ruleBook, bundle, ref row.FirstBounceAddTime);
        BounceDamageType.ResolveValue(ruleBook, bundle, ref row.BounceDamageTypeIndex);
    }
}

/// <summary>Shots that are a beam.</summary>
public sealed class WeaponLaserSettings : WeaponSettingsBase
{
    /// <summary>
    /// The row carries no values from here: its presence marks the weapon as a beam. The beam's
    /// damage comes from WeaponLaserDirectDamageSettings, which has to be a part of its own.
    /// </summary>
    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle) => entity.AddDropTeamLaser();
}
