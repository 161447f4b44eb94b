namespace Tharn.Sim.Systems;

/// <summary>Settles every pool of hit points once a tick: heals, regeneration, damage, limits, marks and rage.</summary>
public sealed class DamageHealthResolutionSystemGroup : ExecutableSystemGroup
{
    public DamageHealthResolutionSystemGroup() : base("DamageHealthResolutionSystemGroup")
    {
        Add(new HealSystem());
        Add(new HealthRegenSystem());
        Add(new DamagePipelineSystemGroup());
        Add(new LifeStealSystem());
        Add(new HealthClampSystem());
        Add(new ArmorClampSystem());
        Add(new ForceProtectionClampSystem());
        Add(new CarapaceClampSystem());
        Add(new DamageMetricsSystem());
        Add(new MarkActivationSystem());
        Add(new RageRemovingAndActivationSystem());
        Add(new ForceProtectionRegenSystem());
    }

    /// <summary>What still flies or burns when the match ends hurts and heals nobody: it is neither counted nor shown.</summary>
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs))
        {
            gs.WorldState.OutgoingDamage.Clear();
            gs.WorldState.IncomingHealing.Clear();
        }

        base.Execute(gs);
    }
}
