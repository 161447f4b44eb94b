using System.Net;
using Engine;
using Server.Tool;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Net;
using Tharn.Net.Metrics;
using Tharn.Server.Meta;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Startup;
using Velockets.Pools;

namespace Tharn.Server;

/// <summary>What all game servers of a process share.</summary>
public sealed record ServerSettings(
    CompositionRoot.NetworkConfigurationParams Network, LaunchSettings Launch, GameContent Content, ITharnPrefabProvider Templates,
    BufferPoolBase BufferPool, IMessageSerializer MessageSerializer)
{
    /// <summary>So many wait in each match that is made for players without a backend.</summary>
    public int BotsInDebugMatch { get; init; }

    /// <summary>0 for what the machine holds.</summary>
    public int MaxMatches { get; init; }

    /// <summary>Threads that the matches run on; 0 for as many as there are cores.</summary>
    public int Workers { get; init; }

    /// <summary>The name that the catalog's ping servers have for the place where this one stands.</summary>
    public string Region { get; init; } = "";

    /// <summary>Lets developers change running matches over the management interface, from this machine alone.</summary>
    public bool HasCheats { get; init; }

    public IServerAnalytics Analytics { get; init; } = new SilentAnalytics();
}

/// <summary>Builds whole game servers and starts them, each with its own clock, port, telemetry and management interface.</summary>
public sealed class ServerFactory(ServerSettings settings) : IServerFactory
{
    /// <summary>Until the first shots have been fired.</summary>
    private const int WarmUpTicks = 40 * GameState.Hz;

    /// <summary>Measured with people in them; see the operators' guide.</summary>
    private const int MatchesPerCore = 60;
    private const long BytesPerMatch = 24 << 20;

    private readonly int _disableUserCountRestrictionValue = settings.Content.GamePlaySettings.MinPlayersToStartMatch;

    IGameServer IServerFactory.CreateServer(PeerQueue connectedPeers, bool disableUserCountRestriction, bool speedUp) =>
        CreateServer(connectedPeers, disableUserCountRestriction, speedUp, isInProcess: true);

    /// <param name="isInProcess">It serves a client in this process, and so can do without a free port.</param>
    public ServerEngineRunner CreateServer(
        PeerQueue connectedPeers, bool disableUserCountRestriction, bool speedUp, bool isInProcess = false)
    {
        if (!isInProcess) WarmUp();
        var rules = settings.Content.GamePlaySettings;
        rules.MinPlayersToStartMatch = disableUserCountRestriction ? 1 : _disableUserCountRestrictionValue;
        var workers = settings.Workers > 0 ? settings.Workers : Environment.ProcessorCount;
        var maxMatches = settings.MaxMatches > 0 ? settings.MaxMatches : EstimateMaxMatches(workers);
        var telemetry = new Telemetry { MaxGames = maxMatches };
        ITimeService time = speedUp ? new SpeedUpTimeService() : new EngineTimeService();
        Log.InitializeCounters(time, telemetry.Warnings, telemetry.Errors);
        var connection = new VelocketServerConnection(
            settings.BufferPool, settings.Network.GamePort, connectedPeers, time,
            new TrafficCounters(telemetry.ReceivedPacketSize, telemetry.SentPacketSize), mustListen: !isInProcess);
        var matches = new DebugMatchFactory(settings.Content, settings.Templates, time);
        var hostInfo = new LazyHostInfoProvider();
        var metaContext = CreateMetaContext(isInProcess, telemetry, time, hostInfo);
        var runner = new ServerEngineRunner(new ServerParts(
            connection, connectedPeers, settings.MessageSerializer, settings.BufferPool, time, rules, telemetry,
            metaContext, hostInfo)
        {
            GameInstanceFactory = new BackendMatchFactory(
                settings.Content, settings.Templates, time, settings.Launch.DebugMatchModeForServer,
                new MatchHosting(settings.Region, IsLocal: false, settings.Analytics, metaContext.ReportGameResults)),
            CreateDebug = (pools, bots) => matches.Create(CreateMatch(pools, bots)),
            BotsInDebugMatch = settings.BotsInDebugMatch,
            MaxMatches = maxMatches,
            Workers = isInProcess ? 1 : workers,
        });
        var address = GetManagementAddress();
        var hasCheats = settings.HasCheats || Device.IsDebugBuild;
        if (hasCheats && !IPAddress.IsLoopback(address))
        {
            throw new SettingsException("HttpAddressForGameServer",
                "must be this machine's own, such as 127.0.0.1, for a server with cheats");
        }
        runner.Services.Add(new HttpServer(
            runner, address, settings.Network.HttpPort, Device.PersistentFolder, hasCheats,
            hostInfo.DnsHost, hostInfo.VelHost));
        if (!isInProcess) runner.Services.Add(new ShortCollections());
        runner.Start(new BuildInfoProvider { Region = settings.Region });
        return runner;
    }

    /// <summary>A server inside a client serves that client alone, whatever the settings say of a backend.</summary>
    private IGameMetaContext CreateMetaContext(bool isInProcess, Telemetry telemetry, ITimeService time, IHostInfoProvider hostInfo)
    {
        if (isInProcess || settings.Launch.EnableFakeMetaService) return new LocalGameMetaContext(settings.Content.Catalog);
        var preset = settings.Launch.CurrentPreset();
        var context = new GameMetaContext(
            telemetry, preset.LobbyIdForMatchmaking, settings.Launch.DebugMapForServer, time, hostInfo,
            Path.Combine(Device.PersistentFolder, "results"));
        context.CreateClient(preset.MetaAddressForGameServer, preset.MetaServerPortForGameServer);
        telemetry.LobbyId.Value = preset.LobbyIdForMatchmaking;
        return context;
    }

    /// <summary>
    /// Lets bots play a little before players come: reading the map, finding the ways over it and compiling the code would stall the
    /// matches that already run.
    /// </summary>
    private void WarmUp()
    {
        var matches = new DebugMatchFactory(settings.Content, settings.Templates, new SpeedUpTimeService());
        using var game = matches.Create(CreateMatch(new GameState.GameStatePools(), bots: 10) with { Id = "warm-up" }).Complete();
        for (var tick = 0; tick < WarmUpTicks; tick++) game.Tick();

        // And what the first player would be sent.
        var packer = new BitPacker();
        var buffer = settings.BufferPool.Get(ConnectedClient.LargeMessageSize);
        packer.Reset(buffer, 0, buffer.Length);
        settings.MessageSerializer.WritePersonalRuleBook(game.CurrentGameState.RuleBook, packer, 0);
        packer.Reset(buffer, 0, buffer.Length);
        settings.MessageSerializer.WritePersonalGameState(game.CurrentGameState, packer, 0, 0);
        packer.Reset(buffer, 0, buffer.Length);
        settings.MessageSerializer.WritePersonalGameStateDelta(game.History.Get(WarmUpTicks), game.CurrentGameState, packer, 0, 0);
        settings.BufferPool.Put(buffer);
    }

    private static int EstimateMaxMatches(int workers) => Math.Max(1, (int)Math.Min(
        workers * (long)MatchesPerCore, GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / 2 / BytesPerMatch));

    private DebugMatch CreateMatch(GameState.GameStatePools pools, int bots) =>
        new(settings.Launch.DebugMapForServer, settings.Launch.DebugMatchModeForServer, Random.Shared.Next())
        {
            Pools = pools,
            Bots = bots,
            HasRandomDropTeams = settings.Launch.RandomDebugDropTeam,
        };

    private IPAddress GetManagementAddress() =>
        string.IsNullOrEmpty(settings.Network.HttpAddress) ? IPAddress.Loopback : IPAddress.Parse(settings.Network.HttpAddress);
}
