/*
 * Writes the rows of a bite in two stages. The hit sector and radius get a first value, a last
 * value and a change per tick, and damage belongs to the second stage. Haste begins with the first
 * stage, and a hit in the second gives the biter haste again and a heal over time. The public
 * fields are fallbacks for catalog attributes.
 */
using static Tharn.Common.AbilityStage;
using static Tharn.Common.EffectTargetType;

namespace Tharn.Sim.Rules;

/// <summary>Dashes forward and bites whoever is in front; a bite that hits heals.</summary>
public sealed class BiteSettings : AbilitySettings
{
    public float InitialSector = 40;
    public float FinalSector = 90;
    /// <summary>
    /// From 40 to 90 at 10 per second takes 5 seconds; the radius, from 4 to 8 at 1 per second,
    /// takes 4.
    /// </summary>
    public float SectorPerS = 10;
    public float InitialRadius = 4;
    public float FinalRadius = 8;
    public float RadiusPerS = 1;
    public float Damage = 2000;

    public override AbilityType Type => AbilityType.Bite;

    public override AbilityKind Kind => AbilityKind.TwoStagesAuto;

    /// <summary>
    /// Used when the catalog names no damage type; FillRulebook looks up its index in the rule
    /// book.
    /// </summary>
    public override string DamageType => "bite_dmg";

    protected override void OnFillRulebook(AbilityRulesBuilder builder)
    {
        var bite = builder.Ability.AddBiteAbilityRules();
        bite.InitialHitSector = builder.GetFloat(InitialSector, "abilityparameters/VeloBiteHitSector");
        bite.InitialHitRadius = builder.GetFloat(InitialRadius, "abilityparameters/VeloBiteRadius");
        bite.FinalHitSector = builder.GetFloat(FinalSector, "abilityparameters/FinalVeloBiteHitSector");
        bite.FinalHitRadius = builder.GetFloat(FinalRadius, "abilityparameters/FinalVeloBiteRadius");
        // The attribute, like the field, is given per second and converted here.
        bite.HitSectorChangePerTick = builder.GetFloatPerTick(SectorPerS, "abilityparameters/VeloBiteHitSectorPerS");
        bite.HitRadiusChangePerTick = builder.GetFloatPerTick(RadiusPerS, "abilityparameters/VeloBiteRadiusPerS");
        builder.AddDamageOnHit(SecondStage, Damage, "abilityparameters/VeloBiteDamage");

        builder.AddEffectOnStageEnter(FirstStage, EffectType.Haste)
            .SetDurationS(3, "abilityparameters/VeloHaste1_Duration")
            .Linear.SetStartValue(1, "abilityparameters/VeloHaste1_InitValue")
            .Linear.SetEndValue(1, "abilityparameters/VeloHaste1_FinalValue")
            .Linear.SetValueChangePerS(-0.33f, "abilityparameters/VeloHaste1_ValueChangePerS");
        builder.AddEffectOnHit(SecondStage, EffectType.Haste, Self)
            .SetDurationS(3, "abilityparameters/VeloHaste2_Duration")
            .Linear.SetStartValue(1, "abilityparameters/VeloHaste2_InitValue")
            .Linear.SetEndValue(1, "abilityparameters/VeloHaste2_FinalValue")
            .Linear.SetValueChangePerS(-0.33f, "abilityparameters/VeloHaste2_ValueChangePerS");
        // The period of 0.5 seconds fits twice into the duration of 1 second, so a change to
        // either alters how often the creature is healed.
        builder.AddEffectOnHit(SecondStage, EffectType.HealOverTime, Self)
            .SetDurationS(1, "abilityparameters/VeloHealDuration")
            .Periodic.SetPeriodS(0.5f, "abilityparameters/VeloHealPeriod")
            .Periodic.SetValue(500, "abilityparameters/VeloBiteHealAmount");
    }
}
