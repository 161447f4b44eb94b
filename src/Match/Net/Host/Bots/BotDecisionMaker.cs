using Tharn.Net.Bots.States;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Bots;

/// <summary>One bot's mind: reads the match and answers with the same input that a player would send.</summary>
public sealed class BotDecisionMaker
{
    private readonly BotStateFactory _states;
    private IBotState _state;

    public BotDecisionMaker(BotContext bot)
    {
        _states = new BotStateFactory(bot);
        _state = _states.CreateIdleState();
    }

    public void ResetState()
    {
        _state = _states.CreateIdleState();
        _states.Bot.Progress.Reset();
    }

    public void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        if (state.WorldState.Avatar[clientId] is null) return;
        if (_state is not EndGameState && (SingletonUtils.MatchEnded(state) || state.WorldState.Eliminated[clientId] is not null))
            _state = _states.CreateEndGameState();
        else if (_state is not DeadState && state.WorldState.Dead[clientId] is not null)
            _state = _states.CreateDeadState();

        _state.FillInputForState(input, state, clientId);
        _state = _state.NextState;
    }
}

/// <summary>What a bot is at right now.</summary>
public interface IBotState
{
    /// <summary>Itself, or what comes after it.</summary>
    IBotState NextState { get; }

    void FillInputForState(IInputHolder input, GameState state, uint clientId);
}
