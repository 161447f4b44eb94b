namespace Tharn.Net.Gameplay;

/// <summary>No match. Remembers of the last one what the player is told.</summary>
public sealed class IdleGameplayState(GameplayModelStateFactory factory, string gameId, bool gameWasNotFound)
    : GameplayModelStateBase(factory)
{
    public override GameplayModelState State => GameplayModelState.Idle;

    public override string GameId => gameId;

    public override bool GameWasNotFoundOnLastGameConnection => gameWasNotFound;

    public override void Connect(string serverAddress, int port, string gameId, string playerId, string playerName) =>
        SetNewState(Factory.CreateConnectingState(CreateInfo(serverAddress, port, gameId, playerId, playerName)));

    public override void CreateAndConnect(string serverAddress, int port, string playerId, string playerName) =>
        Connect(serverAddress, port, "", playerId, playerName);

    public override void StartLocalGame(string playerName) =>
        SetNewState(Factory.CreateLocalConnectingState(CreateInfo("127.0.0.1", 0, "", playerName, playerName)));

    public override void CreateLocalGameInstance(LocalGame game) => SetNewState(Factory.CreateGameInstancePreparingState(game));

    private GameInfo CreateInfo(string serverAddress, int port, string gameId, string playerId, string playerName) =>
        new(serverAddress, port, gameId, playerId, playerName, Factory.Services.DeviceId);
}
