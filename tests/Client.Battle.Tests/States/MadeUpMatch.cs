using System.Reflection;
using Client.Screens;
using Client.Sound;
using Client.Startup;
using Client.Testing;
using Client.View;
using Engine;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateways;
using Session.Analytics;
using Session.Models;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Systems;
using Map = Tharn.Sim.Physics.Objects.Map;

namespace Client.Battle.Tests;

/// <summary>The whole client around a match that does what the test says, with screens that only a test presses.</summary>
public sealed class MadeUpMatch : IDisposable, IWindowFactory
{
    public const uint Me = RehearsedFight.ClientId;
    public const int FramesInAStep = 16;

    /// <summary>Reading the whole catalog takes a moment, and nobody changes it.</summary>
    private static RehearsedResult? _player;

    private readonly ScreenFixture _fixture = new();
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly Dictionary<Type, object> _screens = [];
    private readonly ApplicationModel _model;
    private readonly MatchRoad _road;

    /// <param name="filming">Makes it a client for filming, with this sound.</param>
    /// <param name="maps">The maps that the client has; null for all.</param>
    public MadeUpMatch(IAudioManager? filming = null, IMapDb? maps = null)
    {
        Fight.State.RuleBook[SingletonUtils.EntityId]!.AddMap().PrefabId = 7;
        Fight.State.RuleBook.GamePlay[SingletonUtils.EntityId]!.TicksMaxKillCam = 100;
        Gameplay = new MadeUpGameplay(Fight.State);
        var time = new FrameTime(_fixture.Runtime.Clock);
        _player ??= new RehearsedResult(BattleStage.OpenContent());
        var meta = new NextMatch(_player);
        _model = new ApplicationModel(new ApplicationModelStateFactory(
            new ApplicationModelServices(Gameplay, new GameServerRequestModel(0), meta, time, new RandomPlayerIdProvider(), 2345)));
        _road = new MatchRoad(new HostAndPort("host", 2345), () => "Runa", () => HasQuit = true);
        var analytics = new AnalyticsService();
        var args = new BaseViewStateArgs
        {
            WindowsStack = new WindowsStack(this), Time = time, World3DView = new OneMap(),
            AnalyticsService = analytics, TechnicalStatisticCollector = PromptStatistics.Create(analytics),
            AudioManager = filming, MapDb = maps,
        };
        args.ViewStateFactory = new ViewStateFactory(
            args, (_, _) => new NextMatchViewState(args, _road), () => new BattleViewState(args, Updaters, isFilmed: filming is not null));
        var view = new ApplicationView(args.ViewStateFactory.CreateInitViewState, args);
        _ = new ClientEngineRunner(view, _model, time, null, new PhysicalBackButtonHandler(), null);
        PrepareMatch();
        _fixture.Runtime.DrawPhase += SeeAScreen;
    }

    public RehearsedFight Fight { get; } = new(
        new RehearsedFight.Fighter("Runa", true, 0, 1, 1, 1, 1, 3), new RehearsedFight.Fighter("Nadir", false, 0, 1, 1, 1, 1, 3));

    public MadeUpGameplay Gameplay { get; }

    public MadeUpUpdaters Updaters { get; } = new();

    /// <summary>What the analytics were told so far: each event's name, then its parameters.</summary>
    public IEnumerable<string> Events => _log.After("[Analytics] ");

    public bool HasQuit { get; private set; }

    /// <summary>The player is out of the match, and chooses whether to play another.</summary>
    public bool HasLeft => _screens.ContainsKey(typeof(INextMatchWindow)) && IsShown<INextMatchWindow>();

    public Avatar Avatar => Fight.State.WorldState.Avatar[Me]!;

    /// <summary>The battle's changes of state so far, such as "Null to TharnSelect".</summary>
    public IEnumerable<string> Switches => _log.After("[BattleViewState]: ");

    public T Screen<T>() where T : class => (T)_screens[typeof(T)];

    /// <summary>What the screen is told, and says.</summary>
    public WatchedScreen Watch<T>() where T : class => (WatchedScreen)_screens[typeof(T)];

    public bool IsShown<T>() where T : class, IExtendedWindow => Screen<T>().IsShown;

    /// <summary>Presses a button that the screen reports by a flag, for one frame.</summary>
    public void Press<T>(string button) where T : class
    {
        Watch<T>().Answers["get_" + button] = true;
        Step();
        Watch<T>().Answers.Remove("get_" + button);
        Step();
    }

    public void PrepareMatch()
    {
        Fight.State.WorldState.Match[SingletonUtils.EntityId]!.StateId = MatchState.Combat;
        Avatar.TharnInited = false;
    }

    /// <summary>Some frames; whatever the player does happens in the first.</summary>
    public void Step(Action? action = null)
    {
        for (var frame = 0; frame < FramesInAStep; frame++)
        {
            if (frame == 0 && action is not null) _fixture.Runtime.InputPhase += action;
            _road.Watch(_model.Execute);
            _fixture.Runtime.Step(0.05);
            if (frame == 0 && action is not null) _fixture.Runtime.InputPhase -= action;
        }
    }

    public void PressKey(Key key)
    {
        Step(() => _fixture.Runtime.Input.SetKey(key, true));
        Step(() => _fixture.Runtime.Input.SetKey(key, false));
    }

    public IExtendedWindow? CreateWindow<T>() where T : class, IExtendedWindow
    {
        var screen = WatchedScreen.Create<T>();
        _screens[typeof(T)] = screen;
        // Nothing is pressed on it until a test does it.
        Watch<T>().Answers["get_Close"] = new UIMessage();
        return screen;
    }

    public IWindowView CreateWindowView(string screenName, bool blockRaycast) => throw new NotSupportedException();

    public void Dispose()
    {
        Assert.Empty(_log.Errors);
        AnrProfiler.Watcher = null;
        _log.Dispose();
        _fixture.Dispose();
    }

    /// <summary>Else the bright fight would flash up between two screens.</summary>
    private void SeeAScreen()
    {
        if (Switches.LastOrDefault() is { } change)
            Assert.True(_screens.Values.Any(static screen => ((IExtendedWindow)screen).IsShown), $"Nothing is shown after {change}");
    }

    private sealed class NextMatch(RehearsedResult player) : MadeUpMeta, IMetaModel
    {
        int IMetaModel.CatalogVersion => 0;

        public override TharnCatalog Catalog => player.Catalog;

        public override TharnPlayerSnapshot LatestPlayerSnapshot => player.After;

        public override Task<IFindGameResult> FindGameAsync(TimeSpan waitTime, string mapPreference) => Task.FromResult<IFindGameResult>(
            new LocalGameFoundResult(new GameId("next"), new CatalogVersion(0),
                new ReadonlyBundle(new Dictionary<BundlePath, BundleValue> { ["map"] = "Basin" }, true), []));
    }

    private sealed class FrameTime(FrameClock clock) : ITimeService
    {
        public double TimeScale { get; set; } = 1;

        public double UnscaledDeltaTime => clock.UnscaledDeltaTime;

        public double ScaledTime => clock.Time;

        public double UnscaledTime => clock.UnscaledTime;

        public long ElapsedMilliseconds => (long)(clock.UnscaledTime * 1000);

        public void ResetScaledTime()
        {
        }

        public void UpdateCurrentTime()
        {
        }
    }

    private sealed class OneMap : IWorld3DView
    {
        private Map? _map;

        public bool IsLoading => false;

        public string? SceneName => null;

        public void LoadWorldAsync(string sceneName) => throw new NotSupportedException();

        public void LoadWorldAsync(int mapId)
        {
            Assert.Equal(7, mapId);
            Assert.Null(_map);
            _map = new SceneObject("Map").AddComponent<Map>();
        }

        public void UnloadWorld() => _map = null;

        public Engine.IAsyncResult<LoadedScene> LoadWorldAdditiveAsync(string sceneName) => throw new NotSupportedException();

        public void UnloadAdditiveWorld(LoadedScene scene) => throw new NotSupportedException();

        public void ActivateAdditiveScene(LoadedScene scene) => throw new NotSupportedException();

        public void SetActiveMainScene() => throw new NotSupportedException();

        public T? GetComponentInMainScene<T>() where T : class => _map as T;

        public T? GetComponentInScene<T>(LoadedScene loadedScene) where T : class => throw new NotSupportedException();
    }
}

/// <summary>Makes each report at once, where a player's are made beside the frames.</summary>
public class PromptStatistics : DispatchProxy
{
    private ITechnicalStatisticCollector _inner = null!;

    public static ITechnicalStatisticCollector Create(IAnalyticsService analytics)
    {
        var prompt = Create<ITechnicalStatisticCollector, PromptStatistics>();
        ((PromptStatistics)prompt)._inner = new TechnicalStatisticCollector(analytics);
        return prompt;
    }

    protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
    {
        if (targetMethod!.Name != nameof(_inner.SendStatisticsAsync)) return targetMethod.Invoke(_inner, args);
        _inner.SendStatistics((string)args![0]!, (string)args[1]!);
        return null;
    }
}

public sealed class MadeUpGameplay(GameState state) : IGameplayModel
{
    private readonly GameStateModel _shown = new(state, null, MadeUpMatch.Me);
    private bool _isAsking;

    public GameplayModelState State { get; set; }

    public GameStateModel? GameStateModel => State == GameplayModelState.Game ? _shown : null;

    public GameState CurrentState => state;

    public float NormalizedInterpolationTime { get; set; }

    public string ServerAddress { get; init; } = "";

    public string GameId { get; set; } = "";

    public uint ClientEntityId => MadeUpMatch.Me;

    public bool GameWasNotFoundOnLastGameConnection { get; set; }

    public ILocalGameplay LocalGameplay { get; set; } = new NotLocalGameplay();

    public List<string> Calls { get; } = [];

    /// <summary>A connection attempt ends like this.</summary>
    public GameplayModelState Answer { get; set; } = GameplayModelState.Game;

    public void Connect(string serverAddress, int port, string gameId, string playerId, string playerName)
    {
        Calls.Add($"{serverAddress}:{port}/{gameId} as {playerName}");
        State = GameplayModelState.Connecting;
    }

    public void Reconnect()
    {
        Calls.Add("reconnect");
        State = GameplayModelState.Connecting;
    }

    public void CreateAndConnect(string serverAddress, int port, string playerId, string playerName) =>
        Connect(serverAddress, port, "", playerId, playerName);

    public void StartLocalGame(string playerName) => throw new NotSupportedException();

    public void CreateLocalGameInstance(LocalGame game)
    {
        Calls.Add(game.MapId);
        State = GameplayModelState.Connecting;
    }

    public void Disconnect() => State = GameplayModelState.Idle;

    /// <summary>Happens in the next step of the match.</summary>
    public Action? Next { get; set; }

    public void Update(TimeData time)
    {
        Next?.Invoke();
        Next = null;
        // No answer comes in the frame in which it is asked for.
        if (State == GameplayModelState.Connecting && _isAsking) State = Answer;
        _isAsking = State == GameplayModelState.Connecting;
        if (State == GameplayModelState.Game) _shown.Update(state);
    }

    public void SetInput(Sample sample)
    {
    }

    public void SelectTharn(SpawnRequest request) => Calls.Add($"{request.TharnItemId} at {request.SpawnPointId}");
}

public sealed class MadeUpUpdaters : IBattleUpdaters, IBattleUpdatersFactory
{
    public bool NoAliveAvatar => false;

    /// <summary>The creature that the player confirms next.</summary>
    public uint Chosen { get; set; }

    public int Battles { get; private set; }

    public int SelectionUpdates { get; set; }

    public int KillCamUpdates { get; private set; }

    public int EndUpdates { get; private set; }

    public IBattleUpdaters Create(BattleWindows windows, GameStateModel model, Map map)
    {
        Battles++;
        return this;
    }

    public bool TryGetConfirmedSelection(out uint dropTeamMemberId)
    {
        dropTeamMemberId = Chosen;
        Chosen = 0;
        return dropTeamMemberId != 0;
    }

    public void PreUpdate(ref Sample input, bool isFree)
    {
    }

    public void UpdateWorld(GameStateModel model)
    {
    }

    public void Watch(GameStateModel model)
    {
    }

    public void StartFight()
    {
    }

    public void HideBodies()
    {
    }

    public void UpdateFight(GameStateModel model, bool firstBattle)
    {
    }

    public void UpdateEffects(GameStateModel model, float normalizedInterpolationTime)
    {
    }

    public void EndShots()
    {
    }

    public void StartSelection()
    {
    }

    public void UpdateSelection(GameStateModel model) => SelectionUpdates++;

    public void UpdatePlaces(GameStateModel model)
    {
    }

    public void SetPlacesTutorial(bool isShown)
    {
    }

    public void UpdateTable(GameStateModel model)
    {
    }

    public void StartDeath()
    {
    }

    public void EndDeath()
    {
    }

    public void StartKillCam(GameStateModel model, uint killerId, bool isEliminated)
    {
    }

    public void PreUpdateKillCam(GameStateModel model)
    {
    }

    public void UpdateKillCam(GameStateModel model, bool firstBattle) => KillCamUpdates++;

    public void FillResults(GameStateModel model)
    {
    }

    public void UpdateResults(IMetaData? metaData)
    {
    }

    public void WatchEnd(GameStateModel? model) => EndUpdates++;

    public void Dispose()
    {
    }
}
