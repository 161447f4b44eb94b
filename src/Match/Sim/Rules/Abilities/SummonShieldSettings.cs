/*
 * Writes the SummonShield ability into the rule book as two linked entities. The shield is an
 * entity of its own with a summon row for health and lifetime and a shield row for the radius, and
 * the ability holds just its id.
 */
namespace Tharn.Sim.Rules;

/// <summary>Puts up a dome that stops shots until it breaks.</summary>
public sealed class SummonShieldSettings : AbilitySettings
{
    public override AbilityType Type => AbilityType.SummonShield;

    public override AbilityKind Kind => AbilityKind.SingleStage;

    protected override void OnFillRulebook(AbilityRulesBuilder builder)
    {
        var shield = builder.RuleBook.CreateEntity();
        builder.Ability.AddSummonAbilityRules().SummonRulesId = shield.Id;
        var summon = shield.AddSummonRules();
        summon.Health = builder.GetFloat(5000, "abilityparameters/ObjectHealth");
        summon.LifetimeTicks = builder.GetTicks(600, "abilityparameters/ObjectLifetimeS");
        summon.SummonType = SummonType.Shield;
        shield.AddSummonShieldRules().Radius = builder.GetFloat(40, "abilityparameters/ShieldRadus");
    }
}
