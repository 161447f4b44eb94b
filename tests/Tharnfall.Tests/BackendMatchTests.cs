using System.Net;
using Backend;
using Engine;
using Nexarch.Common.Threading;
using Nexarch.GameGateway.Client;
using Nexarch.Gateway.Client;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateway.Protocol;
using Nexarch.Gateways;
using Nexarch.Infrastructure;
using Server.Tool;
using Session.Models;
using Session.Tests;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Server.Meta;
using Catalogs = Nexarch.Domain.Model.Catalogs;
using PlayerStatistics = Tharn.Meta.DirezIrorodedGameStatistics.PlayerStatistics;

namespace Tharnfall.Tests;

/// <summary>A match server's link and the whole backend of the game, which agree on who plays and who gets what.</summary>
public sealed class BackendMatchTests : IHostInfoProvider, IDisposable
{
    /// <summary>Where clients look for matches.</summary>
    private const string Lobby = "tharnfall";

    private readonly TemporaryFolder _folder = new();
    private readonly PassingTime _time = new();

    public string DnsHost => "arena";

    public string VelHost => "arena";

    public string ExtHost => "arena";

    public void Dispose() => _folder.Dispose();

    /// <summary>It asks for it as match servers do.</summary>
    [Fact]
    public async Task AToolFindsInTheCatalogWhatIsSoldOfACreature()
    {
        await using var backend = BackendHost.Start(CreateSettings());
        await backend.Ready;
        var catalog = TharnCatalog.Create(CatalogDownloader.GetCatalog(
            new GameGatewayTcpConnectionFactory("127.0.0.1", backend.MatchPort, TimeSpan.FromMinutes(1))));
        var tharn = catalog.Tharns.First();
        CatalogHelper.ExtractMetaData(catalog, tharn.TharnDbId, out var names, out _, out var armors);
        Assert.Contains(tharn.Name, names.Split(",\n"));
        Assert.Equal(tharn.Armors.Select(armor => armor.Id.ToString()), armors.Split(",\n"));
    }

    /// <summary>An operator regrets a catalog, and brings back the database from before. Matches are found with its catalog.</summary>
    [Fact]
    public async Task AMatchServerFollowsItsBackendBackToAnOlderCatalog()
    {
        using var port = new ReservedPort();
        var settings = CreateSettings() with { Matches = new(IPAddress.Loopback, port.Number) };
        await using (var older = BackendHost.Start(settings)) await older.Ready;
        var copy = await File.ReadAllBytesAsync(settings.Database);
        var parts = settings.Game.Catalog.ToDictionary();
        parts[Catalogs.CatalogPartId.ValueOf("regretted")] = Catalogs.CatalogData.Empty;
        GameMetaContext server;
        await using (var newer = BackendHost.Start(settings with { Game = settings.Game with { Catalog = parts } }))
        {
            await newer.Ready;
            server = Connect(newer, []);
            await Waiting.UntilAsync(() => server.LastCatalog is not null, server.Update);
        }

        var version = server.LastCatalog!.Raw.Version;
        await File.WriteAllBytesAsync(settings.Database, copy);
        await using var backend = BackendHost.Start(settings);
        await backend.Ready;
        _time.Skipped = 60;
        await Waiting.UntilAsync(() => server.LastCatalog.Raw.Version.Value < version.Value, server.Update);
        server.Stop();
    }

    /// <summary>On threads that no other test keeps busy: an offered match does not wait for ever.</summary>
    [Fact]
    public Task AResultThatTheBackendCouldNotTakeArrivesAfterItsRestart() => Task.Run(LoseTheBackend);

    /// <summary>Nobody else tells him in the lobby.</summary>
    [Fact]
    public async Task WhoseProgramDiedInAMatchIsToldWhatItHasBrought()
    {
        await using var backend = BackendHost.Start(CreateSettings());
        await backend.Ready;
        var (link, installation) = (new EmbeddedBackend(backend.Connections), new StoredPreferences());
        var requests = new List<FullGameCreationRequest>();
        var server = Connect(backend, requests);
        using (var player = new TestPlayer(link, installation))
        {
            player.Until(() => player.State == ApplicationState.Idle);
            player.Until(() =>
            {
                server.Update();
                if (requests.FindLast(request => request.Ready) is { } offered) _ = server.AcceptGame(offered.Id);
                return player.Wait(player.Meta.FindGameAsync(TimeSpan.Zero, "")) is ServerGameFoundResult;
            });
        }

        using var again = new TestPlayer(link, installation);
        again.Until(() => again.State == ApplicationState.Idle);
        Report(server, requests.FindLast(request => request.Ready)!);
        again.Until(() => again.Meta.GamesCount == 1);
        server.Stop();
    }

    private async Task LoseTheBackend()
    {
        var settings = CreateSettings();
        var backend = BackendHost.Start(settings);
        using var client = new Client(backend);
        var signedIn = await client.SignIn(new());

        // The server takes the match that a beginner is found at once.
        var requests = new List<FullGameCreationRequest>();
        var server = Connect(backend, requests);
        FullGameCreationRequest? game = null;
        await Waiting.UntilAsync(async () =>
        {
            await client.Ask(new() { FindGame = new() { LobbyId = new() { Value = Lobby } } });
            server.Update();
            game = requests.FindLast(request => request.Ready);
            return game is not null && await server.AcceptGame(game.Id);
        }, awaited: "a match for the server");

        var players = game!.Teams.SelectMany(team => team.Members).ToList();
        Assert.Equal(10, players.Count);

        await backend.DisposeAsync();
        // Without an answer players may be on their way all the same, so it asks on.
        var accepting = server.AcceptGame(game.Id);
        Assert.NotSame(accepting, await Task.WhenAny(accepting, Task.Delay(1000)));
        Report(server, game);
        server.Stop();

        // A power cut left this one.
        var results = _folder["results"];
        await File.WriteAllBytesAsync(Path.Combine(results, "lost.result"), []);

        // Another backend knows nothing of the match. That is no reason to forget it.
        using (var log = EngineLog.Record())
        {
            await using var stranger = BackendHost.Start(settings with { Database = _folder["stranger.db"] });
            var guest = Connect(stranger, []);
            await Waiting.UntilAsync(() => !guest.ResultsPending && log.Errors.Any(IsRefusal), guest.Update);
            Assert.Equal(1, guest.RefusedResults);
            // Nor does it wait for the match, which is what a rejection wants: no operator has to know.
            guest.RejectGame(game.Id, "another catalog");
            Assert.False(await guest.AcceptGame(game.Id));
            Assert.DoesNotContain(log.Errors, error => error.StartsWith("Failed to Reject Game"));
            // The answer came on the thread whose end is waited for.
            await Task.Yield();
            guest.Stop();
            bool IsRefusal(string error) => error.StartsWith($"This backend does not take the results of game {game.Id}");
        }

        backend = BackendHost.Start(settings);
        var next = Connect(backend, []);
        using var again = new Client(backend);
        await again.SignIn(new() { InstallToken = signedIn.InstallToken });
        var result = new Response();
        await Waiting.UntilAsync(async () =>
        {
            next.Update();
            result = await again.Send(new() { GetGameResultForPostCombat = new() { GameId = new() { Value = game.Id } } });
            return result.Success is not null;
        }, awaited: "the result of the match");

        Assert.Equal(10, result.Success!.GetGameResultForPostCombat.Results.Participants.Count);
        Assert.NotEmpty(result.Success.GetGameResultForPostCombat.Events.Data);
        Waiting.Until(() => Directory.GetFiles(results, "*.result").Length == 0);
        Assert.Equal(["lost.refused"], Directory.GetFiles(results).Select(Path.GetFileName));
        next.Stop();
        await backend.DisposeAsync();
    }

    private static void Report(GameMetaContext server, FullGameCreationRequest game) => server.ReportGameResults(
        game.Id, [.. game.Teams.SelectMany(team => team.Members)], new DirezIrorodedGameStatistics
        {
            Map = game.MapId, WinnerTeam = "a", SpawnType = SpawnType.Tokens,
            Players =
            [
                .. game.Teams.SelectMany(team => team.Members.Select(member => new PlayerStatistics
                {
                    PlayerId = member.Id.Value, Team = team.Id.Value, IsBot = member is GameMemberBot, DropTeam = [],
                })),
            ],
        });

    private BackendSettings CreateSettings() => new()
    {
        Game = TharnGameModel.Create(HostContent.OpenLibrary()),
        Database = _folder["backend.db"],
        Matches = new(IPAddress.Loopback, 0),
    };

    private GameMetaContext Connect(BackendHost backend, List<FullGameCreationRequest> requests)
    {
        var context = new GameMetaContext(
            new Telemetry(), Lobby, "basin", _time, this, _folder["results"]);
        context.CreateClient("127.0.0.1", backend.MatchPort);
        context.CreateApi();
        context.Connect();
        context.GetCatalog();
        context.RequestGames(7, requests, "here");
        return context;
    }

    private sealed class Client : IDisposable
    {
        private readonly GatewayClient _client;
        private readonly Timer _service;

        public Client(BackendHost backend)
        {
            _client = new GatewayClient("test", backend.Connections, new GatewayClientSettings());
            _service = new Timer(_ => _client.Service(), null, 0, 2);
        }

        /// <summary>Answers what proves the next time who he is. The backend of a busy machine may refuse him at first.</summary>
        public async Task<BoundFactors> SignIn(Factors factors)
        {
            var response = new Response();
            await Waiting.UntilAsync(
                async () => (response = await Send(new() { Auth = new() { Factors = factors } })).Success is not null, awaited: "a sign-in");
            return response.Success.Auth.Authenticated.Unused;
        }

        public async Task<Response.Types.Success> Ask(Request request) => (await Send(request)).Success;

        public async Task<Response> Send(Request request)
        {
            if (_client.State != GatewayConnectionState.Connected) await _client.Connect();
            return await _client.HandleF(RequestId.Generate(), request, TimeSpan.FromMinutes(5)).ToTask(Execute.OnSystemThreadPool);
        }

        public void Dispose()
        {
            _service.Dispose();
            _client.Disconnect("over");
        }
    }

    /// <summary>Servers wait ten seconds before they take a match; this clock has seen them pass.</summary>
    private sealed class PassingTime : ITime
    {
        private readonly System.Diagnostics.Stopwatch _clock = System.Diagnostics.Stopwatch.StartNew();

        public double Skipped { get; set; }

        public double TimeScale { get; set; } = 1;

        public double UnscaledDeltaTime => 0.02;

        public double ScaledTime => UnscaledTime;

        public double UnscaledTime => 20 + Skipped + _clock.Elapsed.TotalSeconds;

        public long ElapsedMilliseconds => _clock.ElapsedMilliseconds;

        public void ResetScaledTime()
        {
        }
    }
}
