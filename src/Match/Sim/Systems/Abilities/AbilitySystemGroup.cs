/*
 * Runs the ability systems of a tick in three ordered groups and passes each call on to them. The
 * constructor fills the groups once, and both Execute overloads then walk them in the same order:
 * stages first, then the search for targets under lag compensation, then what follows from stages
 * and hits. A system added to the wrong group would see the stages or hits of another moment.
 */
using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>One tick of all abilities: stages, search for targets, consequences.</summary>
public sealed class AbilitySystemGroup : ExecutableSystem
{
    private readonly ExecutableSystemGroup _preCompensationGroup = new("Ability_PreCompensationGroup");
    private readonly LagCompensatingAbilitySubSystemGroup _lagCompensationGroup;
    private readonly ExecutableSystemGroup _postCompensationGroup = new("Ability_PostCompensationGroup");

    public AbilitySystemGroup(
        ITimeMachine? timeMachine, IEffectFactory effects, ITharnWorld world, ISummonBuilder summonBuilder, bool isServer)
    {
        // One AbilityPhysics serves all the systems below that take physics, while the
        // pterodactyls query the world directly.
        var physics = new AbilityPhysics(world);
        _preCompensationGroup.Add(new AbilityHitCleanUpSystem());
        _preCompensationGroup.Add(new AbilitySubSystemGroup("Ability_PreCompensationSubGroup", isServer)
        {
            new AbilityStageSystem(),
            new RemoveFirstStageEffectsSystem(effects),
        });
        // Only this group receives the time machine, so a search for targets that needs lag
        // compensation belongs here and not in the groups around it.
        _lagCompensationGroup = new LagCompensatingAbilitySubSystemGroup("Abilities_LagCompensation", isServer, timeMachine)
        {
            new BiteAbilitySystem(physics),
            new TailSweepAbilitySystem(physics),
            new PeriodicSphereHitAbilitySystem(physics),
            new PterodactylsAbilitySystem(world),
            new RoarAbilitySystem(physics),
            new NovaAbilitySystem(physics),
            new InvisibilitySubSystem(),
        };
        _postCompensationGroup.Add(new AbilitySubSystemGroup("Ability_PostCompensationSubGroup", isServer)
        {
            new ChargeAbilitySystem(),
            new BlinkAbilitySystem(physics),
            new SummonAbilitySystem(summonBuilder),
            new AbilityEffectOnStageSystem(effects),
        });
        // Added after the stage systems of this group, so hits are worked off last in the tick.
        _postCompensationGroup.Add(new AbilityHitSubSystemGroup("AbilityHit_PostCompensationGroup", isServer)
        {
            new AbilityDamageOnHitSystem(),
            new AbilityEffectOnHitSystem(effects),
            new ChargeAbilityPerkSystem(effects),
        });
    }

    public override void Execute(GameState gs)
    {
        _preCompensationGroup.Execute(gs);
        _lagCompensationGroup.Execute(gs);
        _postCompensationGroup.Execute(gs);
    }

    public override void Execute(GameState gs, uint clientId, bool isRollback)
    {
        _preCompensationGroup.Execute(gs, clientId, isRollback);
        _lagCompensationGroup.Execute(gs, clientId, isRollback);
        _postCompensationGroup.Execute(gs, clientId, isRollback);
    }
}
