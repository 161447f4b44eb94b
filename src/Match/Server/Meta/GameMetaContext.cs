using Engine;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.GameGateway.Client;
using Nexarch.GameGateway.Client.Domain.Model;
using Nexarch.GameGateway.Client.Exceptions;
using Nexarch.Gateways;
using Server.Tool;
using Tharn.Common.Logger;
using Tharn.Meta;
using Tharn.Net;

namespace Tharn.Server.Meta;

/// <summary>
/// A game server's link to its backend: it stays connected, keeps the catalog up to date, takes matches to host and reports how they ended.
/// </summary>
public sealed partial class GameMetaContext(
    Telemetry telemetry, string lobbyId, string defaultMapId, ITime time, IHostInfoProvider hostInfoProvider, string resultsFolder)
    : IGameMetaContext
{
    private const double ConnectionCooldownS = 5;
    private const double ConnectionErrorThresholdS = 60;

    /// <summary>For so long a backend sends players to their match.</summary>
    private const double AcceptPatienceS = 20;

    private static readonly TimeSpan AcceptPause = TimeSpan.FromSeconds(0.5);
    private static readonly TimeSpan ConnectionTimeout = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan ServiceInterval = TimeSpan.FromMilliseconds(10);

    private readonly ManualResetEventSlim _stop = new();
    private readonly GameHostId _hostId = new(Guid.NewGuid().ToString("N"));
    private readonly LobbyId _lobbyId = new(lobbyId);
    private HostAndPort _hostAndPort = new("", 0);
    private IGameMetaMode _getCatalog = new PassiveGameMetaMode();
    private IGameMetaMode _hostGames = new PassiveGameMetaMode();
    private GameGatewayClient? _client;
    private Thread? _serviceThread;
    private bool _staysConnected;
    private Task? _connectTask;
    private double _disconnectedSince;
    private double _nextConnectTime;

    public bool IsConnected => _client?.State == GatewayConnectionState.Connected;

    public bool SendsPlayers => true;

    public TharnCatalog? LastCatalog { get; internal set; }

    public double LastGameCreationTime { get; set; }

    internal GameGatewayApi? Api { get; private set; }

    public void CreateClient(string address, int port)
    {
        var client = _client = new GameGatewayClient(
            "TharnfallGameMetaClient", new GameGatewayTcpConnectionFactory(address, port, ConnectionTimeout), ConnectionTimeout,
            compressionEnabled: true);
        _serviceThread = new Thread(() => Service(client)) { IsBackground = true };
        _serviceThread.Start();
    }

    public void CreateApi() => Api = new GameGatewayApi(_client!, GatewayJson.Instance);

    public void Connect() => (_staysConnected, _disconnectedSince) = (true, time.UnscaledTime);

    public void GetCatalog() => _getCatalog = new GetCatalogMetaMode(this, time);

    public void RequestGames(int gamePort, List<FullGameCreationRequest> requests, string region)
    {
        _hostAndPort = new HostAndPort(hostInfoProvider.ExtHost, gamePort);
        Log.Info($"Start serving clients at host {_hostAndPort.Host}, port {gamePort}");
        _hostGames = new HostGamesMetaMode(
            this, time, telemetry, new HostOffer(_hostId, _lobbyId, _hostAndPort, region, defaultMapId), requests);
    }

    public void Update()
    {
        if (_stop.IsSet) return;
        if (_staysConnected) UpdateConnection();
        if (!IsConnected) return;
        ResendResults();
        if (telemetry.HasPerformanceProblems) return;
        _getCatalog.Update();
        if (!telemetry.IsFull) _hostGames.Update();
    }

    /// <summary>
    /// Without an answer nobody here knows whether players are on their way. They wait for their match while the backend is asked again.
    /// </summary>
    public async Task<bool> AcceptGame(string gameId)
    {
        for (var end = time.UnscaledTime + AcceptPatienceS; !_stop.IsSet && time.UnscaledTime < end; await Task.Delay(AcceptPause))
        {
            telemetry.AcceptGameRequests.Add(time.UnscaledTime);
            try
            {
                await Api!.AcceptGameAsync(_hostId, new GameId(gameId), null);
                return true;
            }
            catch (Exception failure)
            {
                Log.Info("Failed to Accept Game", failure);
                if (failure is InvalidMatchmakingMembersStateException) return false;
            }
        }

        return false;
    }

    public async void RejectGame(string gameId, string reason)
    {
        try
        {
            if (Api is { } api)
                await api.RejectGameAsync(_hostId, new GameId(gameId), new InvalidOperationException(reason)).ConfigureAwait(false);
        }
        catch (InvalidMatchmakingMembersStateException)
        {
            // It was offered once more before the backend had heard the first rejection.
        }
        catch (Exception failure)
        {
            Log.Error($"Failed to Reject Game {failure}");
        }
    }

    public async Task<IReadOnlyList<Team>?> ExtendGame(IMetaTeams teams, IReadonlyBundle mmAttributes, string gameId)
    {
        if (_stop.IsSet || teams is not MetaTeams metaTeams) return [];
        try
        {
            var id = new GameId(gameId);
            var game = new ExtendableGame(
                id, _lobbyId, LastCatalog!.Raw.Version, mmAttributes, metaTeams.Teams.Select(ToExtendable), _hostAndPort);
            telemetry.ExtendGameRequests.Add(time.UnscaledTime);
            if (await Api!.ExtendGameAsync(game) is not ExtendGameResult.Extension { GameExtension: var extension }) return [];
            Log.Info(HostGamesMetaMode.Describe(gameId, " extension response: ", extension.Teams));
            await Api!.AcceptGameExtensionAsync(id, extension.Id);
            return extension.Teams;
        }
        catch (InvalidMatchmakingMembersStateException)
        {
            return null;
        }
        catch (Exception failure)
        {
            Log.Info("Failed to Extend Game", failure);
            return [];
        }
    }

    public async void OnShutdown()
    {
        (_getCatalog, _hostGames) = (new PassiveGameMetaMode(), new PassiveGameMetaMode());
        try
        {
            if (Api is { } api) await api.CancelHostGamesAsync(_hostId);
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
        }
    }

    /// <summary>The backend is told, if it listens; nobody waits for long.</summary>
    public void Stop()
    {
        _staysConnected = false;
        if (IsConnected)
        {
            try
            {
                Api!.CancelHostGamesAsync(_hostId).Wait(TimeSpan.FromSeconds(1));
            }
            catch (AggregateException failure)
            {
                Log.Warning($"The backend was not told of the end: {failure.InnerException?.Message}");
            }
        }

        _stop.Set();
        _serviceThread?.Join();
        _client?.Disconnect();
        (_client, Api, _serviceThread) = (null, null, null);
    }

    internal void ImmediateGetCatalog() => _getCatalog.Immediate();

    private static ExtendableGame.Team ToExtendable(MetaTeam team) => new(
        team.MetaId,
        team.Members.Select(profile => profile.IsBotOrigin
            ? (ExtendableGame.IMember)new ExtendableGame.BotMember(profile.Member.Attributes)
            : new ExtendableGame.PlayerMember(profile.Member.Attributes, profile.Member.Id)));

    private void Service(GameGatewayClient client)
    {
        while (!_stop.IsSet)
        {
            try
            {
                client.Service();
            }
            catch (Exception failure)
            {
                Log.Error($"Error processing meta service:\n{failure}");
            }

            _stop.Wait(ServiceInterval);
        }
    }

    /// <summary>Connects, and again after a loss. What lasts longer than a minute is an error.</summary>
    private void UpdateConnection()
    {
        var now = time.UnscaledTime;
        if (_connectTask is { IsCompleted: true })
        {
            _ = _connectTask.Exception;
            _connectTask = null;
            var elapsed = now - _disconnectedSince;
            if (IsConnected) Log.Info($"Connected to Meta after {elapsed} seconds");
            else Log.Fail($"Failed to connect to Meta for {elapsed} seconds", elapsed > ConnectionErrorThresholdS);
        }

        if (IsConnected)
        {
            _disconnectedSince = now;
        }
        else if (_connectTask is null && _nextConnectTime <= now)
        {
            _connectTask = _client!.Connect();
            _nextConnectTime = now + ConnectionCooldownS;
        }
    }
}
