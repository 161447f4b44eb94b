using Engine;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Net.Bots;

/// <summary>Aims and fires at the target that the derived class selects, once a second anew.</summary>
public abstract class BaseShootComponent(BotContext bot)
{
    private const int SelectionPeriod = 20;

    /// <summary>How far ahead somebody looks who sees no enemy.</summary>
    private const float IdleLook = 30;

    private float _maxDistance;
    private uint _enemyId;
    private int _nextUpdateTime;
    private Vector3 _lookPoint;

    public void Begin()
    {
        _maxDistance = -1;
        _enemyId = 0;
        _nextUpdateTime = 0;
    }

    /// <summary>Whether it aimed at an enemy. Otherwise it only looks somewhere.</summary>
    public bool TryApplyDecisionToInput(ref Sample sample, GameState state, uint clientId)
    {
        if (_maxDistance < 0) _maxDistance = ShootingHelper.GetMaxShootDistance(state, clientId);
        if (state.WorldState.CTransform[clientId] is not { } own) return false;
        if (state.Time >= _nextUpdateTime)
        {
            // Every bot chooses at a moment of its own.
            _nextUpdateTime = Math.Max(0, state.Time / SelectionPeriod * SelectionPeriod) + SelectionPeriod
                + (int)(clientId % SelectionPeriod);
            var enemyId = SelectTarget(state, clientId, bot.Targets, _maxDistance);
            if (enemyId != _enemyId) bot.Accuracy.StartTargeting(state.Time, bot.Settings.GetCurrentStrategy(clientId, state));
            _enemyId = enemyId;
        }

        if (state.WorldState.CTransform[_enemyId] is not { } enemy || !AvatarHelpers.IsVisible(state, clientId, _enemyId))
        {
            // Until the next choice the gun stays where the enemy was: at each bush it would swing to and fro.
            sample.LookPoint = _enemyId != 0
                ? _lookPoint
                : ShootingHelper.GetAimPoint(state, bot.Targets, clientId, own) + (Rotations.Forward(own.Rotation) * IdleLook);
            return false;
        }

        var aim = ShootingHelper.GetAimPoint(state, bot.Targets, _enemyId, enemy);
        if (state.WorldState.Movement[_enemyId] is { } movement) aim += movement.VelocityPerTick;
        bot.Accuracy.UpdateInaccuracyTarget(state.Time, bot.Settings.GetCurrentStrategy(clientId, state));
        // Between two choices the enemy may have gone behind a wall.
        sample.FireButtonPressed = sample.AbilityButtonPressedMask[0] = bot.Targets.IsVisible(state, clientId, _enemyId);
        var facing = Rotations.Look(Vectors.Normalize(aim - own.Position));
        var offset = bot.Accuracy.CurrentOffset;
        sample.LookPoint = _lookPoint = aim + Vector3.Transform(new Vector3(offset, 0), facing);
        return true;
    }

    protected abstract uint SelectTarget(GameState state, uint clientId, ITargetRegistry targets, float maxDistance);
}

public sealed class ShootToNearestEnemyComponent(BotContext bot) : BaseShootComponent(bot)
{
    protected override uint SelectTarget(GameState state, uint clientId, ITargetRegistry targets, float maxDistance) =>
        ShootingHelper.FindNearestTarget(state, targets, clientId, maxDistance);
}

/// <summary>Shoots at one chosen enemy while it can be seen, else at whoever is near.</summary>
public sealed class ShootToSpecialTargetComponent(BotContext bot) : BaseShootComponent(bot)
{
    private uint _targetId;

    public bool TargetNotFound { get; private set; }

    public void Begin(uint targetId)
    {
        _targetId = targetId;
        TargetNotFound = false;
        Begin();
    }

    protected override uint SelectTarget(GameState state, uint clientId, ITargetRegistry targets, float maxDistance)
    {
        var target = state.WorldState.CTransform[_targetId];
        TargetNotFound = target is null;
        if (target is null || state.WorldState.CTransform[clientId] is not { } own) return 0;
        var isReachable = Vector3.Distance(own.Position, ShootingHelper.GetAimPoint(state, targets, _targetId, target)) < maxDistance
            && AvatarHelpers.IsVisible(state, clientId, _targetId) && targets.IsVisible(state, clientId, _targetId);
        return isReachable ? _targetId : ShootingHelper.FindNearestTarget(state, targets, clientId, maxDistance);
    }
}
