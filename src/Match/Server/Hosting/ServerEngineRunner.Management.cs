using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;
using Tharn.Net;
using Tharn.Sim.Systems;

namespace Tharn.Server;

public sealed partial class ServerEngineRunner : IGameServerApi
{
    private static readonly JsonSerializerOptions Indented = new() { WriteIndented = true };

    private readonly BitPacker _bitPacker = new();

    public bool IsShuttingDown { get; private set; }

    public int FinishedGameCount { get; private set; }

    public string GetGamesList()
    {
        var text = new StringBuilder();
        foreach (var game in _instances)
        {
            text.Append("Game ").Append(game.Id).Append(":\n");
            game.Publish(text);
        }

        return text.Append('\n').ToString();
    }

    public string GetFullDesc() =>
        new JsonObject { ["Games"] = new JsonArray([.. _instances.Select(game => game.FullDesc())]) }.ToJsonString(Indented);

    public string GetTelemetry() => _telemetry.Serialize();

    public string GetPrometheusTelemetry() => _telemetry.Prometheus();

    public string GetDamageLog(string gameId) => FindGame(gameId) is { } game
        ? new JsonObject { ["Damages"] = game.GetDamageLog() }.ToJsonString(Indented)
        : "Can't find game with id " + gameId;

    public string ExecuteSetBotActiveCommand(string gameId, bool val) => Deliver(gameId, cheats => cheats.SetBotActive(val));

    public string ExecuteCheatKillCommand(string gameId, uint clientId, CheatKillCommandType type) =>
        Deliver(gameId, cheats => cheats.Kill(clientId, type));

    public string ExecuteCheatSetTokensCommand(string gameId, uint clientId, uint quantity) =>
        Deliver(gameId, cheats => cheats.SetTokens(clientId, quantity));

    public string ExecuteCheatHasteCommand(string gameId, uint clientId) => Deliver(gameId, cheats => cheats.ApplyHaste(clientId));

    public string ExecuteCheatTeleportToSpawnCommand(string gameId, uint clientId, int spawnIndex) =>
        Deliver(gameId, cheats => cheats.ApplySpawnTeleport(clientId, spawnIndex));

    public string ExecuteEndGameCommand(string gameId, uint winnerTeamId) => Deliver(gameId, cheats => cheats.ApplyGameEnd(winnerTeamId));

    public void Shutdown()
    {
        if (IsShuttingDown) return;
        IsShuttingDown = true;
        _telemetry.ShuttingDown.Value = 1;
        _metaContext.OnShutdown();
    }

    public void QuickShutdown()
    {
        DisposeGames();
        _telemetry.ShuttingDown.Value = 1;

        // After this frame, so that whoever asked for it gets his answer.
        Runtime.Current.MainThread.Post(Runtime.Current.Quit);
    }

    public bool IsReadyToShutdown() => _instances.Count == 0 && IsShuttingDown && !_metaContext.ResultsPending;

    private string Deliver(string gameId, Action<ICheatHandler> command)
    {
        if (FindGame(gameId) is not { } game) return "Can't find game with id " + gameId;
        command(game.CheatHandler);
        return "Delivered to the game with id " + gameId;
    }

    private IGameInstance? FindGame(string gameId) => _instances.Find(game => game.Id == gameId);
}
