using Client.Battle;
using Client.Content;
using Client.Creatures;
using Client.PromoVideos;
using Client.Screens;
using Client.Sheets;
using Client.Sound;
using Client.Texts;
using Client.View;
using Engine;
using Engine.Desktop;
using Session.Preferences;
using Tharn.Content;
using Tharn.Net;
using Tharn.Startup;
using VX.NativeServices;
using VX.QualityManager;
using Workshop;

namespace Tharnfall.Play;

/// <summary>
/// The game from the opening of the window on: shows how the content grows while the process starts up, then lets the client play.
/// </summary>
public sealed class PlayedGame : IDisposable
{
    /// <summary>By this frame of a battle its bodies are loaded and their pictures are on the graphics card.</summary>
    private const int SettledFrame = 4;

    private const int LoadsAtOnce = 20;

    /// <summary>Frames in a second while content grows: where the processor draws them too, it has better things to do.</summary>
    private const int GrowingRate = 8;

    /// <summary>The same beside a player who does something else. Screens of 60 Hz still set the pace themselves.</summary>
    private const int RateAside = 75;

    private readonly Runtime _runtime;
    private readonly int _usualRate;
    private readonly GameWindow _window;
    private readonly SceneObject _root = new("Game");
    private readonly PlayOptions _options;
    private readonly InitialLoadingScreen _loading;
    private readonly PrefsDataProvider _preferences;
    private readonly PlayedDevice _device;
    private readonly ISheet _sheet;

    /// <summary>For what is asked before there is a client, which has its own.</summary>
    private readonly PhysicalBackButtonHandler _backKey = new();
    private readonly Task<PlayerBackend> _backend;
    private readonly ApplicationEntryPoint _entry;
    private volatile int _built;
    private volatile int _toBuild;
    private volatile LaterContent? _later;
    private PlayedClient? _client;
    private Exception? _fault;
    private double? _readyAt;
    private int _battleFrames;

    /// <param name="authored">The content files that need no building.</param>
    public PlayedGame(Runtime runtime, GameWindow window, ContentLibrary authored, PlayOptions options)
    {
        IDataStorage files = options.IsGuest ? new PrefsStorage(new StoredPreferences()) : new BinaryFileStorage(Device.PersistentFolder);
        var launch = authored.Load<LaunchSettings>("launchsettings.asset");
        CompositionRoot.OpenBackendLog(launch);
        _preferences = new PrefsDataProvider(new PrefsStorage(runtime.Preferences), Device.Version, launch, files);
        if (Device.IsDebugBuild && _preferences.CommonData.DebugData.DebugLauncher) options = options with { HasLauncher = true };
        (_runtime, _window, _options) = (runtime, window, options);
        _usualRate = runtime.Clock.TargetRate;
        PictureImport.AddTo(authored);
        _loading = authored.Load<SceneObject>(InitialLoadingScreen.FileName).Instantiate().GetComponent<InitialLoadingScreen>()!;
        var sheet = DeviceSheet.Open(authored);
        _sheet = sheet;
        var card = VideoCard.Open(authored, sheet.Transform.Parent!);
        _device = new PlayedDevice(runtime, sheet, card, options.IsGuest ? null : Device.PersistentFolder, authored, _preferences);
        var accountKey = _device.AccountKey;
        var canLeaveRest = !options.IsRehearsal && options is { Map: null, ServerAddress: null } && PlayerBackend.MeetsNewcomer(options);
        _backend = Task.Run(() => new PlayerBackend(options, accountKey));
        var startup = new StartupOptions("client", new AppSettings { CreateClient = true });
        var published = ContentFiles.Published;
        var bundles = ContentFiles.IsPacked
            ? new ResourceProvider(authored, LoadsAtOnce, published?.Cache, published?.Version ?? "")
            : null;
        _entry = new ApplicationEntryPoint(
            startup, authored, Open(bundles?.Opening ?? Task.Run(() => Build(canLeaveRest))), _device.Analytics, _device.Startup, bundles)
        {
            CreateClient = (results, root) => CreateClient(results.Launch, root.PeerFactory),
        };
        _root.AddComponent<Frame>().Game = this;
        runtime.InputPhase += PlayScript;
    }

    /// <summary>Plays in the player's place, once there is a client.</summary>
    public PlayerScript? Script { get; private set; }

    /// <summary>Seconds since the player was signed in.</summary>
    public double PlayedTime => _readyAt is { } ready ? _runtime.Clock.UnscaledTime - ready : 0;

    /// <summary>Why the game ended before it began.</summary>
    public Exception? Failure => _entry.Failure ?? _fault;

    /// <inheritdoc cref="PlayedClient.Battle"/>
    public BattleState? Battle => _client?.Battle;

    /// <summary>No backend has to answer before the game can go on.</summary>
    public bool WaitsForNobody => _options.IsRehearsal || Battle is not (null or BattleState.Result);

    public bool IsFighting => _client is { IsFighting: true };

    /// <summary>Through which the player sees the battle.</summary>
    public Camera? BattleCamera => _client?.Camera.BattleCamera;

    /// <summary>Milliseconds that the match itself took in the last frame.</summary>
    public double SimulationTime => _client?.SimulationTime ?? 0;

    public void Dispose()
    {
        _runtime.InputPhase -= PlayScript;
        _client?.Dispose();
        _entry.Dispose();
        _device.Dispose();
        _later?.Dispose();
        if (_backend.ContinueWith(static started => started.IsCompletedSuccessfully ? started.Result : null).Result is { } backend)
            backend.Dispose();
        if (!_root.IsDestroyed) _root.DestroyNow();
    }

    private int Rate => _runtime.HasFocus ? _usualRate : Math.Min(_usualRate, RateAside);

    /// <summary>The player's own backend starts beside the content, and the game needs both.</summary>
    private async Task<ContentLibrary> Open(Task<ContentLibrary> content)
    {
        await _backend.ConfigureAwait(false);
        return await content.ConfigureAwait(false);
    }

    private ContentLibrary Build(bool canLeaveRest)
    {
        var builder = ContentFiles.Builder;
        if (canLeaveRest) builder.LeaveRest();
        _toBuild = builder.CountStale(ContentHalf.Both);
        builder.Build(ContentHalf.Both, progress => _built = progress.Done);
        // Another process may have done a part of it.
        _built = _toBuild;
        var library = PlayedContent.OpenLibrary(builder);
        if (builder.Left.Count > 0) _later = new LaterContent(library, builder);
        ReadAhead(library);
        return library;
    }

    /// <summary>What the client begins with. The window would stand still for seconds if it read that itself.</summary>
    private static void ReadAhead(ContentLibrary library)
    {
        library.Load<SceneObject>(PrefabsProvider.CommonPrefabHubTemplate);
        library.Load<AudioDb>(AudioDb.FileName);
        // The client makes its own, but only the first one waits for the compiler.
        _ = new GameContent(library);
    }

    private void PlayScript() => Script?.Play();

    private void Update()
    {
        if (_fault is not null) return;
        if (_client is null)
        {
            _backKey.Update();
            if (_toBuild == 0) return;
            _loading.ShowGrowth(_built, _toBuild);
            _runtime.Clock.TargetRate = _built < _toBuild ? GrowingRate : Rate;
            return;
        }

        try
        {
            _backend.Result.Check();
        }
        catch (Exception exception)
        {
            _fault = exception;
            _ = Leave();
            return;
        }

        if (_client.IsAtHome) _readyAt ??= _runtime.Clock.UnscaledTime;
        _client.Update();
        if (!IsFighting) _later?.Update();
        var before = _battleFrames;
        _battleFrames = Battle is null ? 0 : before + 1;
        if (_battleFrames == SettledFrame || _battleFrames < before) GiveMemoryBack();
    }

    /// <summary>A window that closes without a word helps nobody, and most players see no terminal.</summary>
    private async Task Leave()
    {
        var question = new SheetQuestion(
            "", LocalizationWrapper.Localize("passage.noaccount"), LocalizationWrapper.Localize("common.button.ok"));
        if (_options.Script is null) await _sheet.Ask(question);
        _runtime.Quit();
    }

    /// <summary>
    /// Building and loading leave more garbage than the game keeps, and a fight makes none that would bring the collector. So it is called
    /// where nobody plays: when map and bodies are loaded, and after the battle. Most of it works beside the game: whatever holds all
    /// threads up for long breaks the music off.
    /// </summary>
    private static void GiveMemoryBack()
    {
        // What was loaded must not stay among the youngest: the next collection would move it, in the middle of the fight.
        GC.Collect(1, GCCollectionMode.Forced, blocking: true);
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
    }

    private void CreateClient(LaunchSettings launch, IPeerFactory peers)
    {
        // Nothing sounds yet, and building takes far more memory than the game.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        var content = new PlayedContent(_entry.Content, _entry.Resources, launch);
        _options.CheckNames(content.Game, QualityManagerInfo.ReadPresetNames(
            content.Resources.GetAsset<TextAsset>(QualityManagerInfo.ConfigPath.ToLowerInvariant() + ".json", _root)!.Text));
        _ = new UiSettingsWrapper(content.Resources.GetAsset<UiSettings>(UiSettings.FileName, _root)!);
        WeaponInstallers.Register();
        var sounds = content.Resources.GetAsset<AudioDb>(AudioDb.FileName, _root)!;
        foreach (var sound in sounds.Events) _window.Sound.Add(sound);
        AudioWrapper.Initialize(new AudioManager(_runtime, _preferences.CommonData), sounds);
        AudioWrapper.StartMusic(MusicThemeType.Meta);
        _client = new PlayedClient(_runtime, content, _options, _backend.Result.Link, _preferences, _loading.SceneObject, _device, peers);
        if (_later is { } later)
        {
            // The window would stand still until another map has grown.
            _client.PreferredMap = later.Map;
            later.Grown += () => _client.PreferredMap = "";
        }

        if (_options.Script is { } script) Script = new PlayerScript(_runtime, script, _client);
    }

    private sealed class Frame : Component
    {
        public PlayedGame Game = null!;

        protected override void OnUpdate() => Game.Update();

        protected override void OnApplicationFocus(bool hasFocus) => Game._runtime.Clock.TargetRate = Game.Rate;
    }
}
