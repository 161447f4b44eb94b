namespace Tharn.Net;

/// <summary>Which game a client joins, and as whom. The server's answers fill in the rest.</summary>
public sealed class GameInfo(string serverAddress, int serverPort, string gameId, string playerId, string playerName, string deviceId)
{
    public enum GameExisting
    {
        NotDetermined = 0,
        Found = 1,

        /// <summary>The server knows no such game, or the player does not belong to it.</summary>
        NotFound = 2,
    }

    public string ServerAddress { get; } = serverAddress;

    public int ServerPort { get; } = serverPort;

    /// <summary>The account, by which the client also finds itself in the world state.</summary>
    public string PlayerId { get; } = playerId;

    public string PlayerName { get; } = playerName;

    /// <summary>Whoever has another one can't take the player's seat.</summary>
    public string DeviceId { get; } = deviceId;

    /// <summary>The player's entity in the world state, once connected.</summary>
    public uint AvatarId { get; internal set; }

    /// <summary>Empty until a server has found a game for somebody who asked for none.</summary>
    public string GameId { get; internal set; } = gameId;

    public GameExisting GameExistingState { get; internal set; }
}
