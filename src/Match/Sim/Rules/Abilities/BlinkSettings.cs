/*
 * Combines the rows of a charge and of a periodic sphere hit with a row of its own for distance,
 * turning and collision. The movement effects last for the first stage, while damage, slow and
 * knockback belong to hits in the second. The numbers stand in the method itself, and those
 * without a key are the same for every creature.
 */
using Tharn.Sim.Systems;
using static Tharn.Common.AbilityStage;
using static Tharn.Common.EffectTargetType;

namespace Tharn.Sim.Rules;

/// <summary>Darts ahead faster than the eye; whoever stands at the end is struck, thrown back and slowed.</summary>
public sealed class BlinkSettings : AbilitySettings
{
    /// <summary>
    /// Already in ticks, so it is stored without conversion.
    /// </summary>
    private const int RotationTicks = 5;

    public override AbilityType Type => AbilityType.Blink;

    public override AbilityKind Kind => AbilityKind.TwoStagesAuto;

    public override string DamageType => "charge_dmg";

    protected override void OnFillRulebook(AbilityRulesBuilder builder)
    {
        var charge = builder.Ability.AddChargeAbilityRules();
        charge.MinSpeedPerTickThreshold = TimeUtils.GetValuePerTick(5);
        charge.SpeedBelowThresholdDurationTicks = TimeUtils.GetTimeInTicks(0.2f);
        var hits = builder.Ability.AddPeriodicSphereHitAbilityRules();
        // The first stage gets no radius, in line with damage and hit effects that are set for the
        // second stage only.
        hits.FirstStageRadius = 0;
        hits.SecondStageRadius = builder.GetFloat(5, "abilityparameters/BlinkHitRadius");
        hits.PeriodTicks = builder.GetTicks(0.5f, "abilityparameters/BlinkHitPeriod");
        var blink = builder.Ability.AddBlinkAbilityRules();
        blink.MaxDistance = 50;
        blink.RotationDurationTicks = RotationTicks;
        blink.CollideRadius = builder.GetFloat(5, "abilityparameters/BlinkCollideRadius");

        During(EffectType.DontStop);
        During(EffectType.RotationSpeed).Constant.SetValue(-0.9f, "abilityparameters/RotationSpeedMod");
        During(EffectType.Haste).Constant.SetValue(3, "abilityparameters/BlinkHasteValue");
        builder.AddEffectOnHit(SecondStage, EffectType.Slow, Enemy)
            .SetDurationS(3, "abilityparameters/BlinkloSlowDuration")
            .Constant.SetValue(-0.9f, "abilityparameters/BlinkloSlowValue");
        builder.AddEffectOnHit(SecondStage, EffectType.KnockBack, Enemy)
            .SetDurationS(0.5f, "abilityparameters/BlinkKnockbackDuration")
            .Constant.SetValue(2, "abilityparameters/BlinkKnockbackValue");
        builder.AddDamageOnHit(SecondStage, 3000, "abilityparameters/BlinkHitDamage");

        // FirstStageTicks is already filled when this runs, so a stage length from the catalog
        // also sets the length of these effects.
        EffectBuilder During(EffectType type) =>
            builder.AddEffectOnStageEnter(FirstStage, type).SetDurationTicks(builder.AbilityRules.FirstStageTicks);
    }
}
