/*
 * Writes the Roar ability into the rule book in three steps. First the ability's own row gets the
 * shape, growth and falloff of the waves, with times and rates turned into ticks. Then damage that
 * changes over time is attached to hits of the first stage. Last come the status effects: two on
 * the creature when the stage is entered, one on enemies that are hit.
 */
using static Tharn.Common.AbilityStage;
using static Tharn.Common.EffectTargetType;

namespace Tharn.Sim.Rules;

/// <summary>Waves of a roar that hurt and slow enemies ahead, less the farther they are; the creature moves slowly meanwhile.</summary>
public sealed class RoarSettings : AbilitySettings
{
    public float HitSector = 60;
    public float InitialHitRadius = 6;
    public float FinalHitRadius = 20;
    /// <summary>
    /// Authored per second, stored per tick. At the defaults the radius has 20 - 6 = 14 to grow and
    /// needs 14 / 2 = 7 s, while the damage has 400 - 100 = 300 to grow and needs 300 / 100 = 3 s.
    /// </summary>
    public float RadiusGrowthPerS = 2;
    public float WaveDistancePerS = 2;
    public float WaveIntervalS = 1;
    public float InitialDamage = 100;
    public float FinalDamage = 400;
    public float DamageGrowthPerS = 100;
    public float FullEffectRangeThresholdPercentage = 50;
    public float MaxRangeEffectReductionPercentage = 50;

    public override AbilityType Type => AbilityType.Roar;

    public override AbilityKind Kind => AbilityKind.SingleStage;

    public override string DamageType => "roar_dmg";

    protected override void OnFillRulebook(AbilityRulesBuilder builder)
    {
        var roar = builder.Ability.AddRoarAbilityRules();
        roar.HitSector = builder.GetFloat(HitSector, "abilityparameters/TrexRoarHitSector");
        roar.InitialHitRadius = builder.GetFloat(InitialHitRadius, "abilityparameters/TrexRoarHitRadiusInit");
        roar.FinalHitRadius = builder.GetFloat(FinalHitRadius, "abilityparameters/TrexRoarHitRadiusFinal");
        roar.RadiusGrowthPerTick = builder.GetFloatPerTick(RadiusGrowthPerS, "abilityparameters/TrexRoarHitRadiusValueChangePerS");
        roar.WaveDistancePerTick = builder.GetFloatPerTick(WaveDistancePerS, "abilityparameters/TrexRoarWaveDistancePerS");
        roar.WaveIntervalTicks = builder.GetTicks(WaveIntervalS, "abilityparameters/TrexRoarWaveInterval");
        roar.FullEffectRangeThreshold =
            builder.GetPercentNormalized(FullEffectRangeThresholdPercentage, "abilityparameters/TrexRoarFullEffectRangeThreshold");
        roar.MaxRangeEffectReduction =
            builder.GetPercentNormalized(MaxRangeEffectReductionPercentage, "abilityparameters/TrexRoarMaxRangeEffectReduction");
        // The call takes finished numbers and no keys, so each value is looked up first. The
        // growth must be given per tick, like the radius growth above.
        builder.AddLinearDamageOnHit(
            FirstStage,
            builder.GetFloat(InitialDamage, "abilityparameters/TrexRoarDamageInit"),
            builder.GetFloat(FinalDamage, "abilityparameters/TrexRoarDamageFinal"),
            builder.GetFloatPerTick(DamageGrowthPerS, "abilityparameters/TrexRoarDamageChangePerS"));

        // Both effects on the creature hang on entering the stage, so they need no hit. Their 7 s
        // are numbers of their own and don't follow the radius growth when that is retuned.
        builder.AddEffectOnStageEnter(FirstStage, EffectType.SelfSlow)
            .SetDurationS(7, "abilityparameters/TrexSelfSlowDebuffDuration")
            .Constant.SetValue(-0.5f, "abilityparameters/TrexSelfSlowDebuffValue");
        builder.AddEffectOnStageEnter(FirstStage, EffectType.RotationSpeed)
            .SetDurationS(7, "abilityparameters/TrexSelfRotationDebuffDuration")
            .Constant.SetValue(-0.5f, "abilityparameters/TrexSelfRotationDebuffValue");
        builder.AddEffectOnHit(FirstStage, EffectType.Slow, Enemy)
            .SetDurationS(2, "abilityparameters/TrexSlowEnemy_Duration")
            .SetDelayS(1, "abilityparameters/TrexSlowEnemy_Delay")
            .Constant.SetValue(-0.5f, "abilityparameters/TrexSlowEnemy_Value");
    }
}
