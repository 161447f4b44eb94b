/*
 * Drives view states, the window stack and the engine runner with fake windows whose loading the
 * test controls. States and model write their calls into one shared list, which Take empties, so
 * each assertion covers only the frames since the last. A state registers its windows on the
 * stack, FakeFactory makes them and notes them in _made, and LoadAll marks them ready, which lets
 * a change of state go through.
 */
using Client.Testing;
using Client.View;
using Engine;
using Session.Analytics;
using Session.Models;
using Tharn.Net.Gameplay;

namespace Client.Tests.View;

/// <summary>Two view states with screens that load when the test says so.</summary>
public sealed class ViewStateTests : IDisposable
{
    private readonly ScreenFixture _fixture = new();
    /// <summary>
    /// Shared by State and Model, so the order of entries shows the order of calls across both.
    /// </summary>
    private readonly List<string> _calls = [];
    /// <summary>
    /// In order of creation, which is why a test can pick its windows by index.
    /// </summary>
    private readonly List<FakeWindow> _made = [];
    private readonly WindowsStack _stack;
    private readonly BaseViewStateArgs _args;
    private readonly AnalyticsService _analytics = new();
    private readonly Model _model = new();

    public ViewStateTests()
    {
        // The model must be started before the first frame, as the state made here is the one that
        // holds the call list.
        _model.Start(_calls);
        // The factory keeps the test itself, not its lists; the field initializers have already
        // run by now, so _made exists when the first window is created.
        _stack = new WindowsStack(new FakeFactory(this));
        _args = new BaseViewStateArgs { WindowsStack = _stack, AnalyticsService = _analytics };
    }

    private interface IBar : IExtendedWindow;

    private interface IMap : IExtendedWindow;

    private interface ITable : IExtendedWindow;

    private interface IHint : IExtendedWindow;

    public void Dispose() => _fixture.Dispose();

    [Fact]
    public void ScreensStayUntilTheNextStatesAreReadyAndSharedOnesLiveOn()
    {
        using var log = EngineLog.Record();
        var lobby = new State(this, "lobby", stack => (stack.RegisterWindowForUsage<IBar>(), stack.RegisterWindowForUsage<IMap>()));
        var view = new ApplicationView(() => lobby, _args);
        var runner = new ClientEngineRunner(view, _model, new EngineTimeService(), _analytics, new PhysicalBackButtonHandler(), null);
        // Touches only windows made so far, so the lobby has to have registered its own by this
        // point.
        LoadAll();
        _fixture.Runtime.Step(0.02);
        _fixture.Runtime.Step(0.02);
        var (bar, map) = (_made[0], _made[1]);
        // Two steps give two "model" entries. The lobby gets its "before" and "after" around the
        // model only once it has entered.
        Assert.Equal(["model", "lobby enters", "lobby before", "model", "lobby after"], Take());
        Assert.True(bar.IsShown && map.IsShown);

        var battle = new State(this, "battle", stack => (stack.RegisterWindowForUsage<ITable>(), stack.RegisterWindowForUsage<IBar>()));
        lobby.Next = battle;
        _fixture.Runtime.Step(0.02);
        _fixture.Runtime.Step(0.02);
        // The lobby asks for the battle in its "before" and from then on gets neither "before" nor
        // "after", while the model still runs in both frames. The table is not ready yet, so the
        // old screens stay up.
        Assert.Equal(["lobby before", "model", "model"], Take());
        Assert.True(bar.IsShown && map.IsShown && !map.IsDisposed);

        LoadAll();
        _fixture.Runtime.Step(0.02);
        Assert.Equal(["model", "lobby leaves", "battle enters"], Take());
        // Bar, map and table: the battle's request for a bar was met with the lobby's, not with a
        // fourth window.
        Assert.Equal(3, _made.Count);
        // The shared bar is cleared once on the way over and moves from layer 0 to layer 1,
        // because the battle registers it after the table. The map, which the battle did not ask
        // for, is disposed.
        Assert.True(bar is { IsShown: true, IsDisposed: false, Clears: 1, Layer: 1 } && map.IsDisposed);

        runner.OnPause(true);
        runner.OnQuit();
        // Both states are of the class State, so the second change reads "from=State to=State":
        // the event carries the type's name, not the StateId. Events starting with anr_ are left
        // out, since they depend on how fast the machine runs.
        Assert.Equal(
            [
                "base_view_state_change from=ApplicationView to=State", "base_view_state_change from=State to=State",
                "application_on_pause_state current_state=Idle", "application_on_close_state current_state=Idle",
            ],
            log.After("[Analytics] ").Where(line => !line.StartsWith("anr_")));
    }

    [Fact]
    public void AClientThatIsOverTakesNoStepsAndIsNotTakenForFrozen()
    {
        using var log = EngineLog.Record();
        var view = new ApplicationView(() => new State(this, "lobby", stack => stack.RegisterWindowForUsage<IBar>()), _args);
        var runner = new ClientEngineRunner(view, _model, new EngineTimeService(), _analytics, new PhysicalBackButtonHandler(), null);
        LoadAll();
        _fixture.Runtime.Step(0.02);
        Assert.NotEmpty(Take());
        runner.Dispose();
        _fixture.Runtime.Step(0.02);
        Assert.Empty(Take());
        // A busy machine can have frozen before.
        var freezes = CountFreezes();
        // Real time passes here without a single step, so a freeze watcher that outlived the
        // runner would get its chance to report.
        Thread.Sleep(1500);
        Assert.Equal(freezes, CountFreezes());
        // A second Dispose has to pass without an exception.
        runner.Dispose();

        int CountFreezes() => log.Lines.Count(line => line.Text.Contains("ANR"));
    }

    [Fact]
    public void PopupsLieByPriorityAndAShownOneComesToTheTop()
    {
        // Registered first and yet expected on top: the priority counts before the order of
        // registration.
        var spinner = (FakeWindow)_stack.RegisterPopupForUsage<IHint>(PopupPriority.Spinner);
        var table = (FakeWindow)_stack.RegisterPopupForUsage<ITable>();
        var map = (FakeWindow)_stack.RegisterPopupForUsage<IMap>();
        var bar = (FakeWindow)_stack.RegisterWindowForUsage<IBar>();
        // Nothing is loaded yet, so this call is expected to log an error; the same call after
        // LoadAll does the work.
        _stack.ApplyStackWhenWindowsAreReady();
        Assert.Contains("calling ApplyStackWhenWindowsAreReady before resources loaded", _fixture.Errors);
        LoadAll();
        _stack.ApplyStackWhenWindowsAreReady();
        // The window lies below the popups although it was registered last. Table and map share
        // the default priority and keep their order, and the spinner lies above them.
        Assert.Equal((0, 1, 2, 3), (bar.Layer, table.Layer, map.Layer, spinner.Layer));
        Assert.False(table.IsShown);

        _stack.ShowPopup(table);
        _stack.ShowPopup(map);
        // Each shown popup goes to the top, even past the spinner. Showing the table gives bar,
        // map, spinner, table; showing the map then gives bar, spinner, table, map.
        Assert.Equal((0, 2, 3, 1), (bar.Layer, table.Layer, map.Layer, spinner.Layer));

        _stack.HideAll();
        _stack.HidePopup(map);
        _stack.ShowAllActive();
        // ShowAllActive brings back what was up before HideAll, except the map, which was hidden
        // by name in between. The spinner was never shown, so it stays hidden.
        Assert.Equal((true, true, false, false), (bar.IsShown, table.IsShown, map.IsShown, spinner.IsShown));

        // The next state wants both again; one may stay to be seen all the time.
        Assert.Same(table, _stack.RegisterPopupForUsage<ITable>(hideIfShown: false));
        // Only the table has been registered since the last apply, so bar and map are disposed
        // while the table stays visible throughout.
        _stack.ApplyStackWhenWindowsAreReady();
        Assert.True(table is { IsShown: true, IsDisposed: false } && bar.IsDisposed && map.IsDisposed);
    }

    /// <summary>
    /// Windows created after this call stay unready until the next one, which is how a test holds a
    /// change of state open.
    /// </summary>
    private void LoadAll() => _made.ForEach(window => window.IsReady = true);

    private string[] Take()
    {
        // Copied before clearing, because the states and the model go on writing to the same list.
        var calls = _calls.ToArray();
        _calls.Clear();
        return calls;
    }

    /// <summary>
    /// A state that logs its calls under the given name. The register function returns an object
    /// that nobody reads; this lets a lambda list several registrations as one tuple.
    /// </summary>
    private sealed class State(ViewStateTests test, string name, Func<IWindowsStack, object> register) : BaseViewState(test._args)
    {
        public BaseViewState? Next { get; set; }

        public override string StateId => name;

        protected override void RegisterWindows() => register(ViewArgs.WindowsStack);

        protected override void OnEnterDerived(IApplicationModel applicationModel) => test._calls.Add($"{name} enters");

        protected override void OnExitDerived() => test._calls.Add($"{name} leaves");

        protected override void OnPreModelUpdateDerived(IModelOperations modelOperations, IApplicationModel applicationModel)
        {
            test._calls.Add($"{name} before");
            // As long as Next is null the state stays. Once it is set, the change is requested
            // before the model's update of that frame.
            if (Next is not null) SetNewState(Next);
        }

        protected override void OnPostModelUpdateDerived(IApplicationModel applicationModel) => test._calls.Add($"{name} after");
    }

    /// <summary>
    /// Plays two parts: the instance from the public constructor is the context and has no call
    /// list, while the one that Start puts into it has the list and logs the updates.
    /// </summary>
    private sealed class Model : ApplicationModelState
    {
        private readonly List<string>? _calls;

        public Model()
        {
            BecomeContext();
        }

        private Model(List<string> calls) => _calls = calls;

        public override ApplicationState State => ApplicationState.Idle;

        public void Start(List<string> calls) => SetNewState(new Model(calls));

        /// <summary>
        /// The list is null in the context itself, so an update that landed there instead of on the
        /// started state would throw.
        /// </summary>
        public override void Update(TimeData timeData) => _calls!.Add("model");
    }

    private sealed class FakeFactory(ViewStateTests test) : IWindowFactory
    {
        public IExtendedWindow? CreateWindow<T>() where T : class, IExtendedWindow
        {
            // Whatever is not a bar, a map or a table becomes a Hint, so a new window interface
            // needs its own branch here.
            FakeWindow window = typeof(T) == typeof(IBar)
                ? new Bar()
                : typeof(T) == typeof(IMap) ? new Map() : typeof(T) == typeof(ITable) ? new Table() : new Hint();
            test._made.Add(window);
            return window;
        }

        public IWindowView CreateWindowView(string screenName, bool blockRaycast) => throw new NotSupportedException();
    }

    /// <summary>
    /// Records what the stack does to it and decides nothing itself. Only the test sets IsReady,
    /// and Show or Hide work even after Dispose, so a test has to check IsDisposed separately.
    /// </summary>
    private class FakeWindow : IWindow, ILayerSettableWindow, IExtendedWindow, IDisposable
    {
        public bool IsReady { get; set; }

        public bool IsShown { get; private set; }

        public bool IsDisposed { get; private set; }

        public int Clears { get; private set; }

        public int Layer { get; set; }

        public void Show() => IsShown = true;

        public void Hide() => IsShown = false;

        public void Clear() => Clears++;

        public void TrackHeatmap(IHeatmapHelper heatmapHelper, string stateId)
        {
        }

        public void Dispose() => IsDisposed = true;
    }

    private sealed class Bar : FakeWindow, IBar;

    private sealed class Map : FakeWindow, IMap;

    private sealed class Table : FakeWindow, ITable;

    private sealed class Hint : FakeWindow, IHint;
}
