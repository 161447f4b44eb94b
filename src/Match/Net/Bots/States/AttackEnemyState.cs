/*
 * Picks one living enemy at random, weighted by nearness, and merges the output of a walking and a
 * shooting component into one input sample per call. FillInputForState plans a new walk when there
 * is none or the last is complete; UpdateTargetPosition then keeps the current target while it
 * lives and otherwise has ChooseTarget draw another. The state ends by putting a NewDecisionState
 * into NextState, so the caller must look there after each call.
 */
using Engine;
using Engine.Navigation;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Bots.States;

/// <summary>Follows one enemy, the likelier the nearer it is, and shoots at it.</summary>
public sealed class AttackEnemyState(BotContext bot, bool attackOnlyPlayer) : BotState
{
    private readonly List<(uint Id, float Weight)> _candidates = [];
    private uint _targetId;
    /// <summary>
    /// Negative means not looked up yet; the first call fills it from the settings.
    /// </summary>
    private float _followOffset = -1;
    private MoveToPointComponent? _walk;
    private ShootToSpecialTargetComponent? _shoot;
    private bool _hadTarget;

    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        if (_followOffset < 0)
        {
            var memberId = state.WorldState.Avatar[clientId]!.SelectedDropTeamMemberId;
            _followOffset = bot.Settings.FollowOffset(state.RuleBook.DropTeamMember[memberId]!.TharnBalancePrefix ?? "");
        }

        // True for no walk as well as for a finished one, so a moving target is followed anew only
        // after the previous point is reached.
        if (_walk is not { MoveComplete: false }) UpdateTargetPosition(state, clientId);

        var sample = default(Sample);
        var isWalking = _walk?.TryApplyDecisionToInput(ref sample, state, clientId) ?? false;
        var isShooting = _shoot?.TryApplyDecisionToInput(ref sample, state, clientId) ?? false;
        if (isWalking || isShooting) input.Frame = sample;

        // A null _shoot passes here too; the NextState that UpdateTargetPosition has set then
        // stands.
        if (_shoot is not { TargetNotFound: true })
        {
            _hadTarget = true;
            return;
        }

        NextState = new NewDecisionState(bot, state);
        // Once this is set, NewDecisionState starts no further hunt. A hunt that loses its target
        // in its very first call leaves it unset.
        if (_hadTarget && attackOnlyPlayer) bot.Settings.ForceKillUsed = true;
    }

    private void UpdateTargetPosition(GameState state, uint clientId)
    {
        var isGone = state.WorldState.CTransform[_targetId] is null || state.WorldState.Dead[_targetId] is not null;
        if (isGone && !ChooseTarget(state, clientId))
        {
            NextState = new NewDecisionState(bot, state);
            return;
        }

        // Only the offset loses its height, not the target's position. With an offset of 10, the
        // direction (0.6, 0.8, 0) gives (6, 0, 0).
        var offset = Vectors.Normalize(bot.Random.InBall()) * _followOffset;
        _walk = WalkTo(state, clientId, state.WorldState.CTransform[_targetId]!.Position + offset with { Y = 0 });
    }

    private bool ChooseTarget(GameState state, uint clientId)
    {
        if (state.WorldState.CTransform[clientId] is not { } own) return false;
        _candidates.Clear();
        var sum = 0f;
        foreach (var enemyId in state.WorldState.Avatar.Ids)
        {
            if (!AvatarHelpers.AreTeamsDifferent(state, clientId, enemyId) || state.WorldState.Dead[enemyId] is not null) continue;
            if (attackOnlyPlayer && state.WorldState.Client[enemyId] is { IsBotOwner: true }) continue;
            if (state.WorldState.CTransform[enemyId] is not { } enemy || !CanReach(state, clientId, enemy.Position)) continue;
            // The lower bound keeps the division finite when both stand on one spot. Enemies at 10
            // and 30 weigh 0.1 and 0.033, so the nearer is drawn three times in four.
            var weight = 1 / MathF.Max(Vector3.Distance(own.Position, enemy.Position), Vectors.MinLength);
            _candidates.Add((enemyId, weight));
            sum += weight;
        }

        bot.Reseed(state, clientId);
        var draw = bot.Random.Range(0, sum);
        // Walks through the weights until the draw falls inside one: 0.12 is not below 0.1, leaves
        // 0.02, and that is below 0.033, so the second is taken.
        foreach (var (id, weight) in _candidates)
        {
            if (draw < weight)
            {
                _targetId = id;
                _shoot = new ShootToSpecialTargetComponent(bot, id);
                return true;
            }

            draw -= weight;
        }

        return false;
    }

    /// <summary>
    /// PathStatus is read after a trial run of a throwaway walk; the scratch sample keeps that run
    /// out of the real input.
    /// </summary>
    private bool CanReach(GameState state, uint clientId, Vector3 position)
    {
        var trial = WalkTo(state, clientId, position);
        var scratch = default(Sample);
        trial.TryApplyDecisionToInput(ref scratch, state, clientId);
        return trial.PathStatus == NavigationPathStatus.Complete;
    }

    private MoveToPointComponent WalkTo(GameState state, uint clientId, Vector3 position) =>
        new(bot, position, bot.Settings.NextPointDistance(clientId, state));
}
