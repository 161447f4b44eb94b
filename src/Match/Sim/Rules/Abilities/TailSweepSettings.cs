/*
 * Writes the TailSweep ability into the rule book: the swept area in the ability's own row, then
 * damage and three status effects, all attached to hits of the first stage.
 */
using static Tharn.Common.AbilityStage;
using static Tharn.Common.EffectTargetType;

namespace Tharn.Sim.Rules;

/// <summary>Strikes around itself; enemies fly back and stay slow, and the creature takes less damage.</summary>
public sealed class TailSweepSettings : AbilitySettings
{
    public float HitSector = 180;
    public float HitRadius = 10;
    public float Damage = 2000;

    public override AbilityType Type => AbilityType.TailSweep;

    public override AbilityKind Kind => AbilityKind.SingleStage;

    public override string DamageType => "sweep_dmg";

    protected override void OnFillRulebook(AbilityRulesBuilder builder)
    {
        var sweep = builder.Ability.AddTailSweepAbilityRules();
        sweep.HitSector = builder.GetFloat(HitSector, "abilityparameters/AnkyloSweepHitSector");
        sweep.HitRadius = builder.GetFloat(HitRadius, "abilityparameters/AnkyloSweepHitRadius");
        builder.AddDamageOnHit(FirstStage, Damage, "abilityparameters/AnkyloSweepDamage");

        // Although it goes to the creature itself, this effect hangs on a hit and not on entering
        // the stage, unlike a buff added with AddEffectOnStageEnter.
        builder.AddEffectOnHit(FirstStage, EffectType.DamageResistance, Self)
            .SetDurationS(6, "abilityparameters/AnkyloDamageResist1_Duration")
            .Constant.SetValue(-0.85f, "abilityparameters/AnkyloDamageResist1_InitValue");
        // The duration has no key, so the 1 s is fixed here and the catalog can change just the
        // strength.
        builder.AddEffectOnHit(FirstStage, EffectType.KnockBack, Enemy)
            .SetDurationS(1)
            .Constant.SetValue(1, "abilityparameters/AnkyloKnockbackValue");
        builder.AddEffectOnHit(FirstStage, EffectType.Slow, Enemy)
            .SetDurationS(3, "abilityparameters/AnkyloSlow_Duration")
            .Constant.SetValue(-0.7f, "abilityparameters/AnkyloSlow_InitValue");
    }
}
