using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Tharn.Net.Bots.States;

/// <summary>A state begins anew each time the bot enters it; what it remembers from the last time is void.</summary>
public abstract class BotState(BotStateFactory states) : IBotState
{
    protected BotStateFactory States { get; } = states;

    protected BotContext Bot => States.Bot;

    public IBotState NextState { get; protected set; } = null!;

    public virtual IBotState Begin() => NextState = this;

    public abstract void FillInputForState(IInputHolder input, GameState state, uint clientId);
}

/// <summary>Waits for the match.</summary>
public sealed class IdleState(BotStateFactory states) : BotState(states)
{
    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        input.Frame = default;
        if (!SingletonUtils.MatchEnded(state)) NextState = States.CreateNewDecisionState(state);
    }
}

public sealed class DeadState(BotStateFactory states) : BotState(states)
{
    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
        if (state.WorldState.Dead[clientId] is null) NextState = States.CreateNewDecisionState(state);
    }
}

public sealed class EndGameState(BotStateFactory states) : BotState(states)
{
    public override void FillInputForState(IInputHolder input, GameState state, uint clientId)
    {
    }
}
