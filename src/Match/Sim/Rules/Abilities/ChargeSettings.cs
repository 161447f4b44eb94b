/*
 * Writes the rows of a charge in two stages. The first has damage that changes linearly over its
 * length and effects that drive the creature forward; the second has one fixed damage and a
 * knockback. A speed threshold and a time are stored for ending the charge early. The public
 * fields are fallbacks for catalog attributes.
 */
using static Tharn.Common.AbilityStage;
using static Tharn.Common.EffectTargetType;

namespace Tharn.Sim.Rules;

/// <summary>Runs ahead without stopping, rams whoever is in the way and strikes hard at the end.</summary>
public sealed class ChargeSettings : AbilitySettings
{
    public float HitRadius = 8;
    public float LastHitRadius = 10;
    /// <summary>
    /// StartDamage and FinishDamage bound the first stage, while LastDamage applies to the second.
    /// </summary>
    public float StartDamage = 1000;
    public float FinishDamage = 2000;
    public float LastDamage = 3000;
    public float Period = 0.5f;

    /// <summary>Slower than this for that long, and the charge is over.</summary>
    public float MinSpeedThreshold = 5;
    public float SpeedBelowThresholdDurationS = 0.2f;

    public override AbilityType Type => AbilityType.Charge;

    public override AbilityKind Kind => AbilityKind.TwoStagesAuto;

    public override string DamageType => "charge_dmg";

    protected override void OnFillRulebook(AbilityRulesBuilder builder)
    {
        var charge = builder.Ability.AddChargeAbilityRules();
        charge.MinSpeedPerTickThreshold = builder.GetFloatPerTick(MinSpeedThreshold, "abilityparameters/CarnoMinSpeedThreshold");
        charge.SpeedBelowThresholdDurationTicks =
            builder.GetTicks(SpeedBelowThresholdDurationS, "abilityparameters/CarnoSpeedBelowThresholdDurationS");
        var hits = builder.Ability.AddPeriodicSphereHitAbilityRules();
        hits.FirstStageRadius = builder.GetFloat(HitRadius, "abilityparameters/CarnoChargeHitRadius");
        hits.SecondStageRadius = builder.GetFloat(LastHitRadius, "abilityparameters/CarnoLastHitRadius");
        // One period is stored for both stages, next to their separate radii.
        hits.PeriodTicks = builder.GetTicks(Period, "abilityparameters/CarnoLastHitPeriod");
        // This overload derives the change per tick from FirstStageTicks. A longer stage makes the
        // damage grow more slowly but leaves its final value alone.
        builder.AddLinearDamageOnHit(
            FirstStage,
            builder.GetFloat(StartDamage, "abilityparameters/CarnoChargeStartDamage"),
            builder.GetFloat(FinishDamage, "abilityparameters/CarnoChargeFinalDamage"));
        builder.AddDamageOnHit(SecondStage, LastDamage, "abilityparameters/CarnoLastHitDamage");

        // This effect and the two below have durations of their own, so a new stage length in the
        // catalog does not change them.
        builder.AddEffectOnStageEnter(FirstStage, EffectType.DontStop).SetDurationS(6, "abilityparameters/CarnoDontStopDuration");
        builder.AddEffectOnStageEnter(FirstStage, EffectType.RotationSpeed)
            .SetDurationS(6, "abilityparameters/CarnoRotationModDuration")
            .Constant.SetValue(-0.7f, "abilityparameters/CarnoRotationModValue");
        // From 0.5 to 2 at 0.5 per second takes 3 seconds, half of the effect's duration.
        builder.AddEffectOnStageEnter(FirstStage, EffectType.Haste)
            .SetDurationS(6, "abilityparameters/CarnoHasteDuration")
            .Linear.SetStartValue(0.5f, "abilityparameters/CarnoHasteInitValue")
            .Linear.SetEndValue(2, "abilityparameters/CarnoHasteFinalValue")
            .Linear.SetValueChangePerS(0.5f, "abilityparameters/CarnoHasteValueChangePerS");
        // Hits in the first stage only do damage; nobody is thrown back before the second.
        builder.AddEffectOnHit(SecondStage, EffectType.KnockBack, Enemy)
            .SetDurationS(1, "abilityparameters/CarnoKnockbackDuration")
            .Constant.SetValue(2, "abilityparameters/CarnoKnockbackInitValue");
    }
}
