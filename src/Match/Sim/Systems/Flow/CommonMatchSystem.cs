/*
 * Drives the match's states by time and player count: PreCombat, CombatPreparation, Combat, and
 * from PostCombat to ReadyToDispose. Combat has no case here, because it is left through
 * MatchEnd.Declare. Each run makes at most one transition, and Enter records the tick of the
 * change and the timeout that the next run compares with.
 */
using Tharn.Common.Logger;
using Match = Tharn.Common.WorldState.Match;

namespace Tharn.Sim.Systems;

/// <summary>Waits for players, counts down, and closes the match after its result was shown.</summary>
public sealed class CommonMatchSystem : ExecutableSystem
{
    public override void Execute(GameState gs)
    {
        var match = gs.WorldState.Match[SingletonUtils.EntityId]!;
        var rules = gs.RuleBook.Match[SingletonUtils.EntityId]!;
        // Strictly later: a state entered at tick 100 with a duration of 50 has timed out at 151,
        // not at 150.
        var timedOut = gs.Time > match.StateTimeout;
        switch (match.StateId)
        {
            case MatchState.PreCombat when gs.WorldState.Client.Count >= rules.MinPlayersToStartMatch || timedOut:
                Enter(gs, match, MatchState.CombatPreparation, rules.MaxCombatPreparationDurationTicks);
                Log.Info("Match " + rules.GameId + " State set to Combat Preparation");
                break;
            case MatchState.CombatPreparation when timedOut || DebugRuntimeValues.SkipMatchStartTime:
                Enter(gs, match, MatchState.Combat, rules.MaxCombatDurationTicks);
                Log.Info("Match " + rules.GameId + " State set to Combat");
                break;
            case MatchState.PostCombat when timedOut:
                // Does not go through Enter, as no case waits for this state to time out.
                match.StateId = MatchState.ReadyToDispose;
                match.StateChangeTick = gs.Time;
                Log.Info("Match " + rules.GameId + " State set to ReadyToDispose");
                break;
        }
    }

    private static void Enter(GameState gs, Match match, MatchState state, int durationTicks)
    {
        match.StateId = state;
        match.StateChangeTick = gs.Time;
        match.StateTimeout = gs.Time + durationTicks;
    }
}
