using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using Backend;
using Backend.Clients;
using Google.Protobuf;
using Microsoft.Extensions.DependencyInjection;
using Nexarch.Common.Logging;
using Nexarch.Gateway.Protocol;
using Nexarch.Gateways;
using Tharn.Meta.Commands;
using Tharnfall;
using Request = Nexarch.Gateway.Protocol.Request;

// PLAYERS SECONDS [INTERVAL [DATABASE]]: what it costs one core that each player sends a command every so many seconds. In the game it is
// one in 20. The database is a folder or a connection string. Clients are in the same process and on the same core, without a network.
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
var players = args.Length > 0 ? int.Parse(args[0]) : 10_000;
var duration = TimeSpan.FromSeconds(args.Length > 1 ? int.Parse(args[1]) : 30);
var interval = args.Length > 2 ? double.Parse(args[2]) : 20;
var place = args.Length > 3 ? args[3] : Path.GetTempPath();
var steps = new StepTimes();
LogSetup.SetLogFactory(steps);
var file = Path.Combine(place, $"bench-{Guid.NewGuid():N}.db");
await using var host = BackendHost.Start(new BackendSettings
{
    Game = TharnGameModel.Create(HostContent.OpenLibrary()),
    Database = place.Contains('=') ? place : file,
});
await host.Ready;
var requests = host.Services.GetRequiredService<ClientRequests>();

// Signing in uses all cores, so that it is over soon. The first one brings what all share.
await Ask(new ClientSession(requests), new() { Auth = new() { Factors = new() } });
var sessions = new ClientSession[players];
var memory = GC.GetTotalMemory(forceFullCollection: true);
var clock = Stopwatch.StartNew();
var signIns = new ConcurrentBag<double>();
await Parallel.ForAsync(0, players, new ParallelOptions { MaxDegreeOfParallelism = 64 }, async (number, _) =>
{
    sessions[number] = new ClientSession(requests);
    var start = Stopwatch.GetTimestamp();
    await Ask(sessions[number], new() { Auth = new() { Factors = new() } });
    signIns.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
});
Console.WriteLine($"{players} new players signed in within {clock.Elapsed.TotalSeconds:0.0} s on {Environment.ProcessorCount} cores; {Describe(signIns)}");
Console.WriteLine($"{(GC.GetTotalMemory(forceFullCollection: true) - memory) / 1024.0 / players:0} kB of memory for each");

if (OperatingSystem.IsLinux() || OperatingSystem.IsWindows())
{
    Process.GetCurrentProcess().ProcessorAffinity = 1;
}

steps.Clear();
var answers = new ConcurrentBag<double>();
var commands = new List<Task>();
var cpu = Process.GetCurrentProcess().TotalProcessorTime;
clock.Restart();
for (var sent = 0; clock.Elapsed < duration;)
{
    for (var due = clock.Elapsed.TotalSeconds * players / interval; sent < due; sent++)
    {
        var (session, step) = (sessions[sent % players], sent);
        commands.Add(Task.Run(async () =>
        {
            var start = Stopwatch.GetTimestamp();
            await Ask(session, CreateCommand(step));
            answers.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }));
    }

    await Task.Delay(1);
}

var busy = (Process.GetCurrentProcess().TotalProcessorTime - cpu) / clock.Elapsed;
await Task.WhenAll(commands);
Console.WriteLine(
    $"{answers.Count / duration.TotalSeconds:0} commands a second kept one core {busy:P0} busy; all were answered after {clock.Elapsed.TotalSeconds:0.0} s; "
    + Describe(answers));
Console.WriteLine("A command's time, with the waiting for the disk and for others:");
steps.Report();
foreach (var part in new[] { "", "-wal", "-shm" })
{
    File.Delete(file + part);
}

static Request CreateCommand(int step)
{
    var command = new ChangeNameCommand($"Name{step % 1000}");
    return new()
    {
        ExecuteCommand = new()
        {
            TransactionId = $"{step}",
            Command = new() { Custom = new() { TypeFullName = command.GetType().FullName, Json = GatewayJson.Instance.Serialize(command) } },
        },
    };
}

static async Task Ask(ClientSession session, Request request)
{
    var frame = new ClientToServer { RequestUncompressed = new() { RequestId = "1", Request = request } }.ToByteArray();
    var answer = ServerToClient.Parser.ParseFrom(await session.Answer(frame, compress: false)).ResponseUncompressed.Response;
    if (answer.Error is { } error)
    {
        throw new InvalidOperationException(error.Message);
    }
}

static string Describe(IEnumerable<double> milliseconds)
{
    var sorted = milliseconds.Order().ToArray();
    return $"half within {sorted[sorted.Length / 2]:0.0} ms, 99 of 100 within {sorted[sorted.Length * 99 / 100]:0.0} ms";
}
