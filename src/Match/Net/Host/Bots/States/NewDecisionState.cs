using Tharn.Sim;

namespace Tharn.Net.Bots.States;

/// <summary>Decides what to do next, a moment after the last thing ended.</summary>
public sealed class NewDecisionState(BotStateFactory states) : BotState(states)
{
    private const int DelayTicks = 2;
    private int _decisionTick;

    public IBotState Begin(GameState state)
    {
        _decisionTick = state.Time + DelayTicks;
        return Begin();
    }

    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        if (state.Time < _decisionTick) return;
        if (!state.WorldState.Avatar[clientId]!.TharnInited)
        {
            if (state.WorldState.Dead[clientId] is null) NextState = States.CreateTharnSelectState();
            return;
        }

        // Until the creature stands in the fight there is nothing that it could do.
        if (state.WorldState.CTransform[clientId] is null) return;
        if (!Bot.Settings.ForceKillUsed && Bot.Settings.GetCurrentStrategy(clientId, state).CanForceAttackPlayer)
        {
            var hunt = States.CreateAttackEnemyState(attackOnlyPlayer: true);
            hunt.FillInputForState(input, state, clientId);
            if (hunt.NextState == hunt)
            {
                NextState = hunt;
                return;
            }
        }

        Bot.Reseed(state, clientId);
        var weights = Bot.Settings.GetWeights(clientId, state);
        var draw = Bot.Random.Range(0, weights.Sum);
        if (weights.CapturePoint > draw) NextState = States.CreateGoToCapturePointState();
        else if (weights.CapturePoint < draw && draw < weights.CapturePoint + weights.PatrolPoint)
            NextState = States.CreateGoToPatrolPointState();
        else NextState = States.CreateAttackEnemyState(attackOnlyPlayer: false);
    }
}
