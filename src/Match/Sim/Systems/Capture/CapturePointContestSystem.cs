using Tharn.Common.WorldState;
using Tharn.Sim.Physics;

namespace Tharn.Sim.Systems;

/// <summary>Finds out who stands at which tower, and which teams fight for it.</summary>
public sealed class CapturePointContestSystem(ITharnWorld world) : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        foreach (var avatar in gs.WorldState.AvatarVolatile.Values) avatar.StandingAtPointId = 0;
        foreach (var (pointId, point) in gs.WorldState.CaptureTower) ResolveCollisions(gs, pointId, point);
        foreach (var avatar in gs.WorldState.AvatarVolatile.Values) ResolveContestStartTick(gs, avatar);
    }

    private void ResolveCollisions(GameState gs, uint pointId, CaptureTower point)
    {
        var before = point.Contest;
        point.Contest = CaptureContestState.Uncontested;
        point.ContestingTeamId = 0;
        var trigger = world.Map!.Towers[gs.RuleBook.CaptureTower[point.RulebookId]!.TowerIndex].Trigger;
        if (trigger is not null)
        {
            foreach (var visitor in world.OverlapShape(trigger, LayerIds.TharnMask))
            {
                if (gs.WorldState.AvatarVolatile[visitor.EntityId] is not { } avatar) continue;
                avatar.StandingAtPointId = pointId;
                ResolveContest(point, gs.WorldState.TeamRef[visitor.EntityId]!.TeamId);
            }
        }

        if (point.Contest != before) point.ContestChangedTick = gs.Time;

        // Nobody heals at a tower while two teams fight there.
        gs.WorldState.HealingArea[pointId]!.IsEnabled = point.Contest != CaptureContestState.MultipleTeams;
    }

    private static void ResolveContest(CaptureTower point, uint teamId)
    {
        if (point.Contest == CaptureContestState.Uncontested)
        {
            point.Contest = CaptureContestState.SingleTeam;
            point.ContestingTeamId = teamId;
        }
        else if (point.Contest == CaptureContestState.SingleTeam && point.ContestingTeamId != teamId)
        {
            point.Contest = CaptureContestState.MultipleTeams;
            point.ContestingTeamId = 0;
        }
    }

    /// <summary>Who walks into a fight under way gets no start tick, and so no reward for holding out in it.</summary>
    private static void ResolveContestStartTick(GameState gs, AvatarVolatile avatar)
    {
        var point = gs.WorldState.CaptureTower[avatar.StandingAtPointId];
        if (point is not { Contest: CaptureContestState.MultipleTeams } || point.State == CapturePointState.Captured)
            avatar.ContestStartTick = -1;
        else if (point.ContestChangedTick == gs.Time) avatar.ContestStartTick = point.ContestChangedTick;
    }
}
