using Client.Content;
using Client.Screens;
using Client.Testing;
using Client.Tutorials;
using Client.VideoAds;
using Client.View;
using Engine;
using Session.Analytics;
using Session.Models;
using Session.Preferences;
using Tharn.Content;
using Tharn.Meta.Tests;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Client.Lobby.Tests;

/// <summary>A place of the lobby without anything to see, in which tests press what a player would. Each frame is one call.</summary>
internal class PlaceFixture<TState> : IDisposable where TState : BaseMetaViewState
{
    private readonly Runtime _runtime = new();
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly Screens _screens = new();
    private readonly SignedInModel _model;
    private readonly BaseViewStateArgs _args;
    private readonly IModelOperations _operations = ScreenStandIn.Create<IModelOperations>();

    /// <param name="prepare">What the player has done before he comes here.</param>
    /// <param name="hasShop">The device's store sells for money.</param>
    public PlaceFixture(
        TestCatalog catalog, Func<BaseViewStateArgs, TState> open, Action<PlayedMetaData>? prepare = null, IVideoAdsProvider? videos = null,
        bool hasShop = true, IProfile3DView? stage = null)
    {
        WindowActionsStack.ClearAll();
        Meta = new PlayedMetaData(catalog);
        prepare?.Invoke(Meta);
        _model = new SignedInModel(Meta);
        var prefs = PrefsDataProvider.InMemory();
        Shop = new TestPurchase(Meta);
        object[] shop = hasShop ? [Shop] : [], stages = stage is null ? [] : [stage];
        var cards = new StoreDb
        {
            Offers = [.. Meta.LatestPlayerSnapshot!.Shop.Offers.Select(static offer => new OfferSettings { OfferDbId = offer.OfferDbId })],
        };
        _args = new BaseViewStateArgs
        {
            WindowsStack = _screens.Stack, Time = new FrameTime(_runtime), PrefsDataProvider = prefs,
            TutorialModel = new FakeTutorialModel(), AnalyticsService = new AnalyticsService(),
            FurtherServices = [Meta, .. shop, .. stages, new NotifyHelper(prefs), cards, new BattlePassDb(), new GachaDb(),
                new LeftRewards()],
            TharnDb = new ScriptableTharnDb(new GameDb
            {
                Tharn_Db = { Tharns = [new TharnSettings { Id = 1 },
                new TharnSettings { Id = 2 }] }
            }, new GemsDb()),
            VideoAdsProvider = videos ?? new FakeVideoAdsProvider(), HeatmapHelper = WatchedScreen.Create<IHeatmapHelper>(),
        };
        State = open(_args);
        State.OnEnter();
        Frame();
    }

    public PlayedMetaData Meta { get; }

    public TestPurchase Shop { get; }

    public TState State { get; private set; }

    /// <summary>The backend can be reached.</summary>
    public bool IsLinked { set => _model.State = value ? ApplicationState.Idle : ApplicationState.ConnectingToMeta; }

    public bool IsWaiting => Get<ITharnSpinnerPopup>().IsShown;

    public IEnumerable<string> Errors => _log.Errors;

    /// <summary>What analytics were told.</summary>
    public IEnumerable<string> Reports => _log.After("[Analytics] ");

    public T Get<T>() where T : class, IExtendedWindow => _screens.Get<T>();

    /// <summary>What a screen was told last under this name; null for never.</summary>
    public object?[]? Told<T>(string operation) where T : class, IExtendedWindow =>
        ((WatchedScreen)(object)Get<T>()).Told.GetValueOrDefault(operation);

    /// <summary>What a screen says of itself from now on.</summary>
    public void Answer<T>(string property, object value) where T : class, IExtendedWindow =>
        ((WatchedScreen)(object)Get<T>()).Answers["get_" + property] = value;

    /// <summary>What a screen finds out whenever it is told something.</summary>
    public void When<T>(string operation, Action react) where T : class, IExtendedWindow =>
        ((WatchedScreen)(object)Get<T>()).Reactions[operation] = react;

    /// <summary>Something is pressed in this frame.</summary>
    public void Frame(Action? press = null, double seconds = 0.02)
    {
        _runtime.Step(seconds);
        press?.Invoke();
        State.OnPreModelUpdate(_operations, _model);
        State.OnPostModelUpdate(_model);
    }

    /// <summary>The player was somewhere else and is here again.</summary>
    public void Return(Func<BaseViewStateArgs, TState> open)
    {
        State.OnExit();
        State = open(_args);
        State.OnEnter();
        Frame();
    }

    public void Dispose()
    {
        WindowActionsStack.ClearAll();
        Meta.Dispose();
        _log.Dispose();
        _runtime.Dispose();
    }

    /// <param name="runtime">Its frames count.</param>
    /// <param name="speed">So many seconds go by in each.</param>
    internal sealed class FrameTime(Runtime runtime, double speed = 1) : ITime
    {
        public double TimeScale { get; set; } = 1;

        public double UnscaledDeltaTime => runtime.Clock.UnscaledDeltaTime * speed;

        public double ScaledTime => runtime.Clock.Time * speed;

        public double UnscaledTime => runtime.Clock.UnscaledTime * speed;

        public long ElapsedMilliseconds => (long)(UnscaledTime * 1000);

        public void ResetScaledTime()
        {
        }
    }

    internal sealed class SignedInModel(IMetaData metaData) : IApplicationModel
    {
        public string ServerAddress => "arena";

        public string GameId => "";

        public uint ClientId => 0;

        public string UpdateURL => "";

        public GameState? InterpolatedState => null;

        public GameStateModel? GameStateModel => null;

        public float NormalizedInterpolationTime => 0;

        public ApplicationState State { get; set; } = ApplicationState.Idle;

        public IMetaData? MetaData => metaData;

        public bool GameNotFound => false;

        public bool GamePlayConnectionLost { get; set; }

        public ILocalGameplay? LocalGameplay => null;
    }

    /// <summary>Makes what a place asks its stack for. Tests press and read the first one of each kind.</summary>
    internal sealed class Screens : IWindowFactory
    {
        private readonly Dictionary<Type, WatchedScreen> _screens = [];
        private readonly HashSet<WatchedScreen> _given = [];

        public Screens() => Stack = new WindowsStack(this);

        public IWindowsStack Stack { get; }

        public TScreen Get<TScreen>() where TScreen : class, IExtendedWindow
        {
            if (!_screens.TryGetValue(typeof(TScreen), out var screen))
                _screens[typeof(TScreen)] = screen = (WatchedScreen)(object)WatchedScreen.Create<TScreen>();
            return (TScreen)(object)screen;
        }

        public IExtendedWindow CreateWindow<TScreen>() where TScreen : class, IExtendedWindow
        {
            var first = Get<TScreen>();
            var screen = (WatchedScreen)(object)first;
            return _given.Add(screen) || screen.HasLeft ? first : WatchedScreen.Create<TScreen>();
        }

        public IWindowView CreateWindowView(string screenName, bool blockRaycast) => throw new NotSupportedException();
    }
}
