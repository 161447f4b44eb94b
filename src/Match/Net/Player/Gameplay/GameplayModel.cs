using Engine;
using Tharn.Sim;

namespace Tharn.Net.Gameplay;

/// <inheritdoc cref="IGameplayModel"/>
public sealed class GameplayModel : GenericContext.State<GameplayModelStateBase>, IGameplayModel
{
    public GameplayModel(GameplayModelStateFactory factory)
    {
        BecomeContext();
        SetNewState(factory.CreateIdleState());
    }

    public GameplayModelState State => Execute.State;

    public GameStateModel? GameStateModel => Execute.GameStateModel;

    public GameState CurrentState => Execute.CurrentState;

    public float NormalizedInterpolationTime { get; set; }

    public string ServerAddress => Execute.ServerAddress;

    public string GameId => Execute.GameId;

    public uint ClientEntityId => Execute.ClientEntityId;

    public bool GameWasNotFoundOnLastGameConnection => Execute.GameWasNotFoundOnLastGameConnection;

    public ILocalGameplay LocalGameplay => Execute.LocalGameplay;

    public void Connect(string serverAddress, int port, string gameId, string playerId, string playerName) =>
        Execute.Connect(serverAddress, port, gameId, playerId, playerName);

    public void Reconnect() => Execute.Reconnect();

    public void CreateAndConnect(string serverAddress, int port, string playerId, string playerName) =>
        Execute.CreateAndConnect(serverAddress, port, playerId, playerName);

    public void StartLocalGame(string playerName) => Execute.StartLocalGame(playerName);

    public void CreateLocalGameInstance(LocalGame game) => Execute.CreateLocalGameInstance(game);

    public void Disconnect() => Execute.Disconnect();

    public void Update(TimeData time) => Execute.Update(time);

    public void SetInput(Sample sample) => Execute.SetInput(sample);

    public void SelectTharn(SpawnRequest request) => Execute.SelectTharn(request);
}
