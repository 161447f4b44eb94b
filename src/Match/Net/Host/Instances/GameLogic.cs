/*
 * Advances the state of a match by one tick per call. The constructor chooses the systems by the
 * match mode it finds in the state, so the rule book must be in place before. AdvanceOneTick then
 * runs them in list order on that shared state and packs the result.
 */
using Tharn.Common.Logger;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Net;

public interface IGameLogic : IDisposable
{
    void AdvanceOneTick(GameState state);
}

/// <summary>The server's simulation of one match: runs all systems for each tick.</summary>
public sealed class GameLogic : IGameLogic
{
    private readonly List<ExecutableSystem> _systems;

    public GameLogic(ITharnWorld world, IGameStateHistory history, GameState state)
    {
        var timeMachine = new TimeMachine(
            history, state,
            [
                new ResetPhysicsSystem(world, true),
                new CreatePhysicsBodySystem(world),
                new FinalizePhysicsSystem(world),
                new SetTransformToPhysicsSystem(world),
            ]);
        _systems = SystemFactory.CreateSystems(world, server: true, SingletonUtils.GetMatchMode(state), timeMachine);
        foreach (var system in _systems.OfType<IInitExecutableSystem>()) system.Init(state, isServer: true);
    }

    public void AdvanceOneTick(GameState state)
    {
        // Time moves first, so the systems see the number of the tick they produce: from 41 they
        // run as 42.
        state.Time++;
        foreach (var system in _systems)
        {
            // Caught per system, so one failure is logged and the later systems still run, on
            // whatever the failed one had changed.
            try
            {
                system.Execute(state);
            }
            catch (Exception failure)
            {
                Log.Exception(failure);
            }
        }

        // Before the floats are rounded and the state becomes history, so that deltas find what the clients have.
        Personalizer.PrePack(state.WorldState);
        state.WorldState.DeleteEmptyEntities();
        state.WorldState.Repack();
    }

    public void Dispose()
    {
        foreach (var system in _systems.OfType<IDisposable>()) system.Dispose();
    }
}
