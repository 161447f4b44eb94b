using System.Net;
using Engine;
using Tharn.Net.Gameplay;
using Tharn.Net.Prediction;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Startup;

namespace Tharn.Net.Bots;

/// <summary>How many bots a process plays, and how they come.</summary>
/// <param name="Interval">Seconds between two of them.</param>
public sealed record BotCrowd(int Count, float Interval)
{
    public bool SpeedUp { get; init; }

    /// <summary>Names like those of people, or <see cref="CustomName"/> for all of them; else the machine's name and a number.</summary>
    public bool BeautifyNames { get; init; }

    public string? CustomName { get; init; }

    /// <summary>They play through the whole client of a player, prediction and all, in place of a bot's cheaper one.</summary>
    public bool PlayLikePeople { get; init; }

    /// <inheritdoc cref="BotSeat.StaysToTheEnd"/>
    public bool StayToTheEnd { get; init; }
}

/// <summary>
/// Turns a process into many players, each with a connection, a world and a mind of its own. They come one after the other.
/// </summary>
public sealed class BotQueen : IUpdatable, IDisposable
{
    private readonly CompositionRoot.NetworkConfigurationParams _network;
    private readonly IPeerFactory _peerFactory;
    private readonly ITharnPrefabProvider _templates;
    private readonly BotCrowd _crowd;
    private readonly ITimeService _time;
    private readonly UpdateEntrance _updater;
    private readonly string _hostName = Dns.GetHostName();
    private readonly Random _random = new();
    private readonly IReplicatorFactory? _sharedReplicators;
    private readonly List<IDisposable> _worlds = [];
    private readonly List<BotEngineRunner> _bots = [];
    private double _nextCreationTime;

    public BotQueen(
        CompositionRoot.NetworkConfigurationParams network, IPeerFactory peerFactory, ITharnPrefabProvider templates, BotCrowd crowd)
    {
        _network = network;
        _peerFactory = peerFactory;
        _templates = templates;
        _crowd = crowd;
        _time = crowd.SpeedUp ? new SpeedUpTimeService() : new EngineTimeService();
        _nextCreationTime = crowd.Interval;
        if (!crowd.PlayLikePeople) _sharedReplicators = CreateReplicatorFactory(isBot: true);
        _updater = new SceneObject("BOTS_UPDATER").AddComponent<UpdateEntrance>();
        _updater.SceneObject.KeepAcrossScenes();
        _updater.Updatables.Add(this);
    }

    /// <summary>A bot has come to the end of a match: its number, and the match's last state.</summary>
    public event Action<int, GameState>? MatchFinished;

    public void Update()
    {
        _time.UpdateCurrentTime();
        if (_bots.Count >= _crowd.Count || _time.UnscaledTime <= _nextCreationTime) return;
        var index = _bots.Count;
        var bot = CreateBot(index);
        bot.Finished += state => MatchFinished?.Invoke(index, state);
        _bots.Add(bot);
        _updater.Updatables.Add(bot);
        _nextCreationTime += _crowd.Interval;
    }

    public void OnQuit()
    {
    }

    public void OnPause(bool isPaused)
    {
    }

    public void Dispose()
    {
        _updater.SceneObject.DestroyNow();
        foreach (var world in _worlds) world.Dispose();
    }

    private BotEngineRunner CreateBot(int index)
    {
        var world = new TharnWorld(_templates, "SpamBotPhysics");
        _worlds.Add(world);
        var seat = new BotSeat((_network.BotsGoToAddress ?? "").Split('@')[0], _network.GamePort, GetName(index))
        {
            StaysToTheEnd = _crowd.StayToTheEnd,
        };
        var gameplay = new GameplayModel(new GameplayModelStateFactory(
            new GameplayServices(
                _peerFactory, _time, _sharedReplicators ?? CreateReplicatorFactory(isBot: false), Guid.NewGuid().ToString("N"))
            {
                PhysicsStateSetter = new PhysicsStateSetter(world),
            }));
        return new BotEngineRunner(gameplay, _time, ConnectedMind.Create(_templates, world, gameplay, _random.Next()), seat);
    }

    private ReplicatorFactory CreateReplicatorFactory(bool isBot)
    {
        var factory = new ReplicatorFactory(isBot, _templates, new BotBadConnectionDataStorage(), _time);
        _worlds.Add(factory);
        return factory;
    }

    private string GetName(int index)
    {
        if (!_crowd.BeautifyNames) return $"SpamBot-{_hostName}-{index}";
        return string.IsNullOrEmpty(_crowd.CustomName) ? BotNames.All[_random.Next(BotNames.All.Count)] : _crowd.CustomName;
    }
}
