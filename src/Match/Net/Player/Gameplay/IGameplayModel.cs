using Tharn.Sim;

namespace Tharn.Net.Gameplay;

public enum GameplayModelState
{
    Idle = 0,
    Connecting = 1,
    Game = 2,

    /// <summary>The connection was lost in the middle of a match; the player can come back or leave.</summary>
    Disconnected = 3,
}

/// <summary>
/// The player's way into a match, through it and out again. Call <see cref="Update"/> once a frame and then look at the state; the battle
/// views read the rest. What does not fit the state does nothing.
/// </summary>
public interface IGameplayModel
{
    GameplayModelState State { get; }

    /// <summary>What the battle views show; null outside a match.</summary>
    GameStateModel? GameStateModel { get; }

    /// <summary>The state of this frame, between two ticks; an empty one outside a match.</summary>
    GameState CurrentState { get; }

    /// <summary>Where the player is between two ticks, as far as somebody sets it.</summary>
    float NormalizedInterpolationTime { get; set; }

    string ServerAddress { get; }

    /// <summary>Of the current match, or of the last.</summary>
    string GameId { get; }

    /// <summary>The player's avatar.</summary>
    uint ClientEntityId { get; }

    /// <summary>The server knew no such match, so there is nothing to come back to.</summary>
    bool GameWasNotFoundOnLastGameConnection { get; }

    ILocalGameplay LocalGameplay { get; }

    void Connect(string serverAddress, int port, string gameId, string playerId, string playerName);

    /// <summary>Back into the match that was lost.</summary>
    void Reconnect();

    /// <summary>Joins any match of the server, or a new one.</summary>
    void CreateAndConnect(string serverAddress, int port, string playerId, string playerName);

    /// <summary>Plays against a server that is started in this process.</summary>
    void StartLocalGame(string playerName);

    /// <summary>Plays a match that runs in this process without any server.</summary>
    void CreateLocalGameInstance(LocalGame game);

    void Disconnect();

    void Update(TimeData time);

    /// <summary>What the player does this frame. It counts only while the fight is on.</summary>
    void SetInput(Sample sample);

    void SelectTharn(SpawnRequest request);
}
