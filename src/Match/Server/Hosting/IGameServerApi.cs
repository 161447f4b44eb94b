using Tharn.Sim.Systems;

namespace Tharn.Server;

/// <summary>What operators and developers can ask of a running game server. Call it on the server's thread.</summary>
public interface IGameServerApi
{
    bool IsShuttingDown { get; }

    int FinishedGameCount { get; }

    /// <summary>The players of each match, as plain text.</summary>
    string GetGamesList();

    /// <summary>Everything about each match, as JSON.</summary>
    string GetFullDesc();

    /// <summary>JSON.</summary>
    string GetTelemetry();

    string GetPrometheusTelemetry();

    /// <summary>Who damaged whom lately, as JSON.</summary>
    string GetDamageLog(string gameId);

    string ExecuteSetBotActiveCommand(string gameId, bool val);

    string ExecuteCheatKillCommand(string gameId, uint clientId, CheatKillCommandType type);

    string ExecuteCheatSetTokensCommand(string gameId, uint clientId, uint quantity);

    string ExecuteCheatHasteCommand(string gameId, uint clientId);

    string ExecuteCheatTeleportToSpawnCommand(string gameId, uint clientId, int spawnIndex);

    string ExecuteEndGameCommand(string gameId, uint winnerTeamId);

    /// <summary>Starts no new matches. Whoever watches the server ends it once <see cref="IsReadyToShutdown"/>.</summary>
    void Shutdown();

    /// <summary>Ends all matches and the program.</summary>
    void QuickShutdown();

    bool IsReadyToShutdown();
}
