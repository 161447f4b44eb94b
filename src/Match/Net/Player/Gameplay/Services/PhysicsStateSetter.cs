using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Net.Gameplay;

/// <summary>Keeps the physics that the views aim and look through in step with the state that they show.</summary>
public interface IPhysicsStateSetter
{
    void SetState(GameState gameState);

    /// <summary>Loads the map of a match that begins.</summary>
    void Init(GameState gameState);

    void Reset();
}

public sealed class PhysicsStateSetter(ITharnWorld world) : IPhysicsStateSetter
{
    private readonly ExecutableSystem[] _systems =
    [
        new ResetPhysicsSystem(world, false),
        new LoadMapSystem(world),
        new CreateSummonBodySystem(world),
        new StockBodiesSystem(world),
        new CreatePhysicsBodySystem(world),
        new FinalizePhysicsSystem(world),
        new SetTransformToPhysicsSystem(world),
    ];

    public void Init(GameState gameState)
    {
        world.ReleaseMap();
        world.InitMap(gameState.RuleBook.Map[SingletonUtils.EntityId]!.PrefabId);
        foreach (var system in _systems) (system as IInitExecutableSystem)?.Init(gameState, isServer: false);
    }

    public void SetState(GameState gameState)
    {
        foreach (var system in _systems) system.Execute(gameState);
    }

    public void Reset() => world.ReleaseMap();
}

/// <summary>Nobody looks through a bot's eyes.</summary>
public sealed class FakePhysicsStateSetter : IPhysicsStateSetter
{
    public void SetState(GameState gameState)
    {
    }

    public void Init(GameState gameState)
    {
    }

    public void Reset()
    {
    }
}
