using Tharn.Common.Logger;
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>One step of what happens to a hit between the weapon and the health it takes.</summary>
public abstract class DamagePipelineSubSystem : SubSystemBase
{
    public override bool IsPredicted => false;

    public abstract void Execute(
        Damage damage, ref DamageContext context, in DamageSourceContext source, in DamageTargetContext target);
}

/// <summary>Sends every hit that is due in this tick through its stages.</summary>
public sealed class DamagePipelineSystemGroup : SubSystemGroupBase<DamagePipelineSubSystem>
{
    public DamagePipelineSystemGroup() : base("DamagePipelineSystemGroup", isServer: true)
    {
        Add(new DamageSourceModSystem());
        Add(new DamageWeakSpotSystem());
        Add(new DamageTargetModSystem());
        Add(new CriticalChanceSystem());
        Add(new DamageFlagsSystem());
        Add(new MarkDamageSystem());
        Add(new RageDamageModifierSystem());
        Add(new CarapaceMultiplierSystem());
        Add(new ArmorDamageSystem());
        Add(new DamageSystem());
        Add(new RageAccumulationSystem());
        Add(new ForceProtectionCriticalDamageSystem());
    }

    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        for (var i = 0; i < SubSystemCount; i++) SubSystems[i].State = gs;

        var outgoing = gs.WorldState.OutgoingDamage;
        var count = outgoing.Count;
        for (var i = 0; i < count; i++)
        {
            var (sourceId, hits) = outgoing.At(i);
            if (hits.Count == 0) continue;
            var source = new DamageSourceContext(gs, sourceId);
            foreach (var damage in hits) Resolve(gs, damage, source);
        }
    }

    private void Resolve(GameState gs, Damage damage, in DamageSourceContext source)
    {
        // One broken record must not take the hits of everybody after it.
        try
        {
            var context = new DamageContext(gs.RuleBook.DamageType.CmpAt(damage.DamageTypeIndex));
            var target = new DamageTargetContext(gs, source, damage.TargetId);
            for (var i = 0; i < SubSystemCount; i++) SubSystems[i].Execute(damage, ref context, source, target);
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
        }
    }
}
