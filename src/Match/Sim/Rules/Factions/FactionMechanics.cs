/*
 * Turns the authored mechanic of a faction into rows of the rule book. The asset holds a list of
 * parts, and the Fill of each part adds one row of its own kind to the entity it is given, then
 * resolves its settings into the fields of that row. A setting pairs a catalog key with a default,
 * and times are authored in seconds but stored as ticks. Parts share no state, and most copy their
 * settings one to one; only the rage part calculates, as its row holds shares of a bar instead of
 * damage points.
 */
using Engine;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;
using Tharn.Settings.Common;

namespace Tharn.Settings.FactionMechanic;

/// <summary>Base of what a faction gives its creatures.</summary>
public abstract class FactionMechanicSettingsBase : RulebookSettingsBase;

/// <summary>The mechanic of a faction, made of its parts in authored order.</summary>
public sealed class FactionMechanicSettings : Asset
{
    public FactionMechanicSettingsBase[] Parts = [];

    /// <summary>
    /// Answers the array itself and not a copy, so a caller that changes it changes the asset. With
    /// no parts authored it is empty, not null.
    /// </summary>
    public FactionMechanicSettingsBase[] GetAllSettings() => Parts;
}

/// <summary>A second pool of health that softens hits and mends the creature.</summary>
public sealed class FactionMechanicArmorSettings : FactionMechanicSettingsBase
{
    /// <summary>
    /// Fills a resistance field and is negative by default, while the carapace below fills a damage
    /// multiplier with a positive 0.5. Don't carry numbers over from one to the other.
    /// </summary>
    public MultiplierParameter ArmorDamageMultiplier = new("parameters/ArmorResistValue", -0.5);
    public FloatParameter ArmorMaxHp = new("parameters/ArmorMaxHp", 1000);
    public TimeParameter HealthRegenStart = new("parameters/HealthRegenStartS", 20);
    public TimeParameter HealthRegenInterval = new("parameters/HealthRegenIntervalS", 20);
    public IntParameter HealthRegenPerInterval = new("parameters/HealthRegenPerInterval", 50);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddDropTeamArmor();
        ArmorDamageMultiplier.ResolveValue(ruleBook, bundle, ref row.DamageResistanceMultiplier);
        ArmorMaxHp.ResolveValue(ruleBook, bundle, ref row.MaxArmor);
        HealthRegenStart.ResolveValue(ruleBook, bundle, ref row.RegenDelayTicks);
        HealthRegenInterval.ResolveValue(ruleBook, bundle, ref row.RegenIntervalTicks);
        // The amount for one interval, as authored, although the row's field speaks of ticks. At
        // the defaults that is 50 health with an interval of 20 s.
        HealthRegenPerInterval.ResolveValue(ruleBook, bundle, ref row.HealthRegenPerTick);
    }
}

/// <summary>A shell that grows back.</summary>
public sealed class FactionMechanicCarapaceSettings : FactionMechanicSettingsBase
{
    public MultiplierParameter CarapaceDamageMultiplier = new("parameters/CarapaceResistValue", 0.5);
    public FloatParameter CarapaceStartHP = new("parameters/CarapaceStartHP", 100);
    /// <summary>
    /// The wait before regrowth and the step between portions are separate. At the defaults the
    /// wait is 150 s, and a shell of 100 is worth two portions of 50, one for each 20 s interval.
    /// </summary>
    public TimeParameter CarapaceRegenStart = new("parameters/CarapaceRegenStartS", 150);
    public TimeParameter CarapaceRegenInterval = new("parameters/CarapaceRegenIntervalS", 20);
    public FloatParameter CarapaceRegenPerInterval = new("parameters/CarapaceRegenPerInterval", 50);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddDropTeamCarapace();
        CarapaceDamageMultiplier.ResolveValue(ruleBook, bundle, ref row.DamageMultiplier);
        CarapaceStartHP.ResolveValue(ruleBook, bundle, ref row.InitialHealth);
        CarapaceRegenStart.ResolveValue(ruleBook, bundle, ref row.RegenDelayTicks);
        CarapaceRegenInterval.ResolveValue(ruleBook, bundle, ref row.RegenIntervalTicks);
        CarapaceRegenPerInterval.ResolveValue(ruleBook, bundle, ref row.HealthPerRegenInterval);
    }
}

/// <summary>Hits that are critical by chance.</summary>
public sealed class FactionMechanicCritChanceSettings : FactionMechanicSettingsBase
{
    public FloatParameter CritChance = new("parameters/CritChance", 0.5);
    public FloatParameter CritMultiplier = new("parameters/CritValue", 3);
    /// <summary>
    /// A count of rolls, not a chance or a strength: it ends up in GuaranteedCriticalRollNumber,
    /// next to the chance that decides the ordinary rolls.
    /// </summary>
    public IntParameter CritFailueNumber = new("parameters/CritFailueNumber", 3);
    /// <summary>
    /// This and the next setting are kept apart from CritMultiplier, so that criticals can be tuned
    /// separately against force protection and carapace.
    /// </summary>
    public MultiplierParameter CritForceShieldMultiplier = new("parameters/CritForceShieldValue", 0.33f);
    public MultiplierParameter CritCarapaceMultiplier = new("parameters/CritCaraptionValue", 0.5);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddCriticalChanceRules();
        CritChance.ResolveValue(ruleBook, bundle, ref row.Chance);
        CritMultiplier.ResolveValue(ruleBook, bundle, ref row.Multiplier);
        CritFailueNumber.ResolveValue(ruleBook, bundle, ref row.GuaranteedCriticalRollNumber);
        CritForceShieldMultiplier.ResolveValue(ruleBook, bundle, ref row.ForceProtectionMultiplier);
        CritCarapaceMultiplier.ResolveValue(ruleBook, bundle, ref row.CarapaceMultiplier);
    }
}

/// <summary>A shield that returns whole, some time after it broke or was last hit.</summary>
public sealed class FactionMechanicForceProtectionSettings : FactionMechanicSettingsBase
{
    public FloatParameter ForceProtectionHP = new("parameters/ForceProtectionHP", 1000);
    /// <summary>
    /// Two waits that are tuned apart: this one fills the full regeneration cooldown, the next one
    /// the cooldown that counts time without damage. They are equal by default, so a difference
    /// shows only once one of them is changed.
    /// </summary>
    public TimeParameter ForceProtectionFullCooldown = new("parameters/ForceProtectionFullCooldownS", 120);
    public TimeParameter ForceProtectionNoDamageCooldown = new("parameters/ForceProtectionNoDamageCooldownS", 120);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddDropTeamForceProtection();
        ForceProtectionHP.ResolveValue(ruleBook, bundle, ref row.MaxHealth);
        ForceProtectionFullCooldown.ResolveValue(ruleBook, bundle, ref row.FullRegenCooldownTicks);
        ForceProtectionNoDamageCooldown.ResolveValue(ruleBook, bundle, ref row.NoDamageRegenCooldownTicks);
    }
}

/// <summary>Enough damage marks the target, and the marked takes more.</summary>
public sealed class FactionMechanicMarkSettings : FactionMechanicSettingsBase
{
    public MultiplierParameter MarkDamageMultiplier = new("parameters/MarkDamageMod", 2);
    public MultiplierParameter MarkCarapaceDamageMultiplier = new("parameters/MarkCarapaceDamageMod", 2);
    /// <summary>
    /// The threshold and the decay below are both points of damage and go into the row unchanged,
    /// unlike those of the rage part. With both at 3000, one interval's decay is as large as the
    /// whole threshold.
    /// </summary>
    public FloatParameter MarkDamageCount = new("parameters/MarkDamageCount", 3000);
    public FloatParameter MarkRemovePerInterval = new("parameters/MarkRemovePerInterval", 3000);
    public TimeParameter MarkTimeOutInterval = new("parameters/MarkTimeOutIntervalS", 15);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var row = entity.AddDropTeamMark();
        MarkDamageMultiplier.ResolveValue(ruleBook, bundle, ref row.MarkDamageMultiplier);
        MarkCarapaceDamageMultiplier.ResolveValue(ruleBook, bundle, ref row.MarkCarapaceDamageMultiplier);
        MarkDamageCount.ResolveValue(ruleBook, bundle, ref row.DamageToTrigger);
        MarkRemovePerInterval.ResolveValue(ruleBook, bundle, ref row.DamageDecayPerInterval);
        MarkTimeOutInterval.ResolveValue(ruleBook, bundle, ref row.MarkTimeOutTicks);
    }
}

/// <summary>Damage that the creature deals fills a bar; a full bar makes it hit harder for a time.</summary>
public sealed class FactionMechanicRageSettings : FactionMechanicSettingsBase
{
    /// <summary>
    /// The damage that fills the whole bar. It is not stored itself but is the divisor for the two
    /// shares worked out in Fill.
    /// </summary>
    public FloatParameter RageDamageCount = new("parameters/RageDamageCount", 1000);
    public TimeParameter RageDuration = new("parameters/RageDurationS", 90);
    public TimeParameter RageStartRemove = new("parameters/RageStartRemoveS", 60);
    public TimeParameter RageRemoveInterval = new("parameters/RageRemoveIntervalS", 20);
    public MultiplierParameter RageDamageMultiplier = new("parameters/RageDamageBonusMod", 3);
    public MultiplierParameter RageArmorDamageMultiplier = new("parameters/RageDamageBonusArmorMod", 2);
    /// <summary>
    /// Authored in points of damage, so the share it removes also changes when RageDamageCount
    /// does.
    /// </summary>
    public FloatParameter RageRemovePerInterval = new("parameters/RageRemovePerInterval", 100);

    public override void Fill(TableSet ruleBook, Entity entity, uint avatarId, IReadonlyBundle? bundle)
    {
        var rage = entity.AddDropTeamRage();
        RageDuration.ResolveValue(ruleBook, bundle, ref rage.DurationTicks);
        RageStartRemove.ResolveValue(ruleBook, bundle, ref rage.StartRemoveTicks);
        RageRemoveInterval.ResolveValue(ruleBook, bundle, ref rage.RemoveIntervalTicks);
        RageDamageMultiplier.ResolveValue(ruleBook, bundle, ref rage.DamageBoostMultiplier);
        RageArmorDamageMultiplier.ResolveValue(ruleBook, bundle, ref rage.DamageBoostArmorMultiplier);

        // Designers write points of damage, the row holds shares of the bar.
        var damageCount = 0f;
        // The share that one point of damage adds: with the default 1000 it is 1 / 1000 = 0.001,
        // so 1000 points make a full bar. The field is written only if the setting resolves.
        if (RageDamageCount.ResolveValue(ruleBook, bundle, ref damageCount)) rage.ActivationDamageCoefficient = ShareOfBar(1);
        var removed = 0f;
        // Must come after the damage count is resolved, because ShareOfBar reads that variable at
        // the moment of the call. The defaults give 100 / 1000 = 0.1, so a full bar takes ten
        // intervals of 20 s to empty.
        if (RageRemovePerInterval.ResolveValue(ruleBook, bundle, ref removed)) rage.RemovePerInterval = ShareOfBar(removed);

        // A count of zero or less gives 0 instead of a division by zero or a negative share. With
        // such a count, damage adds nothing to the bar and the decay takes nothing away.
        float ShareOfBar(float damage) => damageCount < float.Epsilon ? 0 : damage / damageCount;
    }
}
