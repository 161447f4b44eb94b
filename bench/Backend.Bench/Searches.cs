using System.Collections.Concurrent;
using System.Diagnostics;
using Backend;
using Backend.Clients;
using Backend.Matches;
using Google.Protobuf;
using Microsoft.Extensions.DependencyInjection;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Serialization;
using Orleans;
using Tharn.Meta.Commands;
using Tharnfall;
using static Asking;
using GameProto = Nexarch.GameGateway.Protocol;
using Request = Nexarch.Gateway.Protocol.Request;

/// <summary>
/// How long players wait for an answer while they search, first among themselves and then beside many who search and call off again. One
/// match server takes all that is found.
/// </summary>
internal static class Searches
{
    private const int Honest = 20;
    private const string Lobby = "tharnfall";

    public static async Task Run(int restless, int seconds)
    {
        using var database = new TrialDatabase(Path.GetTempPath());
        await using var host = BackendHost.Start(new BackendSettings
        {
            Game = TharnGameModel.Create(HostContent.OpenLibrary()),
            Database = database.Address,
            IsTestEnvironment = true,
            Matches = new(System.Net.IPAddress.Loopback, 0),
        });
        await host.Ready;
        var requests = host.Services.GetRequiredService<ClientRequests>();
        var matchmaker = host.Services.GetRequiredService<IGrainFactory>().GetGrain<IMatchmakerGrain>(Lobby);
        var players = new GatewaySession[Honest + restless];
        await Parallel.ForAsync(0, players.Length, async (number, _) =>
            await Ask(players[number] = new GatewaySession(requests), new() { Auth = new() { Factors = new() } }));

        using var end = new CancellationTokenSource();
        var hosting = HostMatches(matchmaker, end.Token);
        await Measure(players[..Honest], TimeSpan.FromSeconds(5));
        Console.WriteLine($"{Honest} players alone: {await Measure(players[..Honest], TimeSpan.FromSeconds(seconds))}");
        var attacks = players[Honest..].Select(player => SearchAndCallOff(player, end.Token)).ToList();
        await Task.Delay(1000);
        Console.WriteLine($"beside {restless} who search and call off: {await Measure(players[..Honest], TimeSpan.FromSeconds(seconds))}");
        await end.CancelAsync();
        await Task.WhenAll([hosting, .. attacks]);
        Console.WriteLine($"They searched {_searches} times.");
    }

    private static int _searches;

    /// <summary>As a game does: a question every second, and a command now and then.</summary>
    private static async Task<string> Measure(GatewaySession[] players, TimeSpan duration)
    {
        var (searches, commands, clock) = (new ConcurrentBag<double>(), new ConcurrentBag<double>(), Stopwatch.StartNew());
        await Task.WhenAll(players.Select(async (player, number) =>
        {
            await Task.Delay(1000 * number / players.Length);
            for (var step = 0; clock.Elapsed < duration; step++)
            {
                await Time(searches, player, CreateSearch());
                await Time(commands, player, CreateOrder($"{clock.ElapsedTicks}-{number}", new ChangeLocaleCommand(step % 2 == 0 ? "de" : "en")));
                if (step % 5 == 4) await Try(player, new() { CancelFindGame = new() });
                await Task.Delay(1000);
            }
        }));
        return $"searches {Describe(searches)}; commands {Describe(commands)}";
    }

    private static async Task SearchAndCallOff(GatewaySession player, CancellationToken end)
    {
        while (!end.IsCancellationRequested)
        {
            Interlocked.Increment(ref _searches);
            await Try(player, CreateSearch());
            await Try(player, new() { CancelFindGame = new() });
            await Task.Delay(200, CancellationToken.None);
        }
    }

    private static async Task HostMatches(IMatchmakerGrain matchmaker, CancellationToken end)
    {
        var offer = new GameProto.HostGamesRequest
        {
            GameHostId = new() { Value = "server" },
            ClientEndpoint = new() { Host = "arena", Port = 7777 },
            Attributes = new()
            {
                Data = ByteString.CopyFrom(Serializer.BundleToBytes(new ReadonlyBundle(
                    new Dictionary<BundlePath, BundleValue> { [Nexarch.GameGateway.Client.Domain.Model.HostAttributes.Room] = 10 },
                    copyOnWrite: false))),
            },
        }.ToByteArray();
        while (!end.IsCancellationRequested)
        {
            var games = GameProto.HostGamesResponse.Parser.ParseFrom(await matchmaker.HostGames("127.0.0.1", offer)).Games;
            foreach (var game in games) await matchmaker.Accept("server", game.Id.Value);
            await Task.Delay(1000, CancellationToken.None);
        }
    }

    private static async Task Time(ConcurrentBag<double> times, GatewaySession player, Request request)
    {
        var start = Stopwatch.GetTimestamp();
        await Try(player, request);
        times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
    }

    /// <summary>Nobody here plays the matches that he gets, and so may have to wait for the next.</summary>
    private static async Task Try(GatewaySession player, Request request)
    {
        try
        {
            await Ask(player, request);
        }
        catch (InvalidOperationException)
        {
        }
    }

    private static Request CreateSearch() => new() { FindGame = new() { LobbyId = new() { Value = Lobby } } };
}
