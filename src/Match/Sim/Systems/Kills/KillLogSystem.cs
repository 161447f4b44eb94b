using Tharn.Common.WorldState;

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
            var entry = kills.Add();
            entry.KillerId = kill.KillerId;
            entry.VictimId = victimId;
            entry.Time = gs.Time;
            entry.KillerDropTeamId = gs.WorldState.Avatar[kill.KillerId]?.SelectedDropTeamMemberId ?? 0;
            entry.KillerAbilityRulesId = FindAbilityRules(gs, kill.KillerId, victimId);
        }

        while (kills.Count > Entries) kills.DeleteAt(0);

        var captures = gs.WorldState.CaptureEvents[SingletonUtils.EntityId]!;
        foreach (var (towerId, tower) in gs.WorldState.CaptureTower)
        {
            if (tower.OwnerChangedTick != gs.Time || gs.WorldState.TeamRef[towerId]!.TeamId == 0) continue;
            var entry = captures.Add();
            entry.TowerId = towerId;
            entry.Time = gs.Time;
        }

        while (captures.Count > Entries) captures.DeleteAt(0);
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
