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
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateways;
using Session;
using Session.Analytics;
using Session.Models;
using Session.Preferences;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Net.Metrics;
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
    private readonly SceneObject _root = new("Client");
    private readonly TharnWorld _physics;
    private readonly ReplicatorFactory _replicators;
    private readonly BattleCameraView _camera;
    private readonly FxEngine _fxEngine;
    private readonly ClientScreens _screens;
    private readonly DesktopControls _controls;
    private readonly ClientSession _session;
    private readonly ApplicationView _view;
    private readonly ClientEngineRunner _runner;
    private readonly MatchRoad _road;
    private readonly PurchaseModel? _purchases;
    private readonly VideoAdsProvider? _videoAds;
    private readonly PlayedDevice? _device;
    private readonly IPeerFactory _peers;
    private string _playerId = "";

    /// <param name="initialLoadingScreen">Goes when the client's own first screen is there.</param>
    /// <param name="device">Null for a client that sells nothing and shows no videos.</param>
    /// <param name="peers">Null for a client that never starts a server.</param>
    public PlayedClient(
        Runtime runtime, PlayedContent content, PlayOptions options, BackendLink backend, PrefsDataProvider preferences,
        SceneObject? initialLoadingScreen, PlayedDevice? device = null, IPeerFactory? peers = null)
    {
        (_content, _options, _device) = (content, options, device);
        _peers = peers ?? new PeerFactory(CompositionRoot.CreatePool(false), new NoServerFactory());
        _root.KeepAcrossScenes();
        var (game, resources, keyboard) = (content.Game, content.Resources, new KeyboardControls(runtime.Input));
        // A server does not wait for slow frames.
        var keepsRealTime = options is { SimulateNetwork: null } and ({ ServerAddress: not null } or { HasLauncher: true });
        ITimeService time = keepsRealTime ? new EngineTimeService() : new FrameTime(runtime.Clock);
        var connection = new BadConnectionDataStorage();
        _controls = new DesktopControls(runtime, keyboard);
        _physics = new TharnWorld(content.Physics, "View");
        _camera = new BattleCameraView(content.Hub.BattleCamera!, _physics);
        _fxEngine = BattleEffects.CreateEngine(resources, _camera.BattleCamera);
        var (world, creatureEffects) = (new World3DView(resources, game.MapDb), new LobbyVfxProvider(resources));
        var stage = new Profile3DView(new StageServices(world, game.TharnDb, resources, creatureEffects));
        _screens = new ClientScreens(
            content, _camera, preferences, new OfferRenderContentHelper(stage, stage), new CompensationLink(() => _session!.Meta));
        _replicators = new ReplicatorFactory(false, content.Physics, connection, time);
        var hints = (TutorialDb)content.Hub.TutorialDb!;
        var analytics = device?.Analytics ?? new AnalyticsService();
        var statistics = new TechnicalStatisticCollector(analytics);
        UiAnalyticsService.Watch(runtime.Pointers);
        var launch = content.Launch;
        launch.CurrentPreset().HttpPortForGameServer = options.HttpPort ?? launch.CurrentPreset().HttpPortForGameServer;
        var quality = new QualityService(
            new TharnQualityController(_fxEngine.SetQualityLevel),
            name => resources.GetAsset<TextAsset>(name.ToLowerInvariant() + ".json", _root)?.Text,
            activePresetAutoSwitch: options.Quality is null);
        ITutorialModel tutorial = null!;
        var signIn = options.Backend is null ? device?.CreateSignIn() : null;
        _session = new ClientSession(
            new ClientSettings(backend, options.IsGuest ? new StoredPreferences() : runtime.Preferences, time)
            {
                Preferences = preferences,
                PlayerName = options.PlayerName, Launch = launch, Analytics = analytics, GamePort = options.ServerPort,
                PreferredMap = options.Map ?? launch.DebugRuntimeValues.PreferredMapForMM,
                Language = () => LocalizationWrapper.CurrentLanguage,
                Platform = signIn, PushToken = () => device?.PushToken ?? "",
                Pings = options.Backend is null
                    ? null
                    : new RegionPings(CompositionRoot.CreatePool(false), time, launch.DefaultEnvironmentType, analytics),
                CatalogReceived = catalog =>
                {
                    quality.Initialize(catalog, analytics, clearPreviousQuality: true);
                    if (options.Quality is { } preset) quality.Choose(preset);
                },
            },
            session =>
            {
                tutorial = options.Script is { Newcomer: false }
                    ? new FakeTutorialModel()
                    : new TutorialModel(hints, new BackendTutorialProgress(session.Meta), preferences, analytics);
                return CreateGameplay(session, time, tutorial, statistics, analytics);
            });
        MetaConnectionWatcher.Instance.Track = (name, parameters) => analytics.SendEvent(name, parameters);
        if (device is not null) _session.Meta.PlayerChanged += () => device.Know(_session.Meta.LatestPlayerSnapshot!);
        if (options.Backend is not null) device?.AskHelpers(_session.Meta);
        // This machine's store takes no money, so only the player's own backend delivers what it sells.
        _purchases = options.Backend is null
            ? device?.CreatePurchases(_session.Meta, preferences, content.Hub.Databases.OfType<StoreDb>().Single())
            : null;
        _videoAds = device?.CreateVideoAds();
        var funnel = new PaymentFunnelController(analytics);
        object[] ofStore = _purchases is null ? [] : [_purchases];
        object[] ofDevice = device is null
            ? []
            : [funnel, device.Startup, device.CreatePromoVideos(runtime.Sound), new MarketingAnalyticsHelper(analytics)];
        var args = new BaseViewStateArgs
        {
            WindowsStack = _screens.Windows, UiRootProvider = _screens.Root, Time = time, TharnDb = game.TharnDb, MapDb = game.MapDb,
            PrefabsProvider = content.Templates, ResourceProvider = resources,
            PrefsDataProvider = preferences, AudioManager = AudioWrapper.Manager,
            AnalyticsService = analytics, TechnicalStatisticCollector = statistics,
            World3DView = world, TutorialModel = tutorial, PhotoProfile3DView = stage,
            MatchModeDb = game.MatchModeDb, QualityService = quality, HeatmapHelper = new HeatmapHelper(runtime, analytics),
            InitialLoadingScreen = initialLoadingScreen,
            FurtherServices = [_session.Meta, new NotifyHelper(preferences, signIn is not null), new NewsShelf(_session.Meta, preferences),
                new LeftJokers(), stage, .. ofDevice, .. ofStore, .. content.Hub.Databases],
            PoolManager = _screens.Pools, VideoAdsProvider = (IVideoAdsProvider?)_videoAds ?? new FakeVideoAdsProvider(),
            SupportWrapper = device?.Support ?? new FakeSupportWrapper(),
            Lobby3DView = new Lobby3DView(
                content.Templates, creatureEffects, game.TharnDb, world, _camera.SetCameraActive, resources),
        };
        var hasLobby = options is { ServerAddress: null, IsRehearsal: false };
        var updaters = new BattleUpdatersFactory
        {
            Physics = _physics, Camera = _camera, TharnDb = game.TharnDb, MapDb = game.MapDb, Resources = resources, Time = time,
            Catalog = game.Catalog, Keyboard = keyboard, FxEngine = _fxEngine, Connection = connection, Tutorial = tutorial,
            Filming = preferences.CommonData, Photos = new StagePhotos(stage, game.TharnDb),
            Team = hasLobby ? new OwnTeam(_session.Meta) : null,
            Experiments = () => _session.Meta.LatestPlayerSnapshot?.Experiments,
        };
        var server = options.ServerAddress is { } host ? new HostAndPort(host, options.ServerPort) : null;
        _road = new MatchRoad(server, () => _session.Meta.PlayerName ?? "", runtime.Quit);
        args.ViewStateFactory = new ViewStateFactory(
            args,
            (slot, movesCamera) =>
                options.HasLauncher ? new DebugLauncherViewState(args, launch.DebugRuntimeValues.DebugLobbyLocalGameAutoPress)
                : hasLobby ? new LobbyViewState(args, slot, movesCamera)
                : new NextMatchViewState(args, _road),
            () => new BattleViewState(
                args, updaters, _purchases is null ? null : windows => new PremiumUpdater(windows, _purchases, funnel),
                options.Films || launch.VideoProdMode));
        if (Device.IsDebugBuild)
        {
            args.ReportMissing();
            DeveloperTools.Open(
                resources, game.Catalog, _session, quality, launch, _purchases?.Debug,
                (_videoAds, device) is ({ } videos, { Mediation: var networks }) ? new VideoAdCheats(videos, networks) : null,
                device?.Startup,
                _screens.Root.UiRoot, _root);
        }

        _view = new ApplicationView(args.ViewStateFactory.CreateInitViewState, args);
        _runner = new ClientEngineRunner(_view, _session.Model, time, analytics, new PhysicalBackButtonHandler(), quality);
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

    private GameplayModel CreateGameplay(
        ClientSession session, ITime time, ITutorialFlags tutorial, ITechnicalStatistics statistics, IServerAnalytics analytics)
    {
        var localSettings = LocalMatches.ReadSettings(_content.Resources, _root, _options.Seconds);
        // The session itself reports how a match of this machine went.
        var hosting = new MatchHosting("", IsLocal: true, analytics, static (_, _, _) => { }) { Changes = localSettings };
        var services = new GameplayServices(_peers, time, _replicators, session.DeviceId)
        {
            PhysicsStateSetter = new PhysicsStateSetter(_physics), Tutorial = tutorial, Statistics = statistics,
            DebugWrapper = new DebugWrapper(new EnvironmentTypeProvider()),
            GameInstanceFactory = new LocalMatches(
                new BackendMatchFactory(_content.Game, _content.Physics, time, _options.Mode, hosting),
                new DebugMatchFactory(_content.Game, _content.Physics, time), _content.Game.ShownMaps, _options, localSettings),
        };
        return new GameplayModel(new GameplayModelStateFactory(_options.SimulateNetwork?.Invoke(services) ?? services));
    }
}
