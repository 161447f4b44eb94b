using System.Net;
using System.Text.RegularExpressions;
using Engine;
using Tharn.Server;
using Tharn.Sim.Systems;

namespace Match.Tests.Server;

public sealed class HttpServerTests : IDisposable
{
    private const string Id = "0123456789abcdef0123456789abcdef";
    private readonly Runtime _runtime = new();
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly Api _api = new();
    private readonly TemporaryFolder _logs = new();

    public void Dispose()
    {
        _log.Dispose();
        _runtime.Dispose();
        _logs.Dispose();
    }

    [Theory]
    [InlineData("/", "Help page")]
    [InlineData("/help", "Help page")]
    [InlineData("/help?x", "Page not found!")]
    [InlineData("/games", "the games")]
    [InlineData("/games?x=1", "Page not found!")]
    [InlineData("/desc", "the description")]
    [InlineData("/metrics", "the telemetry")]
    [InlineData("/prometheus", "the prometheus text")]
    [InlineData("/build_info", "BuildInfo file not found in Resources folder!")]
    [InlineData("/damage_log/a", "damage of a")]
    [InlineData("/damage_log/a/", "Command /damage_log/a/ has wrong parameter quantity")]
    [InlineData("/cheat/kill/" + Id + "/7/4", "was delivered with result: kill 7 Enemies")]
    [InlineData("/cheat/kill/" + Id + "/7/9", "has wrong third parameter: 9")]
    [InlineData("/cheat/kill/" + Id + "/-7/4", "has wrong second parameter: -7")]
    [InlineData("/cheat/kill/x/7/4", "has wrong first parameter: x")]
    [InlineData("/cheat/kill/" + Id + "/7/4/", "has wrong parameter quantity")]
    [InlineData("/cheat/tokens/" + Id + "/7/many", "has wrong third parameter: many")]
    [InlineData("/cheat/tokens/" + Id + "/7/4294967295", "result: tokens 7 4294967295")]
    [InlineData("/cheat/haste/" + Id + "/7", "result: haste 7")]
    [InlineData("/cheat/teleporttonextspawn/" + Id + "/7/-1", "result: teleport 7 -1")]
    [InlineData("/cheat/wingame/" + Id + "/2", "result: winner 2")]
    [InlineData("/cheat/bots/" + Id + "/0", "result: bots False")]
    [InlineData("/cheat/bots/" + Id + "/2", "has wrong second parameter: 2")]
    [InlineData("/cheat/perk/" + Id + "/2", "Page not found!")]
    public void DevelopersGetEverything(string path, string expected) => Assert.Contains(expected, Ask(path, hasCheats: true));

    [Theory]
    [InlineData("/cheat/haste/" + Id + "/7")]
    [InlineData("/damage_log/a")]
    public void PlayersServersHaveNoCheats(string path) => Assert.Equal("Page not found!", Ask(path, hasCheats: false));

    [Fact]
    public void TheLogComesWithAsManyLinesAsAskedFor()
    {
        Assert.Equal("Log file  not found", Ask("/log"));
        File.WriteAllText(_logs["Tharnfall_3_1.log"], "of another server, which ended at once");
        File.WriteAllLines(_logs[$"Tharnfall_2_{Environment.ProcessId}.log"], Enumerable.Range(0, 300).Select(line => line.ToString()));
        foreach (var (path, lines) in (ReadOnlySpan<(string, int)>)
            [
                ("/log", 100), ("/logs", 100), ("/log?s=50&x=1", 50), ("/log?s=abc", 100), ("/log?s=", 100), ("/log?s=-5", 1),
                ("/log?s=999999999", 300),
            ])
        {
            Assert.Equal(lines, Ask(path).Count(letter => letter == '\n'));
        }
    }

    [Fact]
    public void BothWaysToEndTheServerReachIt()
    {
        Ask("/quick_shutdown", method: HttpMethod.Get);
        Assert.Equal("", Ask("/shutdown"));
        Assert.Equal("", Ask("/quick_shutdown"));
        Assert.Equal(["shutdown", "quick"], _api.Ended);
    }

    [Fact]
    public void TheHelpPageListsOnlyWhatThereIs()
    {
        var forms = Regex.Matches(Ask("/", hasCheats: true), "/cheat/[^<]+").Select(form => form.Value).ToList();
        Assert.Equal(6, forms.Count);
        foreach (var form in forms)
            Assert.Contains("was delivered", Ask(Regex.Replace(form.Replace("{instanceId}", Id), "{.+?}", "1"), hasCheats: true));

        Assert.DoesNotContain("/cheat/", Ask("/"));
    }

    private string Ask(string path, bool hasCheats = false, HttpMethod? method = null)
    {
        var server = new HttpServer(_api, IPAddress.Loopback, 0, _logs.Path, hasCheats);
        server.Start();
        method ??= path.Contains("shutdown") || path.StartsWith("/cheat/") ? HttpMethod.Post : HttpMethod.Get;
        var request = new HttpRequestMessage(method, server.Address.TrimEnd('/') + path);
        var answer = Task.Run(async () =>
        {
            // The server's farewell waits for visitors who have not hung up.
            using var client = new HttpClient();
            return await (await client.SendAsync(request)).Content.ReadAsStringAsync();
        });
        Waiting.Until(() => answer.IsCompleted, server.Update);
        server.Stop();
        return answer.Result;
    }

    private sealed class Api : IGameServerApi
    {
        public List<string> Ended { get; } = [];

        public bool IsShuttingDown => false;

        public int FinishedGameCount => 0;

        public string GetGamesList() => "the games";

        public string GetFullDesc() => "the description";

        public string GetTelemetry() => "the telemetry";

        public string GetPrometheusTelemetry() => "the prometheus text";

        public string GetDamageLog(string gameId) => "damage of " + gameId;

        public string ExecuteSetBotActiveCommand(string gameId, bool val) => $"bots {val}";

        public string ExecuteCheatKillCommand(string gameId, uint clientId, CheatKillCommandType type) => $"kill {clientId} {type}";

        public string ExecuteCheatSetTokensCommand(string gameId, uint clientId, uint quantity) => $"tokens {clientId} {quantity}";

        public string ExecuteCheatHasteCommand(string gameId, uint clientId) => $"haste {clientId}";

        public string ExecuteCheatTeleportToSpawnCommand(string gameId, uint clientId, int spawnIndex) =>
            $"teleport {clientId} {spawnIndex}";

        public string ExecuteEndGameCommand(string gameId, uint winnerTeamId) => $"winner {winnerTeamId}";

        public void Shutdown() => Ended.Add("shutdown");

        public void QuickShutdown() => Ended.Add("quick");

        public bool IsReadyToShutdown() => false;
    }
}
