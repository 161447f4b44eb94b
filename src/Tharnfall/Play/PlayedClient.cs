using Client.Analytics;
using Client.Battle;
using Client.Content;
using Client.Lobby;
using Client.Purchases;
using Client.Quality;
using Client.Sound;
using Client.Startup;
using Client.Support;
using Client.Texts;
using Client.Tools;
using Client.Tutorials;
using Client.VideoAds;
using Client.View;
using Engine;
using Nexarch.Gateways;
using Session;
using Session.Analytics;
using Session.Models;
using Session.Preferences;
using Tharn.Common;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Net.Prediction;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;
using Tharn.Startup;

namespace Tharnfall.Play;

/// <summary>
/// The player's client: everything that it consists of, from the gameplay to the screens. It goes by itself from match to match, on this
/// machine or on a game server.
/// </summary>
public sealed class PlayedClient : IDisposable
{
    private readonly PlayedContent _content;
    private readonly PlayOptions _options;
    private readonly PrefsDataProvider _preferences;
    private readonly PlayedDevice? _device;
    private readonly IPeerFactory _peers;
    private readonly ITimeService _time;
    private readonly AnalyticsService _analytics;
    private readonly TechnicalStatisticCollector _statistics;
    private readonly SceneObject _root = new("Client");
    private readonly KeyboardControls _keyboard;
    private readonly DesktopControls _controls;
    private readonly TharnWorld _physics;
    private readonly BadConnectionDataStorage _connection = new();
    private readonly ReplicatorFactory _replicators;
    private readonly BattleCameraView _camera;
    private readonly FxEngine _fxEngine;
    private readonly QualityService _quality;
    private readonly Profile3DView _stage;
    private readonly ClientScreens _screens;
    private readonly ClientSession _session;
    private readonly ITutorialModel _tutorial;
    private readonly PaymentFunnelController _funnel;
    private readonly PurchaseModel? _purchases;
    private readonly VideoAdsProvider? _videoAds;
    private readonly MatchRoad _road;
    private readonly ApplicationView _view;
    private readonly ClientEngineRunner _runner;
    private string _playerId = "";

    /// <param name="initialLoadingScreen">Goes when the client's own first screen is there.</param>
    /// <param name="device">Null for a client that sells nothing and shows no videos.</param>
    /// <param name="peers">Null for a client that never starts a server.</param>
    public PlayedClient(
        Runtime runtime, PlayedContent content, PlayOptions options, BackendLink backend, PrefsDataProvider preferences,
        SceneObject? initialLoadingScreen, PlayedDevice? device = null, IPeerFactory? peers = null)
    {
        (_content, _preferences, _device) = (content, preferences, device);
        _options = options with { PlayerName = MakeValid(options.PlayerName, content.Game.Catalog) };
        _peers = peers ?? new PeerFactory(CompositionRoot.CreatePool(false), new NoServerFactory());
        _root.KeepAcrossScenes();
        // A server does not wait for slow frames.
        var keepsRealTime = options is { SimulateNetwork: null } and ({ ServerAddress: not null } or { HasLauncher: true });
        _time = keepsRealTime ? new EngineTimeService() : new FrameTime(runtime.Clock);
        _analytics = device?.Analytics ?? new AnalyticsService();
        _statistics = new TechnicalStatisticCollector(_analytics);
        UiAnalyticsService.Watch(runtime.Pointers);

        _keyboard = new KeyboardControls(runtime.Input);
        _controls = new DesktopControls(runtime, _keyboard);
        _physics = new TharnWorld(content.Physics, "View");
        _replicators = new ReplicatorFactory(false, content.Physics, _connection, _time);
        _camera = new BattleCameraView(content.Hub.BattleCamera!, _physics);
        _fxEngine = BattleEffects.CreateEngine(content.Resources, _camera.BattleCamera);
        _quality = new QualityService(
            new TharnQualityController(_fxEngine.SetQualityLevel),
            name => content.Resources.GetAsset<TextAsset>(name.ToLowerInvariant() + ".json", _root)?.Text,
            activePresetAutoSwitch: options.Quality is null);
        var world = new World3DView(content.Resources, content.Game.MapDb);
        var creatureEffects = new LobbyVfxProvider(content.Resources);
        _stage = new Profile3DView(new StageServices(world, content.Game.TharnDb, content.Resources, creatureEffects));
        _screens = new ClientScreens(
            content, _camera, preferences, new OfferRenderContentHelper(_stage, _stage), new CompensationLink(() => _session!.Meta));

        // This machine's store takes no money, so only the player's own backend delivers what it sells. No other knows its accounts.
        var ownDevice = options.Backend is null ? device : null;
        var signIn = ownDevice?.CreateSignIn();
        (_session, _tutorial) = SignIn(runtime, backend, signIn);
        _purchases = ownDevice?.CreatePurchases(_session.Meta, preferences, content.Hub.Databases.OfType<StoreDb>().Single());
        _videoAds = device?.CreateVideoAds();
        _funnel = new PaymentFunnelController(_analytics);

        var server = options.ServerAddress is { } host ? new HostAndPort(host, options.ServerPort) : null;
        _road = new MatchRoad(server, GetNameOnRoad, runtime.Quit);
        var lobby = new Lobby3DView(
            content.Templates, creatureEffects, content.Game.TharnDb, world, _camera.SetCameraActive, content.Resources);
        var args = CreateViewStateArgs(runtime, world, lobby, initialLoadingScreen, hasPlatform: signIn is not null);
        args.ViewStateFactory = CreateViewStates(args);
        if (Device.IsDebugBuild)
        {
            args.ReportMissing();
            OpenDeveloperTools();
        }

        _view = new ApplicationView(args.ViewStateFactory.CreateInitViewState, args);
        _runner = new ClientEngineRunner(_view, _session.Model, _time, _analytics, new PhysicalBackButtonHandler(), _quality);
    }

    /// <summary>Where the player is.</summary>
    public BaseViewState Place => _view.Execute;

    public IMetaData Meta => _session.Meta;

    /// <summary>Null outside a match.</summary>
    public GameStateModel? Model => Battle is null ? null : _session.Model.Execute.GameStateModel;

    /// <summary>Null while no battle is to be seen.</summary>
    public BattleState? Battle => (_view.Execute as BattleViewState)?.CurrentState;

    public bool IsFighting =>
        Battle == BattleState.Battle && Model is { } model && model.GameState.WorldState.CTransform[model.ClientId] is not null;

    /// <summary>Milliseconds that the match itself took in the last frame.</summary>
    public double SimulationTime => _runner.ModelTime;

    public IBattleCameraView Camera => _camera;

    /// <summary>All windows lie below it.</summary>
    public SceneObject Screens => _screens.Root.UiRoot;

    public ITharnWorld Physics => _physics;

    public SceneObject MapTemplate => _content.Physics.GetMapPrefab(Model!.GameState.RuleBook.Map[SingletonUtils.EntityId]!.PrefabId);

    /// <summary>The player is signed in, and was not asked anything.</summary>
    public bool IsAtHome => _session.Meta.State == MetaState.Connected;

    /// <summary>The backend answers in its own time, however fast the frames go.</summary>
    public bool AwaitsBackend => !IsAtHome || _session.Model.Execute.State == ApplicationState.GameSearching;

    /// <inheritdoc cref="ClientSession.PreferredMap"/>
    public string PreferredMap { set => _session.PreferredMap = value; }

    /// <summary>Once a frame, before the client's own step.</summary>
    public void Update()
    {
        _road.Watch(_session.Model.Execute);
        // A clock that a test or a picture sets must not run away meanwhile.
        if (AwaitsBackend) Thread.Sleep(5);
        _controls.Update();
        AnrProfiler.Sample("purchase_update");
        var seconds = Runtime.Current.Clock.UnscaledDeltaTime;
        _purchases?.Update(_session.Meta, seconds);
        _videoAds?.Update(seconds);
        if (_playerId == Meta.PlayerId) return;
        _playerId = Meta.PlayerId;
        _device?.SignedIn(_playerId, Meta.IsNewUser, Meta.Catalog as TharnCatalog);
    }

    public void Dispose()
    {
        _runner.Dispose();
        _videoAds?.Dispose();
        _session.Dispose();
        // It outlives every client.
        MetaConnectionWatcher.Instance.Track = null;
        _replicators.Dispose();
        _fxEngine.SceneObject.DestroyNow();
        _camera.Dispose();
        _physics.Dispose();
        _screens.Dispose();
        if (!_root.IsDestroyed) _root.DestroyNow();
    }

    /// <summary>Without a lobby nobody can change what he is called, but by starting anew with another name.</summary>
    private string GetNameOnRoad() => _options.PlayerName.Length > 0 ? _options.PlayerName : _session.Meta.PlayerName ?? "";

    /// <summary>An account takes only names that players may have, and would call everybody else by a number.</summary>
    private static string MakeValid(string name, TharnCatalog catalog) =>
        name.Length == 0 ? "" : new PlayerNameValidator(catalog.ValidPlayerNameCharRanges).MakeValid(name);

    /// <summary>Begins the session with the backend, and the gameplay below it, which has the player's hints.</summary>
    private (ClientSession Session, ITutorialModel Tutorial) SignIn(Runtime runtime, BackendLink backend, IPlatformSignIn? platform)
    {
        var launch = _content.Launch;
        launch.CurrentPreset().HttpPortForGameServer = _options.HttpPort ?? launch.CurrentPreset().HttpPortForGameServer;
        ITutorialModel tutorial = null!;
        var session = new ClientSession(
            new ClientSettings(backend, _options.IsGuest ? new StoredPreferences() : runtime.Preferences, _time)
            {
                Preferences = _preferences,
                PlayerName = _options.PlayerName, Launch = launch, Analytics = _analytics, GamePort = _options.ServerPort,
                MatchServer = _options.ServerAddress is { } server ? $"{server}:{_options.ServerPort}" : null,
                PreferredMap = _options.Map ?? launch.DebugRuntimeValues.PreferredMapForMM,
                Language = () => LocalizationWrapper.CurrentLanguage,
                Platform = platform, PushToken = () => _device?.PushToken ?? "",
                Pings = _options.Backend is null
                    ? null
                    : new RegionPings(CompositionRoot.CreatePool(false), _time, launch.DefaultEnvironmentType, _analytics),
                CatalogReceived = catalog =>
                {
                    // It comes with each link. How fast this machine is has been seen since the first one.
                    if (_quality.CurrentSettings is not null) return;
                    _quality.Initialize(catalog, _analytics, clearPreviousQuality: true);
                    if (_options.Quality is { } preset) _quality.Choose(preset);
                },
            },
            created =>
            {
                tutorial = _options.Script is { Newcomer: false }
                    ? new FakeTutorialModel()
                    : new TutorialModel(
                        (TutorialDb)_content.Hub.TutorialDb!, new BackendTutorialProgress(created.Meta), _preferences, _analytics);
                return CreateGameplay(created, tutorial);
            });
        MetaConnectionWatcher.Instance.Track = (name, parameters) => _analytics.SendEvent(name, parameters);
        if (_device is { } device) session.Meta.PlayerChanged += () => device.Know(session.Meta.LatestPlayerSnapshot!);
        if (_options.Backend is not null) _device?.AskHelpers(session.Meta);
        return (session, tutorial);
    }

    private GameplayModel CreateGameplay(ClientSession session, ITutorialFlags tutorial)
    {
        var localSettings = LocalMatches.ReadSettings(_content.Resources, _root, _options.Seconds);
        // The session itself reports how a match of this machine went.
        var hosting = new MatchHosting("", IsLocal: true, _analytics, static (_, _, _) => { }) { Changes = localSettings };
        var services = new GameplayServices(_peers, _time, _replicators, session.DeviceId)
        {
            PhysicsStateSetter = new PhysicsStateSetter(_physics), Tutorial = tutorial, Statistics = _statistics,
            Analytics = _analytics, DebugWrapper = new DebugWrapper(new EnvironmentTypeProvider()),
            GameInstanceFactory = new LocalMatches(
                new BackendMatchFactory(_content.Game, _content.Physics, _time, MatchMode.Conquest, hosting),
                new DebugMatchFactory(_content.Game, _content.Physics, _time), _content.Game.MapDb.ShownMaps, _options, localSettings),
        };
        return new GameplayModel(new GameplayModelStateFactory(_options.SimulateNetwork?.Invoke(services) ?? services));
    }

    /// <summary>What all of the client's places share.</summary>
    /// <param name="hasPlatform">The player can sign in with an account of this machine.</param>
    private BaseViewStateArgs CreateViewStateArgs(
        Runtime runtime, World3DView world, Lobby3DView lobby, SceneObject? initialLoadingScreen, bool hasPlatform)
    {
        var game = _content.Game;
        object[] ofDevice = _device is null
            ? []
            : [_funnel, _device.Startup, _device.CreatePromoVideos(runtime.Sound), new MarketingAnalyticsHelper(_analytics)];
        return new BaseViewStateArgs
        {
            WindowsStack = _screens.Windows, UiRootProvider = _screens.Root, Time = _time, TharnDb = game.TharnDb, MapDb = game.MapDb,
            PrefabsProvider = _content.Templates, ResourceProvider = _content.Resources,
            PrefsDataProvider = _preferences, AudioManager = AudioWrapper.Manager,
            AnalyticsService = _analytics, TechnicalStatisticCollector = _statistics,
            World3DView = world, Lobby3DView = lobby, TutorialModel = _tutorial, PhotoProfile3DView = _stage,
            MatchModeDb = game.MatchModeDb, QualityService = _quality, HeatmapHelper = new HeatmapHelper(runtime, _analytics),
            InitialLoadingScreen = initialLoadingScreen,
            FurtherServices = [.. LobbyServices.Create(_session.Meta, _preferences, _purchases, hasPlatform), _stage, .. ofDevice,
                .. _content.Hub.Databases],
            PoolManager = _screens.Pools, VideoAdsProvider = (IVideoAdsProvider?)_videoAds ?? new FakeVideoAdsProvider(),
            SupportWrapper = _device?.Support ?? new FakeSupportWrapper(), HasSharedWorld = _options.Backend is not null,
        };
    }

    /// <summary>The places that this client has: those who play without a lobby go from match to match.</summary>
    private ViewStateFactory CreateViewStates(BaseViewStateArgs args)
    {
        var (game, launch) = (_content.Game, _content.Launch);
        var hasLobby = _options is { ServerAddress: null, IsRehearsal: false };
        var updaters = new BattleUpdatersFactory
        {
            Physics = _physics, Camera = _camera, TharnDb = game.TharnDb, MapDb = game.MapDb, Resources = _content.Resources, Time = _time,
            Catalog = game.Catalog, Keyboard = _keyboard, FxEngine = _fxEngine, Connection = _connection, Tutorial = _tutorial,
            Filming = _preferences.CommonData, Photos = new StagePhotos(_stage, game.TharnDb),
            Team = hasLobby ? new OwnTeam(_session.Meta) : null,
            Experiments = () => _session.Meta.LatestPlayerSnapshot?.Experiments,
        };
        return new ViewStateFactory(
            args,
            (slot, movesCamera) =>
                _options.HasLauncher ? new DebugLauncherViewState(args, launch.DebugRuntimeValues.DebugLobbyLocalGameAutoPress)
                : hasLobby ? new LobbyViewState(args, slot, movesCamera)
                : new NextMatchViewState(args, _road),
            () => new BattleViewState(
                args, updaters, _purchases is null ? null : windows => new PremiumUpdater(windows, _purchases, _funnel),
                _options.Films || launch.VideoProdMode));
    }

    private void OpenDeveloperTools() => DeveloperTools.Open(
        _content.Resources, _content.Game.Catalog, _session, _quality, _content.Launch, _purchases?.Debug,
        (_videoAds, _device) is ({ } videos, { Mediation: var networks }) ? new VideoAdCheats(videos, networks) : null,
        _device?.Startup,
        _screens.Root.UiRoot, _root);
}
