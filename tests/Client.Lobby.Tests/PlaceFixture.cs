using Client.Screens;
using Client.VideoAds;
using Client.View;
using Engine;
using Session.Models;
using Session.Preferences;
using Tharn.Content;
using Tharn.Meta.Tests;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Client.Lobby.Tests;

/// <summary>A place of the lobby with screens that nobody has built, in which tests press what a player would. Each frame is one call.</summary>
internal abstract class PlaceFixture<TPlace> : IDisposable where TPlace : BaseMetaViewState
{
    private readonly Runtime _runtime = new();
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly Screens _screens = new();
    private readonly SignedInModel _model;
    private readonly IModelOperations _operations = ScreenStandIn.Create<IModelOperations>();

    protected PlaceFixture(TestCatalog catalog, Func<BaseViewStateArgs, TPlace> open, IVideoAdsProvider? videos = null)
    {
        WindowActionsStack.ClearAll();
        Meta = new PlayedMetaData(catalog);
        _model = new SignedInModel(Meta);
        var prefs = PrefsDataProvider.InMemory();
        State = open(new BaseViewStateArgs
        {
            WindowsStack = _screens, Time = new EngineTimeService(), PrefsDataProvider = prefs, FurtherServices = [new NotifyHelper(prefs), Meta, new TestPurchase(Meta)],
            TharnDb = new ScriptableTharnDb(new GameDb { Tharn_Db = { Tharns = [new TharnSettings { Id = 1 }, new TharnSettings { Id = 2 }] } }, new GemsDb()),
            VideoAdsProvider = videos ?? new FakeVideoAdsProvider(),
        });
        State.OnEnter();
        Frame();
    }

    public PlayedMetaData Meta { get; }

    public TPlace State { get; }

    public bool IsWaiting => Get<ITharnSpinnerPopup>().IsShown;

    public IEnumerable<string> Errors => _log.Errors;

    public TScreen Get<TScreen>() where TScreen : class, IExtendedWindow => _screens.Get<TScreen>();

    /// <summary>Something is pressed in this frame.</summary>
    public void Frame(Action? press = null)
    {
        _runtime.Step(0.02);
        press?.Invoke();
        State.OnPreModelUpdate(_operations, _model);
        State.OnPostModelUpdate(_model);
    }

    public void Dispose()
    {
        WindowActionsStack.ClearAll();
        Meta.Dispose();
        _log.Dispose();
        _runtime.Dispose();
    }

    internal sealed class SignedInModel(IMetaData metaData) : IApplicationModel
    {
        public string ServerAddress => "";

        public string GameId => "";

        public uint ClientId => 0;

        public string UpdateURL => "";

        public GameState? InterpolatedState => null;

        public GameStateModel? GameStateModel => null;

        public float NormalizedInterpolationTime => 0;

        public ApplicationState State => ApplicationState.Idle;

        public IMetaData? MetaData => metaData;

        public bool GameNotFound => false;

        public bool GamePlayConnectionLost => false;

        public ILocalGameplay? LocalGameplay => null;
    }

    private sealed class Screens : IWindowsStack
    {
        private readonly Dictionary<Type, object> _screens = [];

        public bool IsReady => true;

        public T Get<T>() where T : class, IExtendedWindow
        {
            if (!_screens.TryGetValue(typeof(T), out var screen)) _screens[typeof(T)] = screen = ScreenStandIn.Create<T>();
            return (T)screen;
        }

        public T RegisterWindowForUsage<T>() where T : class, IExtendedWindow => Get<T>();

        public T RegisterPopupForUsage<T>(PopupPriority priority, bool hideIfShown) where T : class, IExtendedWindow => Get<T>();

        public IWindowView RegisterWindowViewForUsage(string windowName, bool blockRaycast) => throw new NotSupportedException();

        public IWindowView RegisterPopupViewForUsage(string windowName, bool blockRaycast) => throw new NotSupportedException();

        public void ApplyStackWhenWindowsAreReady()
        {
        }

        public void ShowPopup(IExtendedWindow popup) => popup.Show();

        public void HidePopup(IExtendedWindow popup) => popup.Hide();

        public void ShowAllActive()
        {
        }

        public void HideAll()
        {
        }
    }
}
