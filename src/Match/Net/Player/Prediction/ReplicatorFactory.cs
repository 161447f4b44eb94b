using Engine;
using Tharn.Common.History;
using Tharn.Common.Projectiles.Ecs;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Tharn.Net.Prediction;

public interface IReplicatorFactory
{
    /// <summary>For a match that the network model has just joined.</summary>
    IReplicator CreateClientReplicator(IDebugWrapper debugWrapper, ITechnicalStatistics statistics, INetworkModel network);
}

/// <summary>
/// Puts the prediction of each match together. All of them use one physics world, so a factory serves one match at a time.
/// </summary>
/// <param name="isBot">Bots see the server's states as they are, without prediction.</param>
public sealed class ReplicatorFactory(
    bool isBot, ITharnPrefabProvider templates, IBadConnectionDataStorage badConnectionDataStorage, ITime time)
    : IReplicatorFactory, IDisposable
{
    /// <summary>Ticks over which lost states are counted.</summary>
    private const int PacketLossWindow = 40;
    private const int MostShooters = 12;

    private readonly TharnWorld _world = new(templates, "ClientReplicatorPhysics");

    public IReplicator CreateClientReplicator(IDebugWrapper debugWrapper, ITechnicalStatistics statistics, INetworkModel network)
    {
        var initialState = network.InitialState;
        Prepare(initialState);
        if (isBot) return new BotReplicator(network, new GameState.GameStatePools());

        var pools = GameState.GameStatePools.CreateStocked();
        var states = CreateStateHistory(pools, initialState);
        var inputs = new History<Sample>(GameState.HistorySize);
        var logic = new ClientGameLogic(_world, SingletonUtils.GetMatchMode(initialState));
        logic.Init(initialState);
        var prediction = new GameStatePrediction(logic);
        var packetLoss = new PacketLossStatistic(PacketLossWindow);
        var rollback = new RollbackSystem(states, prediction, inputs, debugWrapper);
        return new ClientReplicator(new ClientReplicatorParts(
            pools, network, new Predictor(initialState.Time, states, prediction, inputs, network, rollback, packetLoss),
            new GameStateInterpolator(states), badConnectionDataStorage, time, statistics, inputs, packetLoss, debugWrapper));
    }

    public void Dispose() => _world.Dispose();

    private static void Prepare(GameState initialState)
    {
        // What was fired before the player came is not shown again.
        foreach (var shot in initialState.WorldState.WeaponShot.Values) shot.ShotsHandled = shot.ShotsFired;
        initialState.Projectiles = new World();
        initialState.Random = new MatchRandom(0);
        initialState.ServerTime = initialState.ClientTime = initialState.Time;
    }

    private static GameStateHistory CreateStateHistory(GameState.GameStatePools pools, GameState initialState)
    {
        var states = new GameStateHistory(pools, GameState.HistorySize, initialState.Projectiles);
        for (var tick = 0; tick < states.Size; tick++)
        {
            var state = states.Get(tick);
            state.Random = initialState.Random;
            state.AnalyticsMetrics.StockPlayers(MostShooters);
        }

        states.UpdateRulebook(initialState.RuleBook);
        states.PutWithCopy(initialState);
        return states;
    }
}
