/*
 * Gives the bot's states their common base and holds the ones that link the rest. A state fills
 * the input and names its successor in NextState, which is the state itself for as long as it
 * wants to go on. NewDecisionState is the hub: states that are done hand over to it, and it
 * chooses between selecting, hunting, capturing, patrolling and attacking.
 */
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Bots.States;

public abstract class BotState : IBotState
{
    /// <summary>
    /// NewDecisionState compares against this self-reference to learn whether a hunt could start.
    /// </summary>
    protected BotState() => NextState = this;

    public IBotState NextState { get; protected set; }

    public abstract void FillInputForState(IInputHolder input, GameState state, uint clientId);
}

/// <summary>Waits for the match.</summary>
public sealed class IdleState(BotContext bot) : BotState
{
    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        input.Frame = default;
        if (!SingletonUtils.MatchEnded(state)) NextState = new NewDecisionState(bot, state);
    }
}

public sealed class DeadState(BotContext bot) : BotState
{
    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        if (state.WorldState.Dead[clientId] is null) NextState = new NewDecisionState(bot, state);
    }
}

/// <summary>
/// Final: it neither touches the input nor ever names a successor.
/// </summary>
public sealed class EndGameState : BotState
{
    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
    }
}

/// <summary>Decides what to do next, a moment after the last thing ended.</summary>
public sealed class NewDecisionState(BotContext bot, GameState madeIn) : BotState
{
    /// <summary>
    /// Made at tick 100, it decides at 102 at the earliest, so states that end at once can't chase
    /// each other within a tick.
    /// </summary>
    private readonly int _decisionTick = madeIn.Time + 2;

    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        if (state.Time < _decisionTick) return;
        if (!state.WorldState.Avatar[clientId]!.TharnInited)
        {
            if (state.WorldState.Dead[clientId] is null) NextState = new TharnSelectState(bot);
            return;
        }

        if (state.WorldState.CTransform[clientId] is null) return;
        if (!bot.Settings.ForceKillUsed && bot.Settings.GetCurrentStrategy(clientId, state).CanForceAttackPlayer)
        {
            var hunt = new AttackEnemyState(bot, attackOnlyPlayer: true);
            // The hunt is tried out with the real input, so a successful one already acts in this
            // call. If it gives up, the weighted draw below decides instead.
            hunt.FillInputForState(input, state, clientId);
            if (hunt.NextState == hunt)
            {
                NextState = hunt;
                return;
            }
        }

        bot.Reseed(state, clientId);
        var weights = bot.Settings.GetWeights(clientId, state);
        var draw = bot.Random.Range(0, weights.Sum);
        // With CapturePoint 2, PatrolPoint 3 and a Sum of 10, a draw of 1 captures, 4 patrols and
        // 7 attacks.
        if (weights.CapturePoint > draw) NextState = new GoToCapturePointState(bot);
        else if (weights.CapturePoint < draw && draw < weights.CapturePoint + weights.PatrolPoint) NextState = new GoToPatrolPoint(bot);
        else NextState = new AttackEnemyState(bot, attackOnlyPlayer: false);
    }
}
