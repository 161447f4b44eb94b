using Client.Texts;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>Shows the capture point on which the player stands, and says what happens there.</summary>
internal sealed class CapturePointPresenter(IHudWindow hudWindow, uint allyTeamId)
{
    private readonly List<bool> _aliveWeakSpots = new(8);
    private bool _onPoint;
    private CapturePointState _lastState = CapturePointState.Neutral;
    private CaptureContestState _lastCapture = CaptureContestState.Uncontested;
    private bool _isHealing;

    public void Draw(GameState state, uint clientId)
    {
        if (state.WorldState.AvatarVolatile[clientId] is not { } avatar) return;
        var pointId = avatar.StandingAtPointId;
        if (state.WorldState.CaptureTower[pointId] is { } point) DrawPoint(state, clientId, pointId, point);
        else Leave();
    }

    public void Leave()
    {
        if (!_onPoint) return;
        _aliveWeakSpots.Clear();
        hudWindow.DrawCapturePoint(false, 0, CapturePointState.Neutral, false, "", 0, _aliveWeakSpots);
        hudWindow.DrawPointContestedStatus(false, true, "");
        hudWindow.DrawPointHealingStatus(false, true);
        hudWindow.DrawPointIsCaptured(false);
        (_lastCapture, _isHealing, _onPoint) = (CaptureContestState.Uncontested, false, false);
    }

    private void DrawPoint(GameState state, uint clientId, uint pointId, CaptureTower point)
    {
        if (state.RuleBook.CaptureTower[point.RulebookId] is not { } rules) return;
        var tag = TowerNames.Of(rules.Tag);
        var isAlly = point.CaptureTeamId == allyTeamId;
        var towerHealth = state.WorldState.Health[pointId] is { MaxHealth: > 0 } health ? health.CurrentHealth / health.MaxHealth : 1;
        ListWeakSpots(state, pointId);
        hudWindow.DrawCapturePoint(true, point.CaptureProgress, point.State, isAlly, tag, towerHealth, _aliveWeakSpots);
        // Whoever steps onto a point hears only of what changes from now on.
        if (!_onPoint) (_onPoint, _lastState) = (true, point.State);
        if (point.State == CapturePointState.Captured && _lastState != CapturePointState.Captured && isAlly)
        {
            hudWindow.DrawPointIsCaptured(true);
            var points = (int)SingletonUtils.GetScore(state).TeamScorePerPointCapture;
            hudWindow.DrawScoreAddition(AdditionalPointType.TowerCapturedPoints, points);
        }

        if (point.State != _lastState || point.Contest != _lastCapture)
        {
            var isCapturing = point is { State: CapturePointState.Capturing, Contest: CaptureContestState.SingleTeam };
            hudWindow.DrawPointIsCapturing(true, !isCapturing);
            DrawContest(point, isAlly);
        }

        DrawHealing(state, clientId, pointId, point);
        (_lastState, _lastCapture) = (point.State, point.Contest);
    }

    private void ListWeakSpots(GameState state, uint pointId)
    {
        _aliveWeakSpots.Clear();
        foreach (var (id, spot) in state.WorldState.TowerWeakSpot)
        {
            if (spot.TowerId == pointId) _aliveWeakSpots.Add(state.WorldState.Health[id] is { CurrentHealth: not 0 });
        }
    }

    private void DrawContest(CaptureTower point, bool isAlly)
    {
        if (point.Contest == CaptureContestState.MultipleTeams)
        {
            var key = point.State != CapturePointState.Captured ? "battle.contesting" : isAlly ? "battle.defend" : "battle.attack";
            hudWindow.DrawPointContestedStatus(true, false, key);
        }
        else if (_lastCapture == CaptureContestState.MultipleTeams)
        {
            hudWindow.DrawPointContestedStatus(true, true, "");
        }
    }

    private void DrawHealing(GameState state, uint clientId, uint pointId, CaptureTower point)
    {
        var world = state.WorldState;
        if (world.TeamRef[pointId] is not { } pointTeam || world.Health[clientId] is null) return;
        var (left, full) = Vitality.Of(world, clientId);
        var isHealing = point.Contest == CaptureContestState.SingleTeam && pointTeam.TeamId == allyTeamId
            && left < full && SingletonUtils.GetGamePlaySettings(state).CapturePointHealPerInterval > 0;
        if (isHealing == _isHealing) return;
        hudWindow.DrawPointHealingStatus(true, !isHealing);
        _isHealing = isHealing;
    }
}
