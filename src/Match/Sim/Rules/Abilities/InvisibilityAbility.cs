/*
 * Writes an invisibility effect, a haste effect and the time for which the creature is half
 * visible after an interruption.
 */
using static Tharn.Common.AbilityStage;

namespace Tharn.Sim.Rules;

/// <summary>Unseen and fast for a while; shooting shows the creature for a moment.</summary>
public sealed class InvisibilityAbility : AbilitySettings
{
    /// <summary>
    /// In seconds, and a fallback for the attribute; the rules hold it in ticks.
    /// </summary>
    public float InvisInterruptDuration = 0.5f;

    public override AbilityType Type => AbilityType.Invisibility;

    public override AbilityKind Kind => AbilityKind.TwoStagesAuto;

    protected override void OnFillRulebook(AbilityRulesBuilder builder)
    {
        builder.Ability.AddInvisibilityAbilityRules().SemiVisibilityDurationTicks =
            builder.GetTicks(InvisInterruptDuration, "abilityparameters/InvisInterruptDuration");
        // Invisibility follows the length of the first stage, but haste has its own duration, so a
        // longer stage does not prolong the haste.
        builder.AddEffectOnStageEnter(FirstStage, EffectType.Invisibility).SetDurationTicks(builder.AbilityRules.FirstStageTicks);
        builder.AddEffectOnStageEnter(FirstStage, EffectType.Haste)
            .SetDurationS(3, "abilityparameters/FresnelHaste_Duration")
            .Linear.SetStartValue(1, "abilityparameters/FresnelHaste_InitValue")
            .Linear.SetEndValue(1, "abilityparameters/FresnelHaste_FinalValue")
            .Linear.SetValueChangePerS(-0.33f, "abilityparameters/FresnelHaste1_ValueChangePerS");
    }
}
