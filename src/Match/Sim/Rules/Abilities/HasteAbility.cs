/*
 * Writes a single haste effect that lasts as long as the first stage.
 */
using static Tharn.Common.AbilityStage;

namespace Tharn.Sim.Rules;

/// <summary>A burst of speed that fades.</summary>
public sealed class HasteAbility : AbilitySettings
{
    public override AbilityType Type => AbilityType.Haste;

    public override AbilityKind Kind => AbilityKind.SingleStage;

    /// <summary>
    /// Falling from 1 by 0.33 per second leaves about 0.01 after the default stage of 3 seconds, so
    /// haste fades out as the stage ends.
    /// </summary>
    protected override void OnFillRulebook(AbilityRulesBuilder builder) =>
        builder.AddEffectOnStageEnter(FirstStage, EffectType.Haste)
            .SetDurationTicks(builder.AbilityRules.FirstStageTicks)
            .Linear.SetStartValue(1, "abilityparameters/haste_value_initial")
            .Linear.SetEndValue(0, "abilityparameters/haste_value_final")
            .Linear.SetValueChangePerS(-0.33f, "abilityparameters/haste_value_changePerS");
}
