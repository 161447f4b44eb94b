using Tharn.Common;
using Tharn.Common.WorldState;
using static Tharn.Content.TutorialFlagType;

namespace Client.Battle;

/// <summary>The rules of all hints of the fight.</summary>
internal static class BattleFlags
{
    public static FlagUpdater[] CreateUpdaters(BattleTutorialServices services)
    {
        var model = services.Model;
        var (capturing, captured) = (new CaptureWatch(), new CaptureWatch());
        return
        [
            new RunningTutorialFlagUpdater(services),
            new ShootingTutorialFlagUpdater(services),
            new RotationTutorialFlagUpdater(services),
            new GameGoalFlagUpdater(services),
            new PlainFlagUpdater(model, KillTooltip, now => now.HasKilled && now.IsConquest),
            new NeutralPointFlagUpdater(services),
            new PlainFlagUpdater(model, Capturing, IsCapturingAlone, capturing.HasJustCaptured),
            new PlainFlagUpdater(model, Captured, captured.HasJustCaptured),
            new PlainFlagUpdater(model, TimeToKillTowers, now => AreAllTaken(now) && now.HasKilled, isTrue: AreAllTaken),
            new TowerWeakSpotFlagUpdater(services),
            new HealingFlagUpdater(model),
            new PlainFlagUpdater(
                model, TimeToHeal, now => now.HealthRatio <= now.Db.HealingRatio && CanFallBack(now), isTrue: CanFallBack),
            new AbilityFlagUpdater(services),
            new LavaFlagUpdater(services),
            new PlainFlagUpdater(model, EnemyOnPoint, now => IsContested(now, CapturePointState.Capturing)),
            new PlainFlagUpdater(model, HealingOnPointWithEnemy, now => IsContested(now, CapturePointState.Captured)),
        ];
    }

    public static bool IsNeutral(Situation now, CaptureTower tower) => tower.State == CapturePointState.Neutral;

    public static bool IsEnemys(Situation now, CaptureTower tower) => tower.State == CapturePointState.Captured && !now.IsOwn(tower);

    private static bool IsOwn(Situation now, CaptureTower tower) => now.IsOwn(tower);

    /// <summary>One that is only half taken has no tower yet, which would have to be broken first.</summary>
    private static bool AreAllTaken(Situation now) =>
        now.FindTower(static (_, tower) => tower.State != CapturePointState.Captured) == 0 && now.FindTower(IsEnemys) != 0;

    private static bool CanFallBack(Situation now) => !now.IsOwn(now.Point) && now.FindTower(IsOwn) != 0;

    private static bool IsCapturingAlone(Situation now) =>
        now.Point is { State: CapturePointState.Capturing, Contest: CaptureContestState.SingleTeam } point
        && point.ContestingTeamId == now.Team;

    private static bool IsContested(Situation now, CapturePointState state) =>
        now.Point is { Contest: CaptureContestState.MultipleTeams } point && point.State == state && point.CaptureTeamId == now.Team;

    /// <summary>Finds the frame in which the point under the player becomes the team's. Ask it in every frame.</summary>
    private sealed class CaptureWatch
    {
        private CapturePointState? _lastState;

        public bool HasJustCaptured(Situation now)
        {
            var wasCapturing = _lastState == CapturePointState.Capturing;
            _lastState = now.Point?.State;
            return wasCapturing && now.IsOwn(now.Point);
        }
    }
}
