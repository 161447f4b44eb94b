using Engine;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Bots.States;

/// <summary>Follows one enemy, the likelier the nearer it is, and shoots at it.</summary>
public sealed class AttackEnemyState(BotStateFactory states) : BotState(states)
{
    private readonly List<(uint Id, float Weight)> _candidates = new(6);
    private readonly MoveToPointComponent _walk = new(states.Bot);
    private readonly MoveToPointComponent _trial = new(states.Bot);
    private readonly ShootToSpecialTargetComponent _shoot = new(states.Bot);
    private bool _attackOnlyPlayer;
    private uint _targetId;
    private float _followOffset;
    private bool _isUnderWay;
    private bool _hadTarget;

    public IBotState Begin(bool attackOnlyPlayer)
    {
        _attackOnlyPlayer = attackOnlyPlayer;
        _targetId = 0;
        _followOffset = -1;
        _isUnderWay = false;
        _hadTarget = false;
        return Begin();
    }

    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        if (_followOffset < 0)
        {
            var memberId = state.WorldState.Avatar[clientId]!.SelectedDropTeamMemberId;
            _followOffset = Bot.Settings.FollowOffset(state.RuleBook.DropTeamMember[memberId]!.TharnBalancePrefix ?? "");
        }

        if (!_isUnderWay || _walk.MoveComplete) UpdateTargetPosition(state, clientId);

        var sample = default(Sample);
        if (_isUnderWay) _walk.TryApplyDecisionToInput(ref sample, state, clientId);
        if (_targetId != 0) _shoot.TryApplyDecisionToInput(ref sample, state, clientId);
        // Also where there is no way: with his old input he would run on, against whatever stands there.
        input.Frame = sample;

        if (_targetId == 0 || !_shoot.TargetNotFound)
        {
            _hadTarget = true;
            return;
        }

        if (_hadTarget && _attackOnlyPlayer) Bot.Settings.ForceKillUsed = true;
        NextState = States.CreateNewDecisionState(state);
    }

    private void UpdateTargetPosition(GameState state, uint clientId)
    {
        var isGone = state.WorldState.CTransform[_targetId] is null || state.WorldState.Dead[_targetId] is not null;
        if (isGone && !ChooseTarget(state, clientId))
        {
            NextState = States.CreateNewDecisionState(state);
            return;
        }

        var offset = Vectors.Normalize(Bot.Random.InBall()) * _followOffset;
        _walk.Begin(state, clientId, state.WorldState.CTransform[_targetId]!.Position + offset with { Y = 0 });
        _isUnderWay = true;
    }

    private bool ChooseTarget(GameState state, uint clientId)
    {
        if (state.WorldState.CTransform[clientId] is not { } own) return false;
        _candidates.Clear();
        var sum = 0f;
        foreach (var enemyId in state.WorldState.Avatar.Ids)
        {
            if (!AvatarHelpers.AreTeamsDifferent(state, clientId, enemyId) || state.WorldState.Dead[enemyId] is not null) continue;
            if (_attackOnlyPlayer && state.WorldState.Client[enemyId] is { IsBotOwner: true }) continue;
            if (state.WorldState.CTransform[enemyId] is not { } enemy || !_trial.CanReach(state, clientId, enemy.Position)) continue;
            var weight = 1 / MathF.Max(Vector3.Distance(own.Position, enemy.Position), Vectors.MinLength);
            _candidates.Add((enemyId, weight));
            sum += weight;
        }

        Bot.Reseed(state, clientId);
        var draw = Bot.Random.Range(0, sum);
        foreach (var (id, weight) in _candidates)
        {
            if (draw < weight)
            {
                _targetId = id;
                _shoot.Begin(id);
                return true;
            }

            draw -= weight;
        }

        return false;
    }
}
