using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>Every point of damage buys the attacker some time in which the victim's death counts as an assist.</summary>
public sealed class AssistSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        var outgoing = gs.WorldState.OutgoingDamage;
        for (var i = 0; i < outgoing.Count; i++)
        {
            var (sourceId, hits) = outgoing.At(i);
            for (var j = hits.Count - 1; j >= 0 && hits.CmpAt(j).Tick == gs.Time; j--) Credit(gs, sourceId, hits.CmpAt(j));
        }
    }

    private static void Credit(GameState gs, uint sourceId, Damage damage)
    {
        if (gs.WorldState.AssistList[damage.TargetId] is not { } assists) return;
        if (gs.WorldState.Avatar[sourceId] is not { SelectedDropTeamMemberId: not 0 } source) return;
        var assist = Find(gs, assists, sourceId);
        assist.ExpiresOnTick +=
            gs.RuleBook.DropTeamMember[source.SelectedDropTeamMemberId]!.AssistTimerTicksPerDamagePoint * damage.Amount;
    }

    private static Assist Find(GameState gs, ComponentList<Assist> assists, uint sourceId)
    {
        foreach (var known in assists)
        {
            if (known.SourceId == sourceId) return known;
        }

        var assist = assists.Add();
        assist.SourceId = sourceId;
        assist.ExpiresOnTick = gs.Time;
        return assist;
    }
}

public sealed class AssistCleanUpSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var assists in gs.WorldState.AssistList.Values)
        {
            for (var i = assists.Count - 1; i >= 0; i--)
            {
                if (assists.CmpAt(i).ExpiresOnTick <= gs.Time) assists.DeleteAt(i);
            }
        }
    }
}
