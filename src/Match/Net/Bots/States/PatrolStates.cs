/*
 * Takes a bot to a random patrol point and lets it wander there for a limited time, shooting
 * meanwhile. GoToPatrolPoint chooses the point once, walks to it and hands it to
 * RandomMovementOnPatrolPoint, which alternates short walks with pauses. When the time is up, or
 * if there are no points at all, NewDecisionState takes over.
 */
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Net.Bots.States;

public sealed class GoToPatrolPoint(BotContext bot) : BotState
{
    private readonly ShootToNearestEnemyComponent _shoot = new(bot, onlyVisible: false);
    private MoveToPointComponent? _walk;
    private IBotPatrolPoint? _point;

    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        if (_walk is null)
        {
            // Snipers share the simple points when the map has none for them.
            var points = bot.Settings.IsSniper(clientId, state) && bot.PatrolPoints.SniperPatrolPoints.Count > 0
                ? bot.PatrolPoints.SniperPatrolPoints
                : bot.PatrolPoints.SimplePatrolPoints;
            if (points.Count == 0)
            {
                NextState = new NewDecisionState(bot, state);
                return;
            }

            _point = points[bot.Random.Range(0, points.Count)];
            _walk = new MoveToPointComponent(bot, _point.Position, bot.Settings.NextPointDistance(clientId, state));
        }

        var sample = default(Sample);
        var isWalking = _walk.TryApplyDecisionToInput(ref sample, state, clientId);
        var isShooting = _shoot.TryApplyDecisionToInput(ref sample, state, clientId);
        if (isWalking || isShooting) input.Frame = sample;
        // _point is set together with _walk, so it can't be null here.
        if (_walk.MoveComplete) NextState = new RandomMovementOnPatrolPoint(bot, _point!, state);
    }
}

/// <summary>Wanders about a patrol point for a while.</summary>
public sealed class RandomMovementOnPatrolPoint(BotContext bot, IBotPatrolPoint point, GameState madeIn) : BotState
{
    /// <summary>
    /// Drawn once when the state is made, so the walk to the point doesn't count.
    /// </summary>
    private readonly int _endTick = madeIn.Time + bot.Random.Range(point.MinPatrolDuration, point.MaxPatrolDuration);
    private ShootToNearestEnemyComponent? _shoot;
    private MoveToPointComponent? _walk;
    private int _changeTime;

    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        // Made late because the sniper check needs the client id, which the constructor doesn't
        // get. Snipers shoot only at visible enemies here.
        _shoot ??= new ShootToNearestEnemyComponent(bot, bot.Settings.IsSniper(clientId, state));
        var sample = default(Sample);
        var isWalking = _walk?.TryApplyDecisionToInput(ref sample, state, clientId) ?? false;
        var isShooting = _shoot.TryApplyDecisionToInput(ref sample, state, clientId);
        if (isWalking || isShooting) input.Frame = sample;

        if (_walk is { MoveComplete: true })
        {
            _walk = null;
            // A walk that ends at tick 100 with a draw of 30 is followed by the next at 130.
            // Before the first walk _changeTime is 0, so there is no pause.
            _changeTime = state.Time + bot.Random.Range(20, 40);
        }

        if (_walk is null && state.Time >= _changeTime)
        {
            // Not normalized, unlike the offset in AttackEnemyState, so the distance from the
            // point varies too.
            var offset = bot.Random.InBall() * point.PatrolRadius;
            _walk = new MoveToPointComponent(
                bot, point.Position + offset with { Y = 0 }, bot.Settings.NextPointDistance(clientId, state));
        }

        if (state.Time >= _endTick) NextState = new NewDecisionState(bot, state);
    }
}
