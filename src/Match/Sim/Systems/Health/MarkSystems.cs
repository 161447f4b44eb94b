using Tharn.Common.RuleBook;
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Enough damage on one creature within a short time puts the attacker's mark on it.</summary>
public sealed class MarkActivationSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var (ownerId, mark) in gs.WorldState.MarkOwner)
        {
            if (mark.IsActive) continue;
            var rules = gs.RuleBook.DropTeamMark[gs.WorldState.Avatar[ownerId]!.SelectedDropTeamMemberId]!;
            var counters = gs.WorldState.MarkDamageCounterList[ownerId]!;
            Count(gs, ownerId, counters);
            Decay(gs, counters, rules);
            Charge(gs, mark, counters, rules);
        }
    }

    private static void Count(GameState gs, uint ownerId, ComponentList<MarkDamageCounter> counters)
    {
        if (gs.WorldState.OutgoingDamage[ownerId] is not { } hits) return;
        foreach (var damage in hits)
        {
            if (gs.WorldState.Avatar[damage.TargetId] is null) continue;
            var counter = Find(counters, damage.TargetId);
            counter.TotalDamage += damage.Amount;
            counter.LastDamageTick = gs.Time;
        }
    }

    private static MarkDamageCounter Find(ComponentList<MarkDamageCounter> counters, uint targetId)
    {
        foreach (var known in counters)
        {
            if (known.TargetId == targetId) return known;
        }

        var counter = counters.Add();
        counter.TargetId = targetId;
        return counter;
    }

    private static void Decay(GameState gs, ComponentList<MarkDamageCounter> counters, DropTeamMark rules)
    {
        var interval = SingletonUtils.GetGamePlaySettings(gs).MarkDamageDecayIntervalTicks;
        if (interval == 0) return;
        for (var i = counters.Count - 1; i >= 0; i--)
        {
            var counter = counters.CmpAt(i);
            var quiet = gs.Time - counter.LastDamageTick;
            if (quiet == 0 || quiet % interval != 0) continue;
            counter.TotalDamage -= rules.DamageDecayPerInterval;
            if (counter.TotalDamage <= 0) counters.DeleteAt(i);
        }
    }

    private static void Charge(GameState gs, MarkOwner mark, ComponentList<MarkDamageCounter> counters, DropTeamMark rules)
    {
        mark.ProgressExact = 0;
        mark.TargetId = 0;
        foreach (var counter in counters)
        {
            var charge = counter.TotalDamage / rules.DamageToTrigger;
            if (charge >= 1)
            {
                mark.IsActive = true;
                mark.ProgressExact = 1;
                mark.TargetId = counter.TargetId;
                mark.MarkDestroyTick = gs.Time + rules.MarkTimeOutTicks;
                counters.Clear();
                return;
            }

            if (charge <= mark.ProgressExact) continue;
            mark.ProgressExact = charge;
            mark.TargetId = counter.TargetId;
        }
    }
}

/// <summary>Ends marks that ran out or lost their target.</summary>
public sealed class MarkCleanupSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var (ownerId, mark) in gs.WorldState.MarkOwner)
        {
            if (!mark.IsActive) continue;
            if (gs.Time >= mark.MarkDestroyTick || gs.WorldState.Health[mark.TargetId] is null
                || gs.WorldState.Dead[mark.TargetId] is not null)
            {
                mark.ProgressExact = 0;
                mark.TargetId = 0;
                mark.IsActive = false;
                continue;
            }

            var rules = gs.RuleBook.DropTeamMark[gs.WorldState.Avatar[ownerId]!.SelectedDropTeamMemberId]!;
            mark.ProgressExact = (float)(mark.MarkDestroyTick - gs.Time) / rules.MarkTimeOutTicks;
        }
    }
}
