using System.Numerics;
using System.Reflection;
using Client.Kit;
using Client.Lobby;
using Client.Lobby.Tests;
using Client.Screens;
using Client.Startup;
using Client.Support;
using Client.Texts;
using Client.Tutorials;
using Client.VideoAds;
using Client.View;
using Engine;
using Engine.Desktop;
using Nexarch.Sandbox;
using Session.Models;
using Session.Preferences;
using Tharn.Meta;
using Tharn.Meta.Commands;
using Tharn.Meta.Tests;
using Tharnfall.Commands;
using Tharnfall.Play;

namespace Tharnfall.Tests.Home;

/// <summary>Somebody at home with all the game's screens and no display: clicks on what he can reach, and gets his answers late.</summary>
internal sealed class Visitor : IUpdatable, IDisposable
{
    /// <summary>
    /// A season's pass is for sale then, and a container of the black market announced. What is there today may be gone tomorrow.
    /// </summary>
    public static readonly DateTime Day = new(2026, 12, 29, 9, 0, 0, DateTimeKind.Utc);

    private const double FrameSeconds = 0.05;
    private const int SeasonPoints = 600;

    /// <summary>What the game sends by itself, or does all the same.</summary>
    private static readonly Type[] Quiet =
    [
        typeof(ActualizePlayerLevelCommand), typeof(ChangeLocaleCommand), typeof(SendMarketingAnalyticCommand),
    ];

    /// <summary>Where a button is pressed, as parts of its width and height.</summary>
    private static readonly Vector2[] Points = [new(0.5f, 0.5f), new(0.2f, 0.3f), new(0.8f, 0.7f), new(0.02f, 0.02f), new(0.98f, 0.98f)];

    private readonly Runtime _runtime = new();
    private readonly LogRecorder _log = EngineLog.Record();
    private readonly PlayedContent _content;
    private readonly TestGame _game;
    private readonly PlayedMetaData _meta;
    private readonly SignedInModel _model;
    private readonly TestPurchase? _shop;
    private readonly PrefsDataProvider _preferences = PrefsDataProvider.InMemory();
    private readonly CallRecorder _desk;
    private readonly ITutorialModel _hints = new FakeTutorialModel();
    private readonly SceneObject _screens;
    private readonly ApplicationView _view;
    private readonly Func<BaseViewState> _home;
    private readonly IWindowsStack _windows;
    private readonly IModelOperations _operations = ScreenStandIn.Create<IModelOperations>();

    /// <summary>Those that were found last.</summary>
    private readonly Dictionary<string, Button> _buttons = [];
    private readonly int _framesToAnswer;
    private readonly int _framesToLoad;
    private BaseViewState? _place;
    private int _framesLeftToLoad;
    private int _frames;
    private int _matches;
    private string[]? _uncovered;

    /// <param name="framesToAnswer">The backend takes so long.</param>
    /// <param name="language">He reads it.</param>
    /// <param name="isRefused">It does nothing of what it is asked for.</param>
    /// <param name="change">What an operator has made of the catalog.</param>
    /// <param name="framesToLoad">For so long the old place is still seen when he goes to another one.</param>
    /// <param name="isShared">The world is not his own.</param>
    /// <param name="day">On which he comes. Null for <see cref="Day"/>.</param>
    /// <param name="hasVideos">Some wait for him.</param>
    /// <param name="isNewcomer">He has fought no battle yet, and sees hints.</param>
    public Visitor(
        int framesToAnswer, string language = "English", bool isRefused = false, Func<ICatalog, ICatalog>? change = null,
        int framesToLoad = 0, bool isShared = false, DateTime? day = null, bool hasVideos = false, bool isNewcomer = false)
    {
        (_framesToAnswer, _framesToLoad) = (framesToAnswer, framesToLoad);
        _runtime.Screen.Resize(1280, 720);
        _runtime.TextMeasure = new FontMeasure(new GlyphStore(new InterfaceAtlas()));
        WindowActionsStack.ClearAll();
        _content = PlayedContent.Open(_runtime);
        _runtime.Content!.Add(Example.Templates);
        _game = new TestGame(change?.Invoke(_content.Game.Catalog.Raw) ?? _content.Game.Catalog.Raw) { UtcNow = day ?? Day };
        _meta = new PlayedMetaData(_game, "player");
        (_model, _shop) = (new SignedInModel(_meta), isShared ? null : new TestPurchase(_meta));
        if (isNewcomer)
        {
            _preferences.LoadPlayer(_meta.PlayerId);
            _hints = new TutorialModel((TutorialDb)_content.Hub.TutorialDb!, new BackendTutorialProgress(_meta), _preferences, null);
            _hints.RefreshTutorial(_meta);
        }
        else
        {
            MakeRich();
        }

        _meta.Refuses = isRefused;
        var referrer = new SceneObject("Texts");
        LocalizationWrapper.Localization = new Localization(
            _content.Resources.GetAsset<LocalizationSettings>(LocalizationSettings.FileName, referrer)!,
            new TextTable(_content.Resources.GetAsset<TextAsset>(TextTable.FileName, referrer)!.Text), _preferences.CommonData, language);
        var root = new UiRootProvider(_content.Templates, editorMode: false);
        _screens = root.UiRoot;
        var pools = new UiPoolManager("Screens", _screens.Transform, _content.Templates, editorMode: false);
        var support = DispatchProxy.Create<ISupportWrapper, CallRecorder>();
        _desk = (CallRecorder)(object)support;
        var args = new BaseViewStateArgs
        {
            WindowsStack = new WindowsStack(new WindowFactory(
                ContentCommand.Types.Assemblies, false,
                [
                    _content.Templates, root, _content.Game.TharnDb, pools, _preferences,
                    new TharnProfileNotifications(new NotifyHelper(_preferences)), .. _content.Hub.Databases,
                ])),
            UiRootProvider = root, Time = new FrameTime(_runtime.Clock), TharnDb = _content.Game.TharnDb, MapDb = _content.Game.MapDb,
            PrefabsProvider = _content.Templates, ResourceProvider = _content.Resources, PrefsDataProvider = _preferences,
            TutorialModel = _hints, MatchModeDb = _content.Game.MatchModeDb, PoolManager = pools,
            Lobby3DView = ScreenStandIn.Create<ILobby3DView>(),
            SupportWrapper = support, HasSharedWorld = isShared,
            VideoAdsProvider = hasVideos ? DispatchProxy.Create<IVideoAdsProvider, Cinema>() : new FakeVideoAdsProvider(),
            FurtherServices = [.. LobbyServices.Create(_meta, _preferences, _shop, hasAccounts: false), .. _content.Hub.Databases],
        };
        _windows = args.WindowsStack;
        args.ViewStateFactory = new ViewStateFactory(
            args, (slot, movesCamera) => new Example.Lobby(args, slot, movesCamera), () => throw new NotSupportedException());
        _home = () => args.ViewStateFactory.CreateLobbyViewState(null, false);
        _view = new ApplicationView(_home, args);
        var frame = new SceneObject("Frame").AddComponent<UpdateEntrance>();
        frame.Updatables.AddRange([new PhysicalBackButtonHandler(), this]);
        Wait(1);
    }

    public IEnumerable<string> Errors => _log.Errors;

    public bool IsHome => _view.Execute is LobbyViewState && Shown is ["LobbyWindow", "MetaUpBarWindow"];

    /// <summary>The place, and the screens that are seen there.</summary>
    public string Sight => $"{Place}: {string.Join(", ", Shown)}";

    public string Place => _view.Execute.GetType().Name;

    /// <summary>The screens that are seen, from the lowest to the one on top.</summary>
    public string[] Shown =>
    [
        .. Enumerable.Range(0, _screens.Transform.ChildCount).Select(_screens.Transform.GetChild)
            .Where(screen => screen.SceneObject.Active && screen.ChildCount > 0 && screen.SceneObject.GetComponent<InputArea>() is not null)
            .Select(screen => screen.Name),
    ];

    /// <summary>The screens that have come up at his last click.</summary>
    public string[] Opened { get; private set; } = [];

    /// <summary>What he is to do next, and the button that this points at: null where he could press none.</summary>
    public (string? Id, string? Button) Hint
    {
        get
        {
            var pointed = _screens.GetComponentsInChildren<TutorialFlagWidget>().Select(static pointer => pointer.Rect!.ScreenBounds)
                .Select(frame => _runtime.Pointers.HitTest(new Vector2(frame.X + frame.Z, frame.Y + frame.W) / 2))
                .Select(static part => part?.SceneObject.GetComponentInParent<Button>()).ToList();
            var found = FindButtons().Keys.LastOrDefault(name => pointed.Contains(_buttons[name]));
            return (_hints.GetMetaHighPriorityFlag()?.Settings.Id, found);
        }
    }

    /// <summary>The places of his team.</summary>
    public IEnumerable<SlotState> Team => ((IMetaData)_meta).Inventory.DropTeam.Select(static slot => slot.State);

    /// <summary>All that can be read.</summary>
    public IEnumerable<string> Texts => _screens.GetComponentsInChildren<Text>().Select(static text => text.Value);

    /// <summary>What another language spoils.</summary>
    public IEnumerable<string> Spoilt => OtherLanguage.FindSpoilt(_screens);

    /// <summary>All that his presses have asked of the backend.</summary>
    public IReadOnlyList<ICommand> Orders => [.. _meta.Sent.Where(static order => !Quiet.Contains(order.GetType()))];

    /// <summary>The real money that he was asked for.</summary>
    public IReadOnlyList<string> Charged => _shop?.Charged ?? [];

    /// <summary>His money by the names of the catalog, and the levels of his creatures by the keys of theirs.</summary>
    public (Dictionary<string, int> Money, Dictionary<string, int> Creatures) Belongings => (
        _meta.LatestPlayerSnapshot!.Wallet.ToDictionary(static money => money.Currency.Name, static money => money.Amount),
        _meta.LatestPlayerSnapshot.Inventory.FindAllTharn().ToDictionary(
            tharn => _content.Game.TharnDb.GetUi(tharn.TharnDbId)!.DisplayName, static tharn => tharn.Level));

    public string Amber => NumericFormatExtension.Format(_meta.LatestPlayerSnapshot!.Wallet[TharnCurrency.Hard]);

    /// <summary>Those of today, with the time since which he has them.</summary>
    public HashSet<(string, DateTimeOffset)> Quests =>
    [
        .. _meta.LatestPlayerSnapshot!.Quests.QuestGroups.Single(static group => group.Id.Value == "quests_daily").Quests
            .Select(static quest => (quest.Id.Value, quest.ActivatedAt.Value)),
    ];

    /// <summary>Something says why nothing has come of a press.</summary>
    public bool ReadsWord => Shown.Contains(nameof(CommonDialogPopup))
        || _screens.GetComponentsInChildren<ProfileMessageWidget>().Any(static message => message.IsActiveAndEnabled);

    /// <summary>All that a press can change: what he sees and hears, has asked for and paid, and what opens beside the game.</summary>
    public string State => string.Join('\n', Texts
        .Concat(_screens.GetComponentsInChildren<Image>().Select(static image => image.Sprite?.Name ?? ""))
        .Concat(_screens.GetComponentsInChildren<TabBar>().Select(static tabs => $"{tabs.Selected}"))
        .Concat(_screens.GetComponentsInChildren<Button>().Select(static button => $"{button.Rect!.ScreenBounds / 4:0}"))
        .Concat([Sight, $"{Orders.Count} {Charged.Count} {_desk.Calls}", _runtime.Outside.Clipboard])
        .Concat([$"{_preferences.CommonData.SoundVolume} {_preferences.CommonData.MusicVolume}"]));

    /// <summary>He comes home from his matches on another day.</summary>
    public void ComeHome(DateTime day, int matches = 1, bool hasWon = true)
    {
        // This machine's clock goes with the backend's.
        var account = _preferences.AccountData!;
        if (account.BattlePassStartedPopupShowLastTime != default) account.BattlePassStartedPopupShowLastTime -= day - _game.UtcNow;
        _game.UtcNow = day;
        for (; matches > 0; matches--) Finish(hasWon);
        _view.Execute.SetNewState(_home());
        Wait(0.1);
    }

    /// <summary>A match of his ends, wherever he is.</summary>
    public void Finish(bool hasWon = true)
    {
        var player = _meta.LatestPlayerSnapshot!;
        _meta.Finish($"match {_matches++}", hasWon ? PlayedMatch.Win(player) : PlayedMatch.Lose(player));
    }

    /// <summary>Closes by the back key whatever comes up by itself, until nothing has for a while.</summary>
    /// <param name="look">At the screen on top, before it is closed.</param>
    public void CloseAll(Action<string>? look = null)
    {
        for (var quiet = 0; quiet < 8; quiet++, Wait(0.5))
        {
            if (IsHome) continue;
            look?.Invoke(Shown[^1]);
            Press(Key.Escape);
            quiet = 0;
        }
    }

    /// <summary>He stays where he is.</summary>
    public void TurnClock(TimeSpan by) => _meta.TurnClock(by);

    /// <summary>All that a screen says.</summary>
    public IEnumerable<string> Read(string screen) => _screens.GetComponentsInChildren<Text>()
        .Where(text => PathOf(text).StartsWith(screen + "/")).Select(static text => text.Value);

    /// <summary>Whether parts of a kind lie one below the other, and none over another.</summary>
    public bool IsColumn<T>() where T : Component
    {
        var parts = _screens.GetComponentsInChildren<T>().Select(static part => part.Rect!.ScreenBounds)
            .OrderByDescending(static bounds => bounds.W).ToList();
        return parts.Zip(parts.Skip(1)).All(static pair => pair.First.Y >= pair.Second.W);
    }

    /// <summary>Waits until nothing moves any more. What is told in passing is still there.</summary>
    public void Settle()
    {
        var (last, tries) = ("", 0);
        for (var now = State; now != last && tries < 6; tries++)
        {
            // Longer than it takes a popup to fade.
            Wait(0.7);
            (last, now) = (now, State);
        }
    }

    /// <summary>
    /// A button may lead to a place in a list that he sees already, or say again what it has just said. From the other end of each list,
    /// and once nothing is told in passing any more, something comes of a press.
    /// </summary>
    public bool WorksLater(string button)
    {
        var part = _buttons[button];
        // A note stays for five seconds.
        Wait(6);
        foreach (var list in _screens.GetComponentsInChildren<ScrollView>())
            list.NormalizedPosition = new Vector2(list.NormalizedPosition.X < 0.5f ? 1 : 0, list.NormalizedPosition.Y < 0.5f ? 1 : 0);
        Settle();
        var before = State;
        if (FindButtons().TryGetValue(button, out var point)) Click(point);
        else part.Click();
        Settle();
        return State != before;
    }

    public void Wait(double seconds)
    {
        for (; seconds > 0.001; seconds -= FrameSeconds) Frame();
    }

    /// <summary>He sees his bar grow for a moment: what he presses meanwhile counts afterwards.</summary>
    public void Earn() => _meta.Change(static (player, analytics) => player.Profile.Progression.Value.AddExp(analytics, 1));

    /// <summary>Hides all that is seen as soon as something opens, in its very first frame. Rewards do so.</summary>
    public void CoverNext() => _uncovered = Shown;

    public void Uncover()
    {
        if (_uncovered is null) _windows.ShowAllActive();
        _uncovered = null;
    }

    public void Press(Key key)
    {
        _runtime.Input.SetKey(key, true);
        Frame();
        _runtime.Input.SetKey(key, false);
        Frame();
    }

    public void Click(Vector2 point)
    {
        var before = Shown;
        _runtime.Input.MoveMouse(point, default);
        Press(Key.MouseLeft);
        Opened = [.. Shown.Except(before)];
    }

    /// <param name="framesBetween">From the click to the key; 0 for both in one frame.</param>
    public void ClickWithBackKey(Vector2 point, int framesBetween)
    {
        _runtime.Input.MoveMouse(point, default);
        _runtime.Input.SetKey(Key.MouseLeft, true);
        Frame();
        _runtime.Input.SetKey(Key.MouseLeft, false);
        for (var frame = 0; frame < framesBetween; frame++) Frame();
        Press(Key.Escape);
    }

    /// <summary>Does something to him that no command does.</summary>
    public void Change(Action<TharnPlayer, ITharnAnalytics> change) => _meta.Change(change);

    /// <summary>He reads what a button says that he has found, and then presses it.</summary>
    public Promise Trust(string button) => new(this, button, _buttons[button]);

    /// <summary>
    /// Nobody expects anything of a press there: it is chosen already, as its look says, or it has no look and hears the taps at creatures.
    /// </summary>
    public bool IsQuiet(string button)
    {
        var part = _buttons[button].SceneObject;
        if (part.GetComponent<TabWidget>() is { } tab && part.GetComponentInParent<TabBar>() is { } tabs)
            return tabs.Tabs[tabs.Selected] == tab;
        return part.GetComponentInParent<EntitySlotWidget>() is { IsSelected: true }
            || (part.GetComponent<InputArea>() is not null && part.Transform.ChildCount == 0);
    }

    /// <summary>What a click would reach, by path and name; from the second cell of a list on with a number.</summary>
    public Dictionary<string, Vector2> FindButtons()
    {
        var found = new Dictionary<string, Vector2>();
        _buttons.Clear();
        foreach (var button in _screens.GetComponentsInChildren<Button>())
        {
            if (!button.IsActiveAndEnabled || !button.IsInteractable || !button.Clicked.HasListeners) continue;
            if (FindPoint(button) is not { } point) continue;
            var (path, name) = (PathOf(button), PathOf(button));
            for (var cell = 2; !found.TryAdd(name, point); cell++) name = $"{path} {cell}";
            _buttons[name] = button;
        }

        return found;
    }

    void IUpdatable.Update()
    {
        _view.Execute.OnPreModelUpdate(_operations, _model);
        if (_view.Execute != _place) (_place, _framesLeftToLoad) = (_view.Execute, _framesToLoad);
        if (_framesLeftToLoad-- > 0) return;
        _view.Execute.OnPostModelUpdate(_model);
        if (_uncovered is null || Shown.SequenceEqual(_uncovered)) return;
        _uncovered = null;
        _windows.HideAll();
    }

    void IUpdatable.OnQuit()
    {
    }

    void IUpdatable.OnPause(bool isPaused)
    {
    }

    public void Dispose()
    {
        LocalizationWrapper.Localization = null;
        _content.Dispose();
        _game.Dispose();
        _runtime.Dispose();
        _log.Dispose();
    }

    private void MakeRich()
    {
        _meta.Change((player, analytics) =>
        {
            foreach (var one in _content.Game.Catalog.Raw.Currencies) player.Wallet.Grant(5000, one.Currency, CurrencySource.Free);
            player.Profile.Progression.Value.AddExp(analytics, 3000);
            // Nothing is offered to newcomers.
            player.Profile.BattleStatistics.GamesCount = 5;
        });

        // His level lets him into the season. There he has reached more levels than he collects one by one.
        _ = _meta.Send(new ActualizePlayerLevelCommand());
        _ = _meta.Send(new AddBattlepassPointsCommand(SeasonPoints));
    }

    private static string PathOf(Component part)
    {
        var path = part.Name;
        for (var at = part.Transform.Parent; at?.Parent is not null; at = at.Parent) path = $"{at.Name}/{path}";
        return path;
    }

    private Vector2? FindPoint(Button button)
    {
        var window = _runtime.Screen.Size;
        var bounds = Vector4.Clamp(button.Rect!.ScreenBounds, Vector4.Zero, new Vector4(window, window.X, window.Y));
        foreach (var part in Points)
        {
            var point = new Vector2(float.Lerp(bounds.X, bounds.Z, part.X), float.Lerp(bounds.Y, bounds.W, part.Y));
            if (_runtime.Pointers.HitTest(point)?.SceneObject.GetComponentInParent<Button>() == button) return point;
        }

        return null;
    }

    private void Frame()
    {
        if (_framesToAnswer > 0 && _frames++ % _framesToAnswer == 0)
        {
            var answer = _meta.Delay;
            // What is ordered now waits for the next one.
            _meta.Delay = new TaskCompletionSource();
            answer?.SetResult();
        }

        _runtime.Step(FrameSeconds);
    }

    /// <summary>Always has a video.</summary>
    public class Cinema : ScreenStandIn
    {
        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args) =>
            targetMethod!.Name == "get_IsAvailable" ? true : base.Invoke(targetMethod, args);
    }

    /// <summary>Counts what it is asked to open.</summary>
    public class CallRecorder : ScreenStandIn
    {
        public int Calls { get; private set; }

        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
        {
            if (targetMethod!.Name.StartsWith("Open")) Calls++;
            return targetMethod.ReturnType == typeof(Task<bool>) ? Task.FromResult(true) : base.Invoke(targetMethod, args);
        }
    }
}
