using Engine;
using Server.Tool;
using Tharn.Common.Logger;
using Tharn.Net;
using Tharn.Server.Meta;
using Tharn.Sim;
using Tharn.Sim.Rules;
using Tharn.Startup;
using Velockets.Pools;

namespace Tharn.Server;

/// <summary>What a game server is put together from.</summary>
/// <param name="IncomingPeers">The connection, and whoever plays in this process, put new clients in.</param>
public sealed record ServerParts(
    IServerConnection Connection, PeerQueue IncomingPeers, IMessageSerializer MessageSerializer, BufferPoolBase BufferPool,
    ITimeService Time, GamePlaySettings GamePlaySettings, Telemetry Telemetry, IGameMetaContext MetaContext, IHostInfoProvider HostInfo)
{
    /// <summary>Begins a match for players that no backend sent, with so many bots in it.</summary>
    public required Func<GameState.GameStatePools, int, GameInstanceBuilder> CreateDebug { get; init; }

    /// <summary>So many bots wait in each of those matches.</summary>
    public int BotsInDebugMatch { get; init; }

    /// <summary>Threads that the matches run on, the server's own included.</summary>
    public int Workers { get; init; } = 1;

    /// <summary>With so many running, nobody gets a new one.</summary>
    public int MaxMatches { get; init; } = int.MaxValue;

    /// <summary>Puts the matches together that the backend asks for.</summary>
    public IGameInstanceFactory? GameInstanceFactory { get; init; }
}

/// <summary>
/// A game server: lets clients in, brings them into matches, and runs all matches, one frame after the other. Only the matches themselves
/// run on several threads; all else happens on the server's own. Get one from <see cref="ServerFactory"/>.
/// </summary>
public sealed partial class ServerEngineRunner : IUpdatable, IGameServer
{
    private const double SeldomUpdateTimeout = 1;

    /// <summary>A busy moment passes, and nobody need notice.</summary>
    private const double PatienceS = 5;

    private readonly ServerParts _parts;
    private readonly ITimeService _time;
    private readonly Telemetry _telemetry;
    private readonly IGameMetaContext _metaContext;
    private readonly SectionTimer _section;
    private readonly UpdateEntrance _updater;
    private readonly List<IConnectedClient> _clients = [];
    private readonly List<IConnectedClient> _authenticatedClients = [];

    /// <summary>A frame, in this order; a failure in one step does not stop the others.</summary>
    private readonly (string Name, Action Step)[] _steps;
    private long _frameStart;
    private double _lastSeldomUpdateTime;
    private double? _noRoomSince;

    public ServerEngineRunner(ServerParts parts)
    {
        _parts = parts;
        _time = parts.Time;
        _telemetry = parts.Telemetry;
        _metaContext = parts.MetaContext;
        _section = new SectionTimer(_time);
        _workers = new Workers(parts.Workers);
        _updateGame = UpdateGame;
        _steps =
        [
            ("Updating connections", UpdateConnections),
            ("Creating Games from MatchMaking", CreateGames),
            ("ServerEngineRunner Updating game instances", UpdateGames),
            ("Updating Services", UpdateServices),
            ("Writing telemetry", WriteTelemetry),
        ];
        _updater = new SceneObject("UPDATER").AddComponent<UpdateEntrance>();
        _updater.SceneObject.KeepAcrossScenes();
    }

    /// <summary>Started and stopped with the server, in this order.</summary>
    public List<GameManagement.IService> Services { get; } = [];

    /// <summary>The UDP port for clients.</summary>
    public int Port => _parts.Connection.Port;

    /// <summary>Errors logged since the start.</summary>
    public int ErrorCount => _telemetry.Errors.Total;

    public void Start(BuildInfoProvider buildInfo)
    {
        foreach (var service in Services) service.Start();
        _updater.Updatables.Add(this);
        _telemetry.BranchName.Value = buildInfo.BranchName;
        _telemetry.CommitHash.Value = buildInfo.Commit;
        _telemetry.Region.Value = buildInfo.Region;
        _telemetry.BuildId.Value = buildInfo.BuildId;
        _telemetry.BuildInfo.Set(buildInfo, _telemetry.LobbyId.Value);
        _telemetry.Host.Value = _parts.HostInfo.DnsHost;
        _telemetry.VelHost.Value = _parts.HostInfo.VelHost;
        _telemetry.ShuttingDown.Value = 0;
        _metaContext.CreateApi();
        _metaContext.Connect();
        _metaContext.GetCatalog();
        _metaContext.RequestGames(Port, _newGameRequests, _telemetry.Region.Value);
    }

    public void Update()
    {
        _frameStart = _time.ElapsedMilliseconds;
        _time.UpdateCurrentTime();
        _metaContext.Update();
        foreach (var (name, step) in _steps)
        {
            _section.Begin();
            Guard(step);
            _section.End(name);
        }
    }

    public void OnPause(bool isPaused)
    {
    }

    public void OnQuit()
    {
        foreach (var service in Services) Guard(service.Stop);
        DisposeGames();
        _parts.Connection.Close();
        RejectGameCreationRequests("Shutting down");
        _metaContext.Stop();
        _workers.Dispose();
    }

    /// <summary>For a server inside a client, which outlives it.</summary>
    public void ShutDown()
    {
        OnQuit();
        _updater.SceneObject.Destroy();
    }

    private static void Guard(Action step)
    {
        try
        {
            step();
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
        }
    }

    private void UpdateConnections()
    {
        _section.Begin();
        _parts.Connection.Update();
        _section.End("Updating server connection");
        if (_parts.IncomingPeers.TryDequeue(out var peer))
            _clients.Add(new ConnectedClient(peer, _parts.MessageSerializer, _parts.BufferPool, _time));
        _section.End("Creating ConnectedClient");
        UpdateClients(_authenticatedClients);
        _section.End("Updating authenticated clients");
        UpdateClients(_clients);
        _section.End("Updating clients");
        MoveAuthenticated();
        _section.End("Dispatching authenticated clients");
        MatchMaker.ReconnectClientsToExistingInstances(_instances, _authenticatedClients);
        _section.End("ReconnectClientsToExistingInstances");
        if (_authenticatedClients.Count == 0)
        {
            _noRoomSince = null;
            return;
        }

        if (_metaContext.SendsPlayers)
        {
            RefuseWaiting("This server is for players whom the backend sends");
            return;
        }

        // Nobody comes just to see the result.
        var running = _instances.FindAll(game => game.MatchState < MatchState.PostCombat);
        MatchMaker.DispatchClientsToExistingInstances(running, _authenticatedClients, _parts.GamePlaySettings.MaxPlayersPerMatch);
        _section.End("DispatchClientsToExistingInstances");
        if (_authenticatedClients.Count == 0 || IsShuttingDown || _metaContext.LastCatalog is null) return;
        if (!HasRoomForMatch)
        {
            _noRoomSince ??= _time.UnscaledTime;
            if (_instances.Count >= _parts.MaxMatches || _time.UnscaledTime - _noRoomSince > PatienceS)
                RefuseWaiting($"The server is full with {_instances.Count} matches");
            return;
        }

        _noRoomSince = null;
        MatchMaker.DispatchClientsToNewInstances(
            () => CreateDebugMatch(_parts.BotsInDebugMatch).Complete(), _instances, _authenticatedClients,
            _parts.GamePlaySettings.MinPlayersToStartMatch,
            _parts.GamePlaySettings.MaxPlayersPerMatch);
        _section.End("DispatchClientsToNewInstances");
    }

    /// <summary>They would wait for nothing, and others may have room.</summary>
    private void RefuseWaiting(string reason)
    {
        Log.Warning($"{reason}: {_authenticatedClients.Count} players were refused.");
        foreach (var client in _authenticatedClients) client.SendAuthResponse(false, "");
        _authenticatedClients.Clear();
    }

    private void UpdateClients(List<IConnectedClient> clients)
    {
        for (var i = clients.Count - 1; i >= 0; i--)
        {
            var client = clients[i];
            try
            {
                client.Update(0);
                if (client is { IsConnected: true, WantsGameList: true }) SendGameList(client);
            }
            catch (Exception failure)
            {
                Log.Exception(failure);
                client.Disconnect();
            }

            if (client.IsConnected) continue;
            clients.RemoveAt(i);
            Log.Info("Removed disconnected client " + client.Name);
        }
    }

    /// <summary>Players can hear of their match before this server knows that it was accepted: they wait for it.</summary>
    private void MoveAuthenticated()
    {
        for (var i = _clients.Count - 1; i >= 0; i--)
        {
            var client = _clients[i];
            if (!client.IsAuthenticated || _offered.Contains(client.GameId)) continue;
            Log.Info("Move client " + client.Id + ":" + client.Name + " to authenticated");
            _clients.RemoveAt(i);
            _authenticatedClients.Add(client);
        }
    }

    private void SendGameList(IConnectedClient client)
    {
        var buffer = _parts.BufferPool.Get(GameListResponse.MaxSize);
        _bitPacker.Reset(buffer, 0, buffer.Length);
        var games = _instances.ConvertAll(game => (game.Id, game.ClientManager.Stats.PlayerCount));
        _bitPacker.PackMessage(new GameListResponse(games));
        client.SendGameListResponse(buffer, 0, _bitPacker.ByteCount);
        Log.Info("Game list sent to client");
    }

    private void UpdateServices()
    {
        for (var i = 0; i < Services.Count; i++) Services[i].Update();
    }

    private void WriteTelemetry()
    {
        var now = _time.UnscaledTime;
        if (now - _lastSeldomUpdateTime > SeldomUpdateTimeout)
        {
            _lastSeldomUpdateTime = now;
            int players = 0, reserved = 0;
            foreach (var game in _instances)
            {
                players += game.ClientManager.Stats.PlayerCount;
                reserved += game.Teams.ReservedPlayerCount;
            }

            if (players > 0) _telemetry.LastVisitTime = now;
            _telemetry.PlayersCount.Value = players;
            _telemetry.ReservedPlayersCount.Value = reserved;
            _telemetry.Prepare(now);
        }

        _telemetry.TickDelta.Add((int)(_time.UnscaledDeltaTime * 1000), now);
        _telemetry.GamesCount.Value = _instances.Count;
        _telemetry.UpTime.Value = (int)now;
        _telemetry.ResultsPending.Value = _metaContext.ResultsPending ? 1 : 0;
        _telemetry.ResultsRefused.Value = _metaContext.RefusedResults;
        var frameEnd = _time.ElapsedMilliseconds;
        _telemetry.TickDuration.Add((int)(frameEnd - _frameStart), now);
        _telemetry.Utilization.Add(_frameStart, frameEnd);
    }
}
