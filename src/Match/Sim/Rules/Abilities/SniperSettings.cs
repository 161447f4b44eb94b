/*
 * Writes the Sniper stance into the rule book as a set of status effects that begin when the first
 * stage is entered. The local function During creates each of them with the length of that stage,
 * so the effects and the stance share one duration. It reads the stage length at once, as a plain
 * number, so that length must be set before this code runs.
 */
using static Tharn.Common.AbilityStage;

namespace Tharn.Sim.Rules;

/// <summary>Stands still and aims: shots are stronger and truer until the stance is left.</summary>
public sealed class SniperSettings : AbilitySettings
{
    public override AbilityType Type => AbilityType.Sniper;

    public override AbilityKind Kind => AbilityKind.Toggle;

    protected override void OnFillRulebook(AbilityRulesBuilder builder)
    {
        // Root and Sniper are given no value: being present is their whole meaning here.
        During(EffectType.Root);
        During(EffectType.Sniper);
        During(EffectType.DamageBoost)
            .Linear.SetStartValue(1, "abilityparameters/ParaDamageBoostInitValue")
            .Linear.SetEndValue(1, "abilityparameters/ParaDamageBoostFinalValue")
            .Linear.SetValueChangePerS(1, "abilityparameters/ParaDamageBoostValueChangePerS");
        During(EffectType.AttackCooldownReduction)
            .Linear.SetStartValue(0, "abilityparameters/ParaShotIntervalInitValue")
            .Linear.SetEndValue(0, "abilityparameters/ParaShotIntervalFinalValue")
            .Linear.SetValueChangePerS(0, "abilityparameters/ParaShotIntervalValueChangePerS");
        // Both directions read the same key, so one catalog number sets the two multipliers
        // together.
        During(EffectType.DispersionMultiplierV).Constant.SetValue(0, "abilityparameters/ParaReduceDispersionValue", isOptional: true);
        During(EffectType.DispersionMultiplierH).Constant.SetValue(0, "abilityparameters/ParaReduceDispersionValue", isOptional: true);
        During(EffectType.AdditionalBulletsPerShot).Constant.SetValue(0, "abilityparameters/ParaAdditionalBulletsValue");

        EffectBuilder During(EffectType type) =>
            builder.AddEffectOnStageEnter(FirstStage, type).SetDurationTicks(builder.AbilityRules.FirstStageTicks);
    }
}
