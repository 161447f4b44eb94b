using Nexarch.Domain.Model.Game;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Session.Models;

/// <summary>Where the client is on its way between lobby and battle.</summary>
public enum ApplicationState
{
    ConnectingToMeta = 0,
    Idle = 1,
    ConnectingToGame = 2,
    GameSearching = 3,
    InGame = 4,
    Disposed = 5,
    VersionIsObsolete = 6,
    AuthenticateAmbiguous = 7,
    CantAuthenticateByGc = 8,
}

/// <summary>What view states read of the client's model.</summary>
public interface IApplicationModel
{
    string ServerAddress { get; }

    string GameId { get; }

    uint ClientId { get; }

    /// <summary>Where a newer version is to be had.</summary>
    string UpdateURL { get; }

    /// <summary>Null outside a match.</summary>
    GameState? InterpolatedState { get; }

    /// <summary>Null outside a match.</summary>
    GameStateModel? GameStateModel { get; }

    float NormalizedInterpolationTime { get; }

    ApplicationState State { get; }

    /// <summary>Null for models that stand on nothing, as in tests.</summary>
    IMetaData? MetaData { get; }

    /// <summary>The server that was asked last knew no such match.</summary>
    bool GameNotFound { get; }

    /// <summary>The player has left so many matches that the backend lets him wait for the next.</summary>
    bool IsHeldBack => false;

    /// <summary>The connection was lost in the middle of a match.</summary>
    bool GamePlayConnectionLost { get; }

    ILocalGameplay? LocalGameplay { get; }

    /// <summary>The backend has found the current match, and pays for it.</summary>
    bool IsRewarded => false;
}

/// <summary>What view states ask of the client's model. What does not fit its state does nothing.</summary>
public interface IModelOperations
{
    /// <summary>Reaches whoever runs the current match, on a server or in this process.</summary>
    IGameServerRequestModel GameServerRequestModel { get; }

    void Connect(string serverAddress, string gameId, string playerName);

    void Reconnect();

    void CreateAndConnect(string serverAddress, string playerName);

    void StartLocalGame(string playerName);

    void Disconnect();

    void SetInput(Sample frame);

    void SelectTharn(SpawnRequest request);

    void StartGameSearching();

    /// <param name="ticketId">The squad's place in the matchmaking.</param>
    void StartSquadGameSearching(string ticketId);

    void FinishGameSearching();

    /// <summary>Fails outside a match.</summary>
    Task<GameResult?> GetMatchResultAsync(string gameId);

    /// <summary>The same for a match on this machine, of which the backend hears only now.</summary>
    Task<GameResult?> SaveMatchResultAsync(LocalGameplayStatistic localGameplayStatistic);
}
