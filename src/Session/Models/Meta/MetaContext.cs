using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Game;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Domain.Model.News;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Squads;
using Nexarch.Gateway.Client;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Nexarch.Gateways;
using Nexarch.Infrastructure;
using Nexarch.Protocol;
using Nexarch.Sandbox;
using Tharn.Common.Logger;
using Tharn.Meta;

namespace Session.Models;

/// <summary>
/// The link to a running backend, over the network or within the process. A thread of its own serves it until it is disposed.
/// </summary>
/// <param name="deviceId">The secret of this installation.</param>
public sealed class MetaContext(BackendLink backend, string deviceId) : IMetaContext
{
    private static readonly GatewayClientSettings ClientSettings = new()
    {
        DefaultRequestTimeout = TimeSpan.FromSeconds(15),
        KeepAliveInterval = TimeSpan.FromSeconds(5),
        LastReceivedMessageTimeout = TimeSpan.FromSeconds(20),
        CompressionEnabled = true,
    };

    // It waits nearly always: spinning first would keep a core busy for every hundred load-test bots.
    private readonly ManualResetEventSlim _disposeEvent = new(false, spinCount: 0);
    private (string Address, int Port) _proxy = ("", 0);
    private bool _catalogFromCdn;
    private volatile GatewayClient? _client;
    private GatewayApi _api = null!;
    private Sandbox _sandbox = null!;
    private Thread? _clientServiceLoop;

    public bool IsConnected => _client?.State == GatewayConnectionState.Connected;

    public void SetProxyAddress(string address, int port) => _proxy = (address, port);

    public void SetCatalogFromCdn(bool value) => _catalogFromCdn = value;

    public void Initialize()
    {
        _client?.Disconnect(null);
        var client = new GatewayClient("TharnfallMetaClient", backend.Connect(_proxy.Address, _proxy.Port), ClientSettings);
        _api = new GatewayApi(client, GatewayJson.Instance);
        _sandbox = new Sandbox(_api, backend.CatalogStorage, _catalogFromCdn ? new HttpDownloader() : null);
        _client = client;
        if (_clientServiceLoop is not null) return;
        _clientServiceLoop = new Thread(ServeClient) { Name = "Backend link", IsBackground = true };
        _clientServiceLoop.Start();
    }

    public void Disconnect() => _client?.Disconnect(null);

    public Task ConnectAsync()
    {
        Disconnect();
        return _client!.Connect();
    }

    public Task<IAuthResult> Auth(Factors factors, string playerName, ProfileAttributes? profileAttributes)
    {
        var parameters = new Dictionary<BundlePath, BundleValue>
        {
            [AuthParameters.DeviceId] = deviceId, [TharnAuthParameters.Platform] = ClientPlatform.Name,
        };
        if (playerName.Length > 0) parameters[TharnAuthParameters.Name] = playerName;
        return _sandbox.AuthAsync(factors, new ReadonlyBundle(parameters, copyOnWrite: true), profileAttributes);
    }

    public Task<IFindGameResult> FindGame(
        TimeSpan waitTime, string lobbyId, IEnumerable<KeyValuePair<string, long>> serverPings, string mapPreference) =>
        _api.FindGameAsync(new LobbyId(lobbyId), Describe(waitTime, serverPings, mapPreference));

    public Task<IFindGameResult> FindSquadGame(TimeSpan waitTime, string ticketId, IEnumerable<KeyValuePair<string, long>> serverPings) =>
        _api.FindGameAsync(new TicketId(ticketId), Describe(waitTime, serverPings, ""));

    public Task CancelFindGame() => _api.CancelFindGameAsync();

    public Task<ICatalog> GetCatalogTask() => _sandbox.GetCatalogAsync(true);

    public void ForgetCatalog() => _sandbox.ForgetCatalog();

    public Task<DateTimeOffset> GetServerTime(bool withReload) => _sandbox.GetCurrentTimeAsync(withReload);

    public Task<IReadOnlyCollection<NewsItem>> GetNewsTask(string locale) => _sandbox.GetNews(new Locale(locale));

    public Task<PlayerSnapshotVersioned> GetPlayerSnapshot(bool reloadFromServer) => _sandbox.GetPlayerAsync(reloadFromServer);

    public Task<SandboxCommandExecutionResult> Execute(ICommand command, TransactionId id) => _sandbox.ExecuteAsync(command, id);

    public Task<GameResult> GetMatchResultAsync(string gameId) => _sandbox.GetGameResultForPostCombatAsync(new GameId(gameId));

    public Task<GameResult> SaveGameResult(string gameId, IReadOnlyDictionary<PlayerId, PlayerSnapshot> participants, object statistics) =>
        _sandbox.SaveGameResultAsync(new GameId(gameId), participants, statistics);

    public Task<SandboxHandleReceiptResult> HandleReceiptAsync(string receipt) =>
        _sandbox.HandleReceiptAsync(new EngineJsonReceipt(receipt), ReadonlyBundle.Empty);

    public Task<SquadSandbox> CreateAndJoinSquad(string lobbyId) => _sandbox.CreateAndJoinSquadAsync(new LobbyId(lobbyId), null);

    public Task<SquadSandbox> JoinSquad(string squadId, string lobbyId) =>
        _sandbox.JoinSquadAsync(SquadId.ValueOf(squadId), new LobbyId(lobbyId), null);

    public Task<SquadSandbox> GetSquad(string squadId) => _sandbox.GetSquadAsync(SquadId.ValueOf(squadId));

    public void Dispose()
    {
        _disposeEvent.Set();
        _clientServiceLoop?.Join();
        Disconnect();
    }

    private ReadonlyBundle Describe(TimeSpan waitTime, IEnumerable<KeyValuePair<string, long>> serverPings, string mapPreference)
    {
        var attributes = new Dictionary<BundlePath, BundleValue> { [MatchmakingAttributes.WaitTime] = waitTime };
        if (deviceId.Length > 0) attributes[MatchmakingAttributes.SeatKey] = SeatKey.Of(deviceId);
        if (mapPreference.Length > 0) attributes[MatchmakingAttributes.MapPreference] = mapPreference;
        foreach (var (region, ping) in serverPings) attributes[MatchmakingAttributes.RegionPingPrefix + region] = ping;
        return new ReadonlyBundle(attributes, copyOnWrite: true);
    }

    private void ServeClient()
    {
        while (!_disposeEvent.Wait(TimeSpan.FromMilliseconds(10)))
        {
            try
            {
                _client!.Service();
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }
}
