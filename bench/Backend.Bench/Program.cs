using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using Backend;
using Backend.Clients;
using Microsoft.Extensions.DependencyInjection;
using Nexarch.Common.Logging;
using Nexarch.Sandbox;
using Tharn.Meta.Commands;
using Tharnfall;
using static Asking;
using Request = Nexarch.Gateway.Protocol.Request;

// PLAYERS SECONDS [INTERVAL [DATABASE]]: what it costs one core that each player sends a command every so many seconds. In the game it is
// one in 20. The database is a folder or a connection string. Clients are in the same process and on the same core, without a network.
// searches PLAYERS SECONDS: how long others wait for an answer while so many search for matches and call off again.
// places CLIENTS: what who comes and who asks cost a full house of so many.
const int CommandsAlone = 1000;
const int SignInsAtOnce = 64;
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
if (args is ["searches", ..])
{
    await Searches.Run(args.Length > 1 ? int.Parse(args[1]) : 300, args.Length > 2 ? int.Parse(args[2]) : 20);
    return;
}

if (args is ["places", ..])
{
    FullHouse.Run(args.Length > 1 ? int.Parse(args[1]) : 50_000);
    return;
}

var players = args.Length > 0 ? int.Parse(args[0]) : 10_000;
var duration = TimeSpan.FromSeconds(args.Length > 1 ? int.Parse(args[1]) : 30);
var interval = args.Length > 2 ? double.Parse(args[2]) : 20;
var steps = new StepTimes();
LogSetup.SetLogFactory(steps);
using var database = new TrialDatabase(args.Length > 3 ? args[3] : Path.GetTempPath());
await using var host = BackendHost.Start(new BackendSettings
{
    Game = TharnGameModel.Create(HostContent.OpenLibrary()),
    Database = database.Address,
    IsTestEnvironment = true,
});
await host.Ready;
var requests = host.Services.GetRequiredService<ClientRequests>();

// Everybody's first creature has the same number.
var creature = 0;

// Signing in uses all cores, so that it is over soon. The first ones bring what all share, such as an interpreter of formulas for each
// thread.
await Parallel.ForAsync(0, 500, new ParallelOptions { MaxDegreeOfParallelism = SignInsAtOnce }, async (_, _) =>
    await Ask(new GatewaySession(requests), new() { Auth = new() { Factors = new() } }));
var sessions = new GatewaySession[players];
var first = new GatewaySession(requests);
await Ask(first, new() { Auth = new() { Factors = new() } });
while (!await TryAsk(first, CreateCommand($"creature{creature}", 3))) creature++;
var memory = GC.GetTotalMemory(forceFullCollection: true);
var clock = Stopwatch.StartNew();
var signIns = new ConcurrentBag<double>();
await Parallel.ForAsync(0, players, new ParallelOptions { MaxDegreeOfParallelism = SignInsAtOnce }, async (number, _) =>
{
    sessions[number] = new GatewaySession(requests);
    var start = Stopwatch.GetTimestamp();
    await Ask(sessions[number], new() { Auth = new() { Factors = new() } });
    signIns.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
});
Console.WriteLine($"{players} new players signed in within {clock.Elapsed.TotalSeconds:0.0} s on {Environment.ProcessorCount} cores; {Describe(signIns)}");
Console.WriteLine($"{(GC.GetTotalMemory(forceFullCollection: true) - memory) / 1024.0 / players:0} kB of memory for each");

UseOneCore();

// One after the other, so that no step waits for anybody else. The first ones bring the compiler's better code.
for (var sent = 0; sent < 3 * CommandsAlone; sent++)
{
    if (sent == 2 * CommandsAlone) steps.Clear();

    await Ask(sessions[sent % players], CreateCommand($"alone{sent}", sent));
}

Console.WriteLine("Where a command's time goes when it is alone (only a database server is waited for in SavePlayerData):");
steps.Report();
steps.IsOn = false;

var answers = new ConcurrentBag<double>();
var commands = new List<Task>();
var cpu = Process.GetCurrentProcess().TotalProcessorTime;
var (allocated, pauses) = (GC.GetTotalAllocatedBytes(), GC.GetTotalPauseDuration());
clock.Restart();
for (var sent = 0; clock.Elapsed < duration;)
{
    for (var due = clock.Elapsed.TotalSeconds * players / interval; sent < due; sent++)
    {
        var (session, step) = (sessions[sent % players], sent);
        commands.Add(Task.Run(async () =>
        {
            var start = Stopwatch.GetTimestamp();
            await Ask(session, CreateCommand($"{step}", step / players));
            answers.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }));
    }

    await Task.Delay(1);
}

await Task.WhenAll(commands);
cpu = Process.GetCurrentProcess().TotalProcessorTime - cpu;
Console.WriteLine(
    $"{answers.Count / duration.TotalSeconds:0} commands a second were all answered after {clock.Elapsed.TotalSeconds:0.0} s; {Describe(answers)}");
Console.WriteLine(
    $"Each took {cpu.TotalMicroseconds / answers.Count:0} µs of the core, so it has time for {answers.Count / cpu.TotalSeconds:0} a second; "
    + $"{(GC.GetTotalPauseDuration() - pauses) / cpu:P0} of it went to collecting garbage, "
    + $"{(GC.GetTotalAllocatedBytes() - allocated) / 1024.0 / answers.Count:0} kB for each");

// The first two kinds touch nothing that the rules look at after each command; the other two wake them.
Request CreateCommand(string id, int kind)
{
    ICommand command = (kind % 4) switch
    {
        0 => new ChangeNameCommand($"Name{id[^1]}{id.Length}"),
        1 => new ChangeLocaleCommand(kind % 8 < 4 ? "de" : "en"),
        2 => new ActualizePlayerLevelCommand(),
        _ => new AddTharnExpCommand(creature, 1),
    };
    return CreateOrder(id, command);
}

// Linux takes the runtime's word for the calling thread alone.
static void UseOneCore()
{
    if (OperatingSystem.IsWindows())
    {
        Process.GetCurrentProcess().ProcessorAffinity = 1;
    }
    else
    {
        Process.Start(new ProcessStartInfo("taskset",
            ["-acp", "0", $"{Environment.ProcessId}"])
        { RedirectStandardOutput = true })!.WaitForExit();
    }
}

static async Task<bool> TryAsk(GatewaySession session, Request request)
{
    try
    {
        await Ask(session, request);
        return true;
    }
    catch (InvalidOperationException)
    {
        return false;
    }
}
