using Tharn.Common.RuleBook;
using CaptureTower = Tharn.Common.WorldState.CaptureTower;

namespace Tharn.Sim.Systems;

/// <summary>Decides what happens at each tower: a team alone captures, an abandoned capture runs back.</summary>
public sealed class CapturePointStateSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        foreach (var point in gs.WorldState.CaptureTower.Values)
        {
            if (point.Contest == CaptureContestState.SingleTeam) Capture(point);
            else if (point.Contest == CaptureContestState.Uncontested && point.State == CapturePointState.Capturing)
                point.State = CapturePointState.Neutralizing;
        }
    }

    private static void Capture(CaptureTower point)
    {
        if (point.State == CapturePointState.Captured) return;
        if (point.State == CapturePointState.Neutral) point.CaptureTeamId = point.ContestingTeamId;
        point.State = point.CaptureTeamId == point.ContestingTeamId ? CapturePointState.Capturing : CapturePointState.Neutralizing;
    }
}

/// <summary>Moves the captures on, gives a captured point its tower and takes a destroyed one away.</summary>
public sealed class CaptureProgressSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        var settings = SingletonUtils.GetGamePlaySettings(gs);
        foreach (var (pointId, point) in gs.WorldState.CaptureTower)
        {
            switch (point.State)
            {
                case CapturePointState.Capturing when point.Contest == CaptureContestState.SingleTeam:
                    UpdateCaptureProgress(gs, pointId, point, settings);
                    break;
                case CapturePointState.Neutralizing when point.Contest != CaptureContestState.MultipleTeams:
                    point.CaptureProgress -= point.Contest == CaptureContestState.SingleTeam
                        ? settings.NeutralizePointProgressPerTick
                        : settings.ResetPointProgressPerTick;
                    if (point.CaptureProgress <= 0) NeutralizePoint(gs, point);
                    break;
                case CapturePointState.Captured:
                    CheckDestructionProgress(gs, pointId, point);
                    break;
            }
        }
    }

    private static void UpdateCaptureProgress(GameState gs, uint pointId, CaptureTower point, GamePlay settings)
    {
        point.CaptureProgress += settings.CapturePointProgressPerTick;
        if (point.CaptureProgress < 1) return;
        point.CaptureProgress = 1;
        point.State = CapturePointState.Captured;
        point.OwnerChangedTick = gs.Time;
        TowerBuilder.Activate(gs, pointId, point, settings);
    }

    private static void CheckDestructionProgress(GameState gs, uint pointId, CaptureTower point)
    {
        if (gs.WorldState.Health[pointId] is { CurrentHealth: > 0 }) return;
        gs.WorldState.TowerKill.Insert(pointId).KillerId = gs.WorldState.Combat[pointId]!.LastDamageSourceId;
        NeutralizePoint(gs, point);
        TowerBuilder.Deactivate(gs, pointId, point);
    }

    private static void NeutralizePoint(GameState gs, CaptureTower point)
    {
        point.CaptureProgress = 0;
        point.CaptureTeamId = 0;
        point.State = CapturePointState.Neutral;
        point.OwnerChangedTick = gs.Time;
    }
}

/// <summary>A tower is never healthier than its weak spots together.</summary>
public sealed class TowerMaxHealthSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var (pointId, point) in gs.WorldState.CaptureTower)
        {
            if (point.State != CapturePointState.Captured || gs.WorldState.Health[pointId] is not { } health) continue;
            var weakSpots = 0f;
            var count = gs.RuleBook.CaptureTower[point.RulebookId]!.WeakSpotCount;
            for (var id = pointId + 1; id <= pointId + count; id++) weakSpots += gs.WorldState.Health[id]?.CurrentHealth ?? 0;
            health.CurrentHealth = MathF.Max(0, count > 0 ? MathF.Min(health.CurrentHealth, weakSpots) : health.CurrentHealth);
        }
    }
}

public sealed class TowerWeakSpotDeathSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        foreach (var spotId in gs.WorldState.TowerWeakSpot.Ids)
        {
            if (gs.WorldState.Health[spotId] is not { CurrentHealth: <= 0 }) continue;
            gs.WorldState.TowerWeakSpotKill.Insert(spotId).KillerId = gs.WorldState.Combat[spotId]!.LastDamageSourceId;
            gs.WorldState.Health.Delete(spotId);
            gs.WorldState.HealthRegen.Delete(spotId);
        }
    }
}

/// <summary>Towers score for the team that holds them, paid out at intervals.</summary>
public sealed class CapturePointScoreSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        if (!SingletonUtils.MatchInProgress(gs)) return;
        var match = gs.WorldState.Match[SingletonUtils.EntityId]!;
        var rules = SingletonUtils.GetScore(gs);
        if (gs.Time >= match.PointAddingTick)
        {
            foreach (var team in gs.WorldState.TeamScore.Values)
            {
                team.Score += team.ScoreToAdd;
                team.ScoreToAdd = 0;
            }

            match.PointAddingTick += rules.PointAddingInterval;
        }

        foreach (var (pointId, point) in gs.WorldState.CaptureTower)
        {
            if (gs.WorldState.TeamScore[gs.WorldState.TeamRef[pointId]!.TeamId] is not { } team) continue;
            if (point.OwnerChangedTick == gs.Time) team.Score += rules.TeamScorePerPointCapture;
            else team.ScoreToAdd += ScoreUtils.GetScoreDominationMultiplier(team, gs) * rules.TeamScorePerCapturePointPerTick;
        }
    }
}
