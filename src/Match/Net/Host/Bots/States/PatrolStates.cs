using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Net.Bots.States;

public sealed class GoToPatrolPoint(BotStateFactory states) : BotState(states)
{
    private readonly MoveToPointComponent _walk = new(states.Bot);
    private readonly ShootToNearestEnemyComponent _shoot = new(states.Bot);
    private IBotPatrolPoint? _point;

    public override IBotState Begin()
    {
        _point = null;
        _shoot.Begin();
        return base.Begin();
    }

    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        if (_point is null)
        {
            var points = Bot.Settings.IsSniper(clientId, state) && Bot.PatrolPoints.SniperPatrolPoints.Count > 0
                ? Bot.PatrolPoints.SniperPatrolPoints
                : Bot.PatrolPoints.SimplePatrolPoints;
            if (points.Count == 0)
            {
                NextState = States.CreateNewDecisionState(state);
                return;
            }

            _point = points[Bot.Random.Range(0, points.Count)];
            _walk.Begin(state, clientId, _point.Position);
        }

        var sample = default(Sample);
        var isWalking = _walk.TryApplyDecisionToInput(ref sample, state, clientId);
        var isShooting = _shoot.TryApplyDecisionToInput(ref sample, state, clientId);
        if (isWalking || isShooting) input.Frame = sample;
        if (_walk.MoveComplete) NextState = States.CreateRandomMovementOnPatrolPointState(_point, state);
    }
}

/// <summary>Wanders about a patrol point for a while.</summary>
public sealed class RandomMovementOnPatrolPoint(BotStateFactory states) : BotState(states)
{
    private readonly MoveToPointComponent _walk = new(states.Bot);
    private readonly ShootToNearestEnemyComponent _shoot = new(states.Bot);
    private IBotPatrolPoint _point = null!;
    private int _endTick;
    private int _changeTime;
    private bool _isUnderWay;

    public IBotState Begin(IBotPatrolPoint point, GameState state)
    {
        _point = point;
        _endTick = state.Time + Bot.Random.Range(point.MinPatrolDuration, point.MaxPatrolDuration);
        _changeTime = 0;
        _isUnderWay = false;
        _shoot.Begin();
        return Begin();
    }

    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        var sample = default(Sample);
        if (_isUnderWay) _walk.TryApplyDecisionToInput(ref sample, state, clientId);
        var isShooting = _shoot.TryApplyDecisionToInput(ref sample, state, clientId);
        // Also while he rests: with his old input he would run on.
        input.Frame = sample;

        if (_isUnderWay && _walk.MoveComplete)
        {
            _isUnderWay = false;
            _changeTime = state.Time + Bot.Random.Range(20, 40);
        }

        // In a fight nobody stands about.
        if (!_isUnderWay && (isShooting || state.Time >= _changeTime))
        {
            var offset = Bot.Random.InBall() * _point.PatrolRadius;
            _walk.Begin(state, clientId, _point.Position + offset with { Y = 0 });
            _isUnderWay = true;
        }

        if (state.Time >= _endTick) NextState = States.CreateNewDecisionState(state);
    }
}
