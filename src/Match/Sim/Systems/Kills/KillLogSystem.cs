namespace Tharn.Sim.Systems;

/// <summary>Keeps the last few kills and captures for everybody's display.</summary>
public sealed class KillLogSystem : ExecutableSystem
{
    private const int Entries = 6;

    public override void Execute(GameState gs)
    {
        var kills = gs.WorldState.KillEvents[SingletonUtils.EntityId]!;
        foreach (var (victimId, kill) in gs.WorldState.Kill)
        {
            var entry = Append(kills);
            entry.KillerId = kill.KillerId;
            entry.VictimId = victimId;
            entry.Time = gs.Time;
            entry.KillerDropTeamId = gs.WorldState.Avatar[kill.KillerId]?.SelectedDropTeamMemberId ?? 0;
            entry.KillerAbilityRulesId = FindAbilityRules(gs, kill.KillerId, victimId);
        }

        var captures = gs.WorldState.CaptureEvents[SingletonUtils.EntityId]!;
        foreach (var (towerId, tower) in gs.WorldState.CaptureTower)
        {
            if (tower.OwnerChangedTick != gs.Time || gs.WorldState.TeamRef[towerId]!.TeamId == 0) continue;
            var entry = Append(captures);
            entry.TowerId = towerId;
            entry.Time = gs.Time;
        }
    }

    /// <summary>The oldest goes first, so that the list never outgrows its room.</summary>
    private static T Append<T>(ComponentList<T> log) where T : class, IComponent, new()
    {
        if (log.Count == Entries) log.DeleteAt(0);
        return log.Add();
    }

    private static uint FindAbilityRules(GameState gs, uint killerId, uint victimId)
    {
        if (gs.WorldState.OutgoingDamage[killerId] is not { } hits) return 0;
        foreach (var damage in hits)
        {
            if (damage.TargetId == victimId) return gs.WorldState.Ability[damage.AbilityId]?.RulesId ?? 0;
        }

        return 0;
    }
}
