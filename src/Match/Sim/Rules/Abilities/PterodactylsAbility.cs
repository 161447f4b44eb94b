/*
 * Writes the Pterodactyls ability into the rule book: one row for the swarm's radius, flight
 * distance and strike period, and a damage entry for hits of the first stage.
 */
using static Tharn.Common.AbilityStage;

namespace Tharn.Sim.Rules;

/// <summary>A swarm from the air that flies over the battlefield and strikes below itself.</summary>
public sealed class PterodactylsAbility : AbilitySettings
{
    public float HitRadius = 10;
    public float HitPeriod = 1;
    public float DamagePerHit = 10;
    public float FlyDistance = 200;

    public override AbilityType Type => AbilityType.Pterodactyls;

    public override AbilityKind Kind => AbilityKind.SingleStage;

    public override string DamageType => "airstrike_dmg";

    protected override void OnFillRulebook(AbilityRulesBuilder builder)
    {
        var swarm = builder.Ability.AddPterodactylsAbilityRules();
        swarm.HitRadius = builder.GetFloat(HitRadius, "abilityparameters/HitRadius");
        swarm.FlyDistance = builder.GetFloat(FlyDistance, "abilityparameters/FlyDistance");
        // The period is authored in seconds but the row counts ticks, so it goes through GetTicks,
        // not GetFloat like the two distances.
        swarm.PeriodTicks = builder.GetTicks(HitPeriod, "abilityparameters/HitPeriod");
        builder.AddDamageOnHit(FirstStage, DamagePerHit, "abilityparameters/DamagePerHit");
    }
}
