/*
 * Writes the Nova ability into the rule book: the radius goes into the ability's own row and the
 * damage is attached to hits of the first stage, each default handed over with its catalog key.
 */
using static Tharn.Common.AbilityStage;

namespace Tharn.Sim.Rules;

/// <summary>A blast around the creature.</summary>
public sealed class NovaAbility : AbilitySettings
{
    public float HitRadius = 20;
    public float Damage = 100;

    public override AbilityType Type => AbilityType.Nova;

    public override AbilityKind Kind => AbilityKind.SingleStage;

    public override string DamageType => "nova_dmg";

    protected override void OnFillRulebook(AbilityRulesBuilder builder)
    {
        builder.Ability.AddNovaAbilityRules().HitRadius = builder.GetFloat(HitRadius, "abilityparameters/HitRadius");
        builder.AddDamageOnHit(FirstStage, Damage, "abilityparameters/Damage");
    }
}
