using Engine;
using Session;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Net;
using Tharn.Net.Bots;
using Tharn.Net.Gameplay;
using Tharn.Net.Prediction;
using Tharn.Sim.Physics;
using Tharn.Startup;

namespace Client.Tools;

/// <summary>
/// Loads a whole service: so many players in one process, each with an account, a world and a mind of its own, who sign in, play and use
/// the lobby for as long as the process lives. They come one after the other.
/// </summary>
public sealed class MetaBotQueen : IUpdatable, IDisposable
{
    private readonly CompositionRoot _root;
    private readonly BackendLink _backend;
    private readonly string? _folder;
    private readonly ITimeService _time;
    private readonly ReplicatorFactory _replicators;
    private readonly RegionPings _pings;
    private readonly UpdateEntrance _updater;
    private readonly List<MetaBotRunner> _runners = [];
    private readonly List<ClientSession> _sessions = [];
    private readonly List<TharnWorld> _worlds = [];
    private double _lastCreationTime;

    /// <param name="root">Of a process that creates such clients; its settings say how many.</param>
    /// <param name="backend">Where they have their accounts.</param>
    /// <param name="folder">Where they keep who they are, so that the next process goes on with the same players. Null for new ones each
    /// time.</param>
    public MetaBotQueen(CompositionRoot root, BackendLink backend, string? folder = null)
    {
        (_root, _backend, _folder) = (root, backend, folder);
        _time = App.SpeedUpTime ? new SpeedUpTimeService() : new EngineTimeService();
        Tally = new LoadTally(_time);
        _replicators = new ReplicatorFactory(true, root.Startup.Templates, new BotBadConnectionDataStorage(), _time);
        _pings = new RegionPings(CompositionRoot.CreatePool(false), _time, root.Startup.Launch.DefaultEnvironmentType, analytics: null);
        _updater = new SceneObject("BOTS_UPDATER").AddComponent<UpdateEntrance>();
        _updater.SceneObject.KeepAcrossScenes();
        _updater.Updatables.Add(this);
    }

    public LoadTally Tally { get; }

    private AppSettings App => _root.Startup.App;

    public void Update()
    {
        _time.UpdateCurrentTime();
        if (_runners.Count < App.MmClientCount && _time.UnscaledTime > _lastCreationTime + App.MmBotCreationTimeout)
        {
            Log.Debug($"Bot created {_runners.Count}");
            _runners.Add(CreateBot());
            _lastCreationTime = _time.UnscaledTime;
        }

        foreach (var runner in _runners)
        {
            try
            {
                runner.Update(TimeData.Of(_time));
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }

    /// <summary>Nobody is left behind as somebody who may come back.</summary>
    public void OnQuit()
    {
        foreach (var session in _sessions) session.Dispose();
        _sessions.Clear();
    }

    public void OnPause(bool isPaused)
    {
    }

    public void Dispose()
    {
        OnQuit();
        _updater.SceneObject.DestroyNow();
        foreach (var world in _worlds) world.Dispose();
        _replicators.Dispose();
    }

    private MetaBotRunner CreateBot()
    {
        var templates = _root.Startup.Templates;
        var world = new TharnWorld(templates, "MetaBotPhysics");
        var preferences = new StoredPreferences(_folder is null ? null : Path.Combine(_folder, $"{_runners.Count}.json"));
        var settings = new ClientSettings(_backend, preferences, _time)
        {
            Launch = _root.Startup.Launch, GamePort = _root.Startup.Network.GamePort, Pings = _pings,
        };
        var session = new ClientSession(settings, created => new GameplayModel(new GameplayModelStateFactory(
            new GameplayServices(
                _root.PeerFactory, _time, _replicators, created.DeviceId)
            { PhysicsStateSetter = new PhysicsStateSetter(world) })));
        _sessions.Add(session);
        _worlds.Add(world);
        var decisions = ConnectedMind.Create(templates, world, session.Gameplay, Random.Shared.Next());
        return new MetaBotRunner(session, decisions, App.MmBotsFinishGamesWithCheats, Tally);
    }
}
