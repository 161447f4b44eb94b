using Tharn.Sim;

namespace Tharn.Net.Bots.States;

/// <summary>Walks to a tower, shooting on the way.</summary>
public sealed class GoToCapturePointState(BotStateFactory states) : BotState(states)
{
    private readonly MoveToPointComponent _walk = new(states.Bot);
    private readonly ShootToNearestEnemyComponent _shoot = new(states.Bot);
    private uint _towerId;

    public override IBotState Begin()
    {
        _towerId = 0;
        _shoot.Begin();
        return base.Begin();
    }

    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        if (_towerId == 0) ChooseTower(state, clientId);
        var sample = default(Sample);
        var isWalking = _towerId != 0 && _walk.TryApplyDecisionToInput(ref sample, state, clientId);
        var isShooting = _shoot.TryApplyDecisionToInput(ref sample, state, clientId);
        if (isWalking || isShooting) input.Frame = sample;
        else NextState = States.CreateNewDecisionState(state);
        if (_towerId != 0 && _walk.MoveComplete) NextState = States.CreateWaitPointCapturedState(_towerId);
    }

    private void ChooseTower(GameState state, uint clientId)
    {
        var reachable = 0;
        foreach (var tower in state.WorldState.CaptureTower.Values) reachable += tower.Reachable ? 1 : 0;
        var chosen = Bot.Random.Range(0, reachable);
        foreach (var (towerId, tower) in state.WorldState.CaptureTower)
        {
            if (!tower.Reachable || chosen-- > 0) continue;
            _towerId = towerId;
            _walk.BeginToTower(state, clientId, towerId);
            return;
        }
    }
}

/// <summary>Stays around the tower until the own team has it.</summary>
public sealed class WaitPointCapturedState(BotStateFactory states) : BotState(states)
{
    private const float LeaveDistance = 25;
    private const int ChangePositionPeriod = 60;
    private readonly MoveToPointComponent _walk = new(states.Bot);
    private readonly ShootToNearestEnemyComponent _shoot = new(states.Bot);
    private uint _towerId;
    private int _changeTime;

    public IBotState Begin(uint towerId)
    {
        _towerId = towerId;
        _changeTime = 0;
        _shoot.Begin();
        return Begin();
    }

    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        if (state.WorldState.CTransform[clientId] is not { } own)
        {
            NextState = States.CreateNewDecisionState(state);
            return;
        }

        var sample = default(Sample);
        var isShooting = _shoot.TryApplyDecisionToInput(ref sample, state, clientId);
        // In a fight nobody stands about.
        if (state.Time > _changeTime || (isShooting && _walk.MoveComplete))
        {
            _walk.BeginToTower(state, clientId, _towerId);
            _changeTime = state.Time + ChangePositionPeriod;
        }

        var isWalking = _walk.TryApplyDecisionToInput(ref sample, state, clientId);
        if (isWalking || isShooting) input.Frame = sample;

        if (state.WorldState.CaptureTower[_towerId] is not { } tower) return;
        var isOwn = tower.State == CapturePointState.Captured
            && state.WorldState.TeamRef[_towerId]!.TeamId == state.WorldState.TeamRef[clientId]!.TeamId;
        if (isOwn || Vector3.Distance(own.Position, state.WorldState.CTransform[_towerId]!.Position) > LeaveDistance)
            NextState = States.CreateNewDecisionState(state);
    }
}
