using Client.Startup;
using Engine;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Startup;
using VX.Common.Engine;

namespace Tharnfall;

/// <summary>
/// Where every process begins, whatever its roles: reads the settings, runs the steps of the start-up frame by frame, and then composes
/// what the roles need.
/// </summary>
public sealed class ApplicationEntryPoint : IUpdatable, IDisposable
{
    private const int ServerRate = 60;
    private const int ClientRate = 60;
    private const int HeadlessClientRate = 30;
    private const int BotRate = 20;

    private readonly Runtime _runtime = Runtime.Current;
    private readonly StartupOptions _options;
    private readonly Task<ContentLibrary> _content;
    private readonly PrefabsProvider _templates;
    private readonly LaunchSettings _settings;
    private readonly InitModelStateFactory _states;
    private readonly InitModel _initModel;
    private readonly SceneObject _updater = new("ENTRY_POINT");
    private HostContent? _hosted;
    private bool _isChecked;
    private bool _isReady;

    /// <summary>
    /// Where all content is there already, throws a <see cref="SettingsException"/> or a <see cref="ContentException"/> before anything is
    /// built with a broken setting.
    /// </summary>
    /// <param name="authored">Has the launch settings.</param>
    /// <param name="content">Everything; it may still be in the making.</param>
    /// <param name="analytics">The client's.</param>
    /// <param name="device">The client's.</param>
    /// <param name="resources">None: the content's files are read as they are.</param>
    public ApplicationEntryPoint(
        StartupOptions options, ContentLibrary authored, Task<ContentLibrary> content, IStateAnalysis? analytics = null,
        DeviceStartup? device = null, IResourceProvider? resources = null)
    {
        (_options, _content) = (options, content);
        Log.Info($"THARNFALL AWAKE {(float)_runtime.Clock.RealTime}");
        CoroutineManager.Instance.MakePersistent();
        Resources = resources ?? new DirectResourceProvider(content, _runtime);
        _templates = new PrefabsProvider(Resources);
        _settings = new LaunchSettingsCombiner(authored.Load<LaunchSettings>("launchsettings.asset")).LaunchSettings;
        _settings.DebugRuntimeValues.ApplyStaticValues();
        if (content.IsCompletedSuccessfully) CheckSettings();

        var app = options.App;
        // 0 is as fast as the machine can.
        _runtime.Clock.TargetRate = app switch
        {
            { CreateServer: true } => app.SpeedUpTime ? 0 : ServerRate,
            // Its window may have asked for more.
            { CreateClient: true } => Math.Max(ClientRate, _runtime.Clock.TargetRate),
            _ => app.SpamClientsPlayLikePeople ? HeadlessClientRate : BotRate,
        };
        _states = new InitModelStateFactory(_templates, analytics, device);
        _initModel = new InitModel(app.CreateClient ? GetClientStates() : GetServerStates());
        _updater.KeepAcrossScenes();
        if (device is not null) _updater.AddComponent<TallyoLifecycle>().Tallyo = device.Tallyo;
        _updater.AddComponent<UpdateEntrance>().Updatables.Add(this);
    }

    /// <summary>Builds the player's client, in a process that has one.</summary>
    public Action<StartupResults, CompositionRoot>? CreateClient { get; init; }

    /// <summary>Everything is composed, and the next frame runs it.</summary>
    public Action<CompositionRoot>? Ready { get; init; }

    /// <summary>Why the process could not start.</summary>
    public Exception? Failure { get; private set; }

    public IResourceProvider Resources { get; }

    /// <summary>Loaded when the start-up is complete.</summary>
    public HostContent Content => _hosted!;

    public void Update()
    {
        if (_isReady) return;
        try
        {
            // The steps of the start-up load from it as soon as it is there.
            if (_content.IsCompleted) _runtime.Content ??= _content.GetAwaiter().GetResult();
            if (_initModel.State != InitState.Complete)
            {
                _initModel.Update(_runtime.Clock.DeltaTime);
                return;
            }

            if (!_content.IsCompleted) return;
            // Whatever comes of it, it is tried once.
            _isReady = true;
            Compose();
        }
        catch (Exception failure)
        {
            _isReady = true;
            Failure = failure;
            _runtime.Quit();
        }
    }

    public void OnQuit()
    {
    }

    public void OnPause(bool isPaused)
    {
    }

    public void Dispose()
    {
        if (_hosted is not null) _hosted.Dispose();
        else _templates.Dispose();
        if (!_updater.IsDestroyed) _updater.DestroyNow();
        Log.Dispose();
    }

    /// <summary>The player is asked what the law wants to know before anybody hears of him, and loads what he has agreed to.</summary>
    private List<InitModelStateBase> GetClientStates() =>
    [
        _states.CreateIdleInitState(), _states.CreateTallyoInitState(), _states.CreateAgeGateInitState(), _states.CreateGdprInitState(),
        _states.CreateIdfaInitState(), _states.CreateDidomiInitState(), _states.CreateOstrelInitState(),
        _states.CreateTallyoAuthorizeState(),
        _states.CreateFirebaseMessagingInitState(), _states.CreateResourceSystemInitState(), _states.CreateVelCheatsInitState(),
        _states.CreateAppsflyerInitState(), _states.CreateFacebookInitState(), _states.CreateSupportInitState(),
        _states.CreateBenchmarksInitState(), _states.CreateCheatsInitState(), _states.CreateCompleteInitState(),
    ];

    /// <summary>Also that of bots.</summary>
    private List<InitModelStateBase> GetServerStates() =>
        [_states.CreateIdleInitState(), _states.CreateResourceSystemInitState(), _states.CreateCompleteInitState()];

    private void CheckSettings()
    {
        _isChecked = true;
        var library = _content.GetAwaiter().GetResult();
        _runtime.Content ??= library;
        BuildInfoSettingsCombiner.Apply(new BuildInfoProvider(library), _settings);
        var maps = new ScriptableMapDb(library.Load<MapDb>("mapdb.asset"));
        SettingsCheck.Run(_settings, maps);
        _options.Apply(_settings, maps);
        var preset = _settings.CurrentPreset();
        // On a developer's machine nobody else's players are to be met.
        if (preset.Environment == LaunchSettings.EnvironmentType.Local || (!_options.App.CreateServer && _settings.DebugLauncher))
            preset.LobbyIdForMatchmaking += Environment.MachineName;
        Log.NetworkDebugging = _settings.ExtendedNetworkLogs;
        _settings.WriteDataToLog(library);
    }

    private void Compose()
    {
        if (!_isChecked) CheckSettings();
        var preset = _settings.CurrentPreset();
        _hosted = new HostContent(_content.Result, _templates);
        var startup = new StartupResults(
            _options.App,
            _settings,
            new CompositionRoot.NetworkConfigurationParams
            {
                GamePort = preset.GamePlayPortForFakeRequests,
                HttpPort = preset.HttpPortForGameServer,
                HttpAddress = preset.HttpAddressForGameServer,
                BotsGoToAddress = preset.GameServerAddressForFakeRequests,
                EtcdAddress = preset.EtcdAddress,
            },
            _hosted.Game,
            _hosted.Physics);
        var root = new CompositionRoot(startup, created => CreateClient?.Invoke(startup, created));
        Ready?.Invoke(root);
    }
}
