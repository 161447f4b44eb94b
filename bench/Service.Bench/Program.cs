using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Text.Json;
using Service.Bench;

// PLAYERS MINUTES [KILLS [DATABASE]]: a whole service on this machine. One backend, some match servers and so many signed-in players, who
// search, fight, collect and search again. So many times one of these processes is killed at a random moment and started again. In the end
// the accounts must be in order. DATABASE is a file with PostgreSQL's connection string. With --short before all others, matches end after
// about 20 s.
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
const int PlayersOfProcess = 25;
var isShort = args[0] == "--short";
args = isShort ? args[1..] : args;
var players = int.Parse(args[0]);

// A newcomer's first matches are his alone.
var matchServers = Math.Max(2, players / 50) * (isShort ? 2 : 1);
var duration = TimeSpan.FromMinutes(double.Parse(args[1]));
var kills = args.Length > 2 ? int.Parse(args[2]) : 0;
string[] database = args.Length > 3 ? ["--database", Path.GetFullPath(args[3])] : [];
var folder = Directory.CreateTempSubdirectory("service-").FullName;
Console.WriteLine($"What everybody says and keeps is in {folder}");

var (clientPort, matchPort) = (FindFreePort(), FindFreePort());
var httpPorts = Enumerable.Range(0, matchServers).Select(_ => FindFreePort()).ToList();
var backend = new ServiceProcess(
    folder, "backend", () => ["backend", "--test", "--port", $"{clientPort}", "--match-port", $"{matchPort}", .. database]);
var servers = Enumerable.Range(1, matchServers).Select(number =>
{
    var port = FindFreePort();
    return new ServiceProcess(folder, $"server{number}", () =>
    [
        "server", "--backend", $"127.0.0.1:{matchPort}", "--port", $"{port}", "--http-port", $"{httpPorts[number - 1]}",
        .. isShort ? ["--debug"] : Array.Empty<string>(),
    ]);
}).ToList();
var end = DateTime.MaxValue;

// Players of a killed process come back with the next one. A trial with kills has several of them.
var groups = kills == 0 ? 1 : (players + PlayersOfProcess - 1) / PlayersOfProcess;
var bots = Enumerable.Range(1, groups).Select(number => new ServiceProcess(folder, $"players{number}", () =>
[
    "bots", "--backend", $"localhost:{clientPort}", "--authority",
    Directory.GetFiles(backend!.Folder, "authority.pem", SearchOption.AllDirectories).Single(),
    "--players", Directory.CreateDirectory(Path.Combine(folder, $"accounts{number}")).FullName, "--count", $"{players / groups}",
    "--seconds", $"{Math.Max(1, (int)(end - DateTime.UtcNow).TotalSeconds)}", "--report", Path.Combine(folder, $"players{number}.json"),
])).ToList();
List<ServiceProcess> all = [backend, .. servers, .. bots];
using var ended = new EndedMatches(folder);
try
{
    backend.Start();
    await backend.WaitUntilReady();
    servers.ForEach(server => server.Start());
    await Task.WhenAll(servers.Select(server => server.WaitUntilReady()));
    end = DateTime.UtcNow + duration;
    bots.ForEach(group => group.Start());
    using var referee = isShort ? new Referee(httpPorts) : null;
    for (var kill = 1; kill <= kills; kill++)
    {
        // At random moments, and all of them before the last minute.
        var left = end - TimeSpan.FromMinutes(1) - DateTime.UtcNow;
        await Task.Delay(TimeSpan.FromTicks(Math.Max(0, (long)(left.Ticks / (kills - kill + 1.0) * (0.5 + Random.Shared.NextDouble())))));
        var victim = all[Random.Shared.Next(all.Count)];
        victim.Kill();
        victim.Start();
        Console.WriteLine($"{kill,4}. {victim.Name} was killed, and has begun again.");
    }

    await Task.WhenAll(bots.Select(group => group.WaitForExit()));
    await Task.Delay(TimeSpan.FromSeconds(30));
}
finally
{
    // Match servers before the backend, which has their results by now.
    foreach (var process in Enumerable.Reverse(all)) await process.Stop();
}

foreach (var group in bots) Tell(Path.Combine(folder, $"{group.Name}.json"));
foreach (var process in all)
{
    var problems = process.Output.Where(line => line.Contains("ERROR", StringComparison.OrdinalIgnoreCase)).ToList();
    if (problems.Count > 0) Console.WriteLine($"{process.Name}: {problems.Count} errors, such as {problems[0]}");
}

using var connection = Database.Open(database.Length > 0
    ? File.ReadAllText(database[1]).Trim()
    : Directory.GetFiles(backend.Folder, "backend.db", SearchOption.AllDirectories).Single());
var accounts = Accounts.Read(connection, ended.Results);
Accounts.TestThatFaultsAreSeen(connection, ended.Results);
Console.WriteLine($"{accounts}\n{(accounts.AreInOrder ? "All accounts are in order." : "THE ACCOUNTS ARE NOT IN ORDER.")}");
return accounts.AreInOrder ? 0 : 1;

static void Tell(string report)
{
    if (!File.Exists(report)) return;
    using var told = JsonDocument.Parse(File.ReadAllText(report));
    var root = told.RootElement;
    var memory = root.GetProperty("memory").EnumerateArray().Select(minute => minute.GetProperty("processMb").GetInt64()).ToList();
    Console.WriteLine($"{Path.GetFileNameWithoutExtension(report)}: {root.GetProperty("players")} players saw {root.GetProperty("matches")} matches end, "
        + $"and had {root.GetProperty("rewards")} rewards; {root.GetProperty("errors")} errors; {memory.FirstOrDefault()} to {memory.LastOrDefault()} MB");
}

static int FindFreePort()
{
    using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
    socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
    return ((IPEndPoint)socket.LocalEndPoint!).Port;
}
