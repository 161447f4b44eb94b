using System.Numerics;
using System.Reflection;
using Client.Screens;
using Client.Texts;
using Client.Tutorials;
using Client.View;
using Engine;
using Session.Models;
using Session.Preferences;
using Tharn.Content;
using Tharn.Net.Gameplay;

namespace Client.Battle.Tests;

/// <summary>The result state with the game's own screens and texts, between a rehearsed match and a made-up backend.</summary>
public sealed class ResultFixture : IDisposable, IUiRootProvider, IWindowFactory, IBattleStateSetter, ITime
{
    private const double Frame = 0.05;

    private static readonly Type[] RealScreens =
    [
        typeof(IMatchResultWindow), typeof(IPostCombatStatisticWindow), typeof(IPostCombatVideoAdPopup), typeof(ICommonDialog),
        typeof(ITharnSpinnerPopup),
    ];

    private readonly LogRecorder _log = EngineLog.Record();
    private readonly WindowFactory _factory;
    private readonly WindowsStack _stack;
    private ResultState? _state;
    private InGameState _model = null!;

    public ResultFixture()
    {
        Runtime.Screen.Resize(1280, 720);
        WindowActionsStack.ClearAll();
        Runtime.InputPhase += new PhysicalBackButtonHandler().Update;
        var library = Runtime.Content = new ContentLibrary(
            new TypeCatalog(typeof(HudWindow).Assembly, typeof(WindowFactory).Assembly, typeof(GameDb).Assembly),
            FolderSource.FindAbove("content"));
        Preferences = new PrefsDataProvider(Storage, "1");
        Preferences.LoadPlayer(RehearsedResult.PlayerId);
        LocalizationWrapper.Localization = new Localization(
            library.Load<LocalizationSettings>("localizationsettings.asset"), new TextTable(library.Load<TextAsset>("texts.csv").Text),
            Preferences.CommonData, Localization.DefaultLanguage);
        UiRoot = library.Load<SceneObject>("uiroot.prefab").Instantiate();
        Result = new RehearsedResult(library);
        Backend = new MadeUpBackend(Result);
        Gameplay = new MadeUpGameplay(Result.Fight.State) { State = GameplayModelState.Game, GameId = "g1" };
        var db = new GameDb { League_Db = library.Load<LeagueDb>("leaguedb.asset") };
        for (var id = 1; id <= 10; id++)
            db.Tharn_Db.Tharns.Add(new TharnSettings { Id = id, UiSettings = new() { TharnIcon = new Sprite() } });
        _factory = new WindowFactory(
            library.Types.Assemblies, true, new PrefabsProvider(new DirectResourceProvider(library, Runtime)), this,
            new ScriptableTharnDb(db, new GemsDb()));
        _stack = new WindowsStack(this);
        Windows = new BattleWindows(_stack, videoProdMode: false);
        Waiting.Until(() => _stack.IsReady, () => Runtime.Step(Frame));
        _stack.ApplyStackWhenWindowsAreReady();
        _stack.HideAll();
    }

    public Runtime Runtime { get; } = new();

    public PrefsStorage Storage { get; } = new(new StoredPreferences());

    public PrefsDataProvider Preferences { get; }

    public RehearsedResult Result { get; }

    public MadeUpBackend Backend { get; }

    public MadeUpGameplay Gameplay { get; }

    public MadeUpVideos Videos { get; } = new();

    public IPremiumUpdater? Premium { get; set; }

    public BattleWindows Windows { get; }

    public bool HasLeft { get; private set; }

    public bool ShowsResults => Windows.Overlays.PostCombatStatistic.IsShown;

    public PostCombatStatisticWidget Screen => Find<PostCombatStatisticWidget>();

    public IEnumerable<string> Errors => _log.Errors;

    public SceneObject UiRoot { get; }

    Camera? IUiRootProvider.UiCamera => null;

    ITouchIndication? IUiRootProvider.TouchIndicationWidget => null;

    float IUiRootProvider.ScaleFactor => 1;

    public double TimeScale { get; set; } = 1;

    double ITime.UnscaledDeltaTime => Runtime.Clock.UnscaledDeltaTime;

    double ITime.ScaledTime => Runtime.Clock.Time;

    double ITime.UnscaledTime => Runtime.Clock.UnscaledTime;

    long ITime.ElapsedMilliseconds => (long)(Runtime.Clock.UnscaledTime * 1000);

    /// <summary>What a player can read on a part, from back to front.</summary>
    public static string Words(Component part) => string.Join(
        " | ", part.SceneObject.GetComponentsInChildren<Text>().Where(text => text.IsActiveAndEnabled).Select(text => text.Value));

    public T Find<T>() where T : class => UiRoot.GetComponentInChildren<T>(true)!;

    /// <summary>The match ends.</summary>
    public void Enter(IMetaModel? meta = null)
    {
        _model = new InGameState(new ApplicationModelStateFactory(
            new(Gameplay, new GameServerRequestModel(0), meta ?? Backend, this, new RandomPlayerIdProvider(),
                0))
        { FoundGameId = Gameplay.GameId });
        var updaters = DispatchProxy.Create<IBattleUpdaters, ResultUpdaters>();
        ((ResultUpdaters)updaters).Updater = new PostCombatStatisticUpdater(
            Windows.Overlays.PostCombatStatistic, new FakeTutorialModel(), Result.Fight.State, RehearsedFight.ClientId);
        _state = new ResultState(new BattleStateArgs(this, Windows, updaters, new BaseViewStateArgs
        {
            WindowsStack = _stack, Time = this, PrefsDataProvider = Preferences, VideoAdsProvider = Videos,
        })
        { CreatePremium = Premium is null ? null : _ => Premium });
        _state.OnEnter();
        Wait(Frame);
    }

    /// <summary>The match ends, and the player waits for the results.</summary>
    public void Open()
    {
        Enter();
        Wait(8);
        Assert.True(ShowsResults);
    }

    /// <param name="seconds">At least a frame.</param>
    /// <param name="press">Happens on a screen in each of them.</param>
    public void Wait(double seconds, Action? press = null)
    {
        for (; seconds > Frame / 2; seconds -= Frame) Show(Frame, press);
    }

    /// <summary>One frame.</summary>
    public void Show(double seconds, Action? press = null)
    {
        Runtime.Step(seconds);
        press?.Invoke();
        _state?.OnPreModelUpdate(_model, _model);
        _state?.OnPostModelUpdate(_model);
    }

    public void Press(Key key)
    {
        Runtime.Input.SetKey(key, true);
        Wait(Frame);
        Runtime.Input.SetKey(key, false);
        Wait(0.5);
    }

    /// <summary>With the mouse, so that whatever lies over it gets the click.</summary>
    public void Click(Component part)
    {
        var bounds = part.Rect!.ScreenBounds;
        Runtime.Input.MoveMouse(new Vector2(bounds.X + bounds.Z, bounds.Y + bounds.W) / 2, default);
        Press(Key.MouseLeft);
    }

    public void Dispose()
    {
        LocalizationWrapper.Localization = null;
        WindowActionsStack.ClearAll();
        Runtime.Dispose();
        _log.Dispose();
    }

    void ITime.ResetScaledTime()
    {
    }

    IExtendedWindow? IWindowFactory.CreateWindow<T>() => RealScreens.Contains(typeof(T)) ? _factory.CreateWindow<T>()
        : typeof(T) == typeof(ISingleOfferPopup) ? DispatchProxy.Create<ISingleOfferPopup, OpenScreen>()
        : null;

    IWindowView IWindowFactory.CreateWindowView(string screenName, bool blockRaycast) => throw new NotSupportedException();

    void IBattleStateSetter.SetNewState(IBattleState state)
    {
        Assert.Equal(BattleState.Disposing, state.State);
        _state!.OnExit();
        _stack.HideAll();
        (_state, HasLeft) = (null, true);
    }
}

/// <summary>Stays until the game closes it.</summary>
public class OpenScreen : ScreenStandIn
{
    protected override object? Invoke(MethodInfo? targetMethod, object?[]? args) =>
        targetMethod!.Name == "get_Close" ? new UIMessage() : base.Invoke(targetMethod, args);
}

/// <summary>Of all that shows a match, only the results.</summary>
public class ResultUpdaters : DispatchProxy
{
    public PostCombatStatisticUpdater Updater { get; set; } = null!;

    protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
    {
        if (targetMethod!.Name == nameof(IBattleUpdaters.FillResults)) Updater.Update(((GameStateModel)args![0]!).GameState);
        if (targetMethod.Name == nameof(IBattleUpdaters.UpdateResults)) Updater.Update((IMetaData?)args![0]);
        return null;
    }
}
