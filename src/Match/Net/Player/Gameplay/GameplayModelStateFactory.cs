using Tharn.Net.Prediction;
using Tharn.Sim;

namespace Tharn.Net.Gameplay;

/// <summary>Makes the states of one gameplay model, and keeps its connection from the first attempt until it is idle again.</summary>
public sealed class GameplayModelStateFactory(GameplayServices services)
{
    /// <summary>Rows of one table in the three states between which a local match is shown.</summary>
    private const int ShownStock = 192;

    private GameState.GameStatePools? _pools;
    private INetworkModel? _network;

    public GameplayServices Services => services;

    /// <summary>What there is to see outside a match.</summary>
    internal GameState EmptyState { get; } = new(new GameState.GameStatePools());

    internal NotLocalGameplay NotLocalGameplay { get; } = new();

    public IdleGameplayState CreateIdleState()
    {
        var last = _network?.GameInfo;
        _network?.Dispose();
        _network = null;
        return new IdleGameplayState(this, last?.GameId ?? "", last?.GameExistingState == GameInfo.GameExisting.NotFound);
    }

    public ConnectingGameplayState CreateConnectingState(GameInfo gameInfo) =>
        CreateConnectingState(gameInfo, services.PeerFactory.CreateClientPeer(gameInfo.ServerAddress, gameInfo.ServerPort));

    public ConnectingGameplayState CreateLocalConnectingState(GameInfo gameInfo) =>
        CreateConnectingState(gameInfo, services.PeerFactory.CreateLocalClientPeer());

    public ConnectingGameplayState CreateReconnectingState() => new(this, _network!, isReconnecting: true);

    public GameInstancePreparingState CreateGameInstancePreparingState(LocalGame game)
    {
        var games = services.GameInstanceFactory ?? throw new InvalidOperationException("This client can't run matches by itself.");
        var builder = games.CreateSequential(game, _pools ??= GameState.GameStatePools.CreateStocked());
        var client = new LocalClient(services.Time, game.PlayerId, builder.GameId, services.DeviceId);
        if (game.PlayerName.Length > 0) client.Name = game.PlayerName;
        return new GameInstancePreparingState(this, builder, game, client);
    }

    public InGameGameplayState CreateInGameState()
    {
        var network = _network!;
        var replicator = services.ReplicatorFactory.CreateClientReplicator(services.DebugWrapper, services.Statistics, network);
        var core = new NetGameplayCoreModel(
            services.Statistics, replicator, services.PhysicsStateSetter, services.DebugWrapper,
            new SimulationTimeCalculator(services.Time, network), network);
        var shown = new GameStateModel(network.InitialState, services.Tutorial, network.GameInfo.AvatarId);
        return new InGameGameplayState(this, network.GameInfo, core, shown, NotLocalGameplay);
    }

    public InGameGameplayState CreateLocalGameInstanceState(
        GameInfo gameInfo, IGameInstance gameInstance, ILocalGameplay localGameplay, LocalClient localClient)
    {
        var core = new LocalGameplayCoreModel(
            new GameState.GameStatePools(ShownStock), gameInstance, services.PhysicsStateSetter, localClient);
        var shown = new GameStateModel(gameInstance.CurrentGameState, services.Tutorial, gameInfo.AvatarId);
        return new InGameGameplayState(this, gameInfo, core, shown, localGameplay);
    }

    public DisconnectedGameplayState CreateDisconnectedGameState() => new(this, _network!);

    private ConnectingGameplayState CreateConnectingState(GameInfo gameInfo, IPeer peer)
    {
        _network = services.CreateNetworkModel(peer, gameInfo);
        return new ConnectingGameplayState(this, _network, isReconnecting: false);
    }
}
