using Tharn.Common.Logger;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Net.Prediction;

/// <summary>The client's share of the simulation: the same systems as the server's, without those that only a server may run.</summary>
public sealed class ClientGameLogic(ITharnWorld world, MatchMode mode) : IDisposable
{
    private readonly List<ExecutableSystem> _systems = SystemFactory.CreateSystems(world, server: false, mode, timeMachine: null);
    private readonly UnseenShots _unseenShots = new();

    public void Init(GameState initialState)
    {
        world.ReleaseMap();
        world.InitMap(initialState.RuleBook.Map[SingletonUtils.EntityId]!.PrefabId);
        foreach (var system in _systems) (system as IInitExecutableSystem)?.Init(initialState, isServer: false);
    }

    /// <summary>One tick, whose number the state already has.</summary>
    public void Execute(GameState gameState, uint id, bool isRollback)
    {
        _unseenShots.Remember(gameState, id);
        foreach (var system in _systems)
        {
            try
            {
                system.Execute(gameState, id, isRollback);
            }
            catch (Exception failure)
            {
                Log.Exception(failure);
            }
        }

        _unseenShots.Pay(gameState);
        gameState.WorldState.Repack();
    }

    public void Dispose()
    {
        foreach (var system in _systems) (system as IDisposable)?.Dispose();
        world.ReleaseMap();
    }
}
