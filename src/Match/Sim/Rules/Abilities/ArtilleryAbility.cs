/*
 * Describes a toggle ability entirely by effects that begin with its first stage. The local
 * function During creates each of them without a time limit, and the calls then set the values.
 * Most values are fallbacks for catalog attributes.
 */
using Tharn.Sim.Systems;
using static Tharn.Common.AbilityStage;

namespace Tharn.Sim.Rules;

/// <summary>Stands still and shells a place that is picked from above, until the stance is left.</summary>
public sealed class ArtilleryAbility : AbilitySettings
{
    private const float GravityPerSquaredS = 90;

    public override AbilityType Type => AbilityType.Artillery;

    public override AbilityKind Kind => AbilityKind.Toggle;

    protected override void OnFillRulebook(AbilityRulesBuilder builder)
    {
        During(EffectType.Root);
        During(EffectType.ArtilleryMode);
        During(EffectType.DamageBoost).Constant.SetValue(1, "abilityparameters/ArtilleryDamageBoost");
        // Gravity has no attribute key, so the catalog cannot change it. The constant is per
        // squared second and is converted to squared ticks; at 10 ticks per second, 90 would
        // become 0.9.
        During(EffectType.ProjectileGravity).Constant.SetValue(TimeUtils.GetValuePerSquaredTick(GravityPerSquaredS));
        During(EffectType.WeaponRangeModify).Constant.SetValue(10, "abilityparameters/WeaponRangeMultiplier");
        During(EffectType.DispersionMultiplierV).Constant.SetValue(0, "abilityparameters/DispersionMultiplierV");
        During(EffectType.DispersionMultiplierH).Constant.SetValue(0, "abilityparameters/DispersionMultiplierH");
        During(EffectType.AdditionalBulletsPerShot).Constant.SetValue(3, "abilityparameters/AdditionalBulletsValue");
        During(EffectType.AttackCooldownReduction).Constant.SetValue(1, "abilityparameters/ShotIntervalMultiplier");
        During(EffectType.ExplosionRadiusMultiplier).Constant.SetValue(2, "abilityparameters/ExplosionRadiusMultiplier");
        During(EffectType.ProjectileSpeedMultiplier).Constant.SetValue(0.5f, "abilityparameters/ProjectileSpeedMultiplier");

        // FillRulebook sets FirstStageTicks for a toggle too, but these effects do not follow it.
        EffectBuilder During(EffectType type) => builder.AddEffectOnStageEnter(FirstStage, type).SetInfiniteDuration();
    }
}
