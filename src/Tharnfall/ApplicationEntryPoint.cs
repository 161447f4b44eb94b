using Engine;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Startup;
using VX.Common.Engine;
using VX.Logs.Engine;

namespace Tharnfall;

/// <summary>
/// Where a process begins: reads the settings, runs the steps of the start-up frame by frame, and then composes what the process's roles
/// need.
/// </summary>
public sealed class ApplicationEntryPoint : IUpdatable, IDisposable
{
    private const int ServerRate = 60;
    private const int ClientRate = 30;
    private const int BotRate = 20;

    private readonly Runtime _runtime = Runtime.Current;
    private readonly AppSettings _app;
    private readonly ContentLibrary _library;
    private readonly PrefabsProvider _templates;
    private readonly LaunchSettings _settings;
    private readonly InitModel _initModel;
    private readonly Action<CompositionRoot> _onReady;
    private HostContent? _content;
    private bool _isReady;

    /// <summary>
    /// Throws a <see cref="SettingsException"/> or a <see cref="ContentException"/> before anything is built with a broken setting.
    /// </summary>
    public ApplicationEntryPoint(StartupOptions options, Action<CompositionRoot> onReady)
    {
        _app = options.App;
        _onReady = onReady;
        _library = HostContent.OpenLibrary();
        _templates = new PrefabsProvider(new DirectResourceProvider(_library, _runtime));
        LogManagerRuntimeInitializer.Initialize(name => _library.LoadResource<TextAsset>(name)?.Text);
        Log.Info($"THARNFALL AWAKE {(float)_runtime.Clock.RealTime}");
        CoroutineManager.Instance.MakePersistent();

        _settings = new LaunchSettingsCombiner(_library.Load<LaunchSettings>("launchsettings.asset")).LaunchSettings;
        BuildInfoSettingsCombiner.Apply(new BuildInfoProvider(), _settings);
        var maps = new ScriptableMapDb(_library.Load<MapDb>("mapdb.asset"));
        SettingsCheck.Run(_settings, maps);
        options.Apply(_settings, maps);
        Log.NetworkDebugging = _settings.ExtendedNetworkLogs;
        _settings.WriteDataToLog();

        // 0 is as fast as the machine can.
        if (_app.CreateServer) _runtime.Clock.TargetRate = _app.SpeedUpTime ? 0 : ServerRate;
        else _runtime.Clock.TargetRate = _app.CreateClient || _app.SpamClientsPlayLikePeople ? ClientRate : BotRate;
        _initModel = new InitModel(GetServerStates());

        var updater = new SceneObject("ENTRY_POINT").AddComponent<UpdateEntrance>();
        updater.SceneObject.KeepAcrossScenes();
        updater.Updatables.Add(this);
    }

    /// <summary>Why the process could not start.</summary>
    public Exception? Failure { get; private set; }

    public void Update()
    {
        if (_isReady) return;
        try
        {
            if (_initModel.State != InitState.Complete)
            {
                _initModel.Update(_runtime.Clock.DeltaTime);
                return;
            }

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
        if (_content is not null) _content.Dispose();
        else _templates.Dispose();
    }

    /// <summary>The start-up of every process without a player's client.</summary>
    private List<InitModelStateBase> GetServerStates() =>
        [new IdleInitState(), new ResourceSystemInitState(_templates, analytics: null), new CompleteInitState()];

    private void Compose()
    {
        var preset = _settings.CurrentPreset();
        _content = new HostContent(_library, _templates);
        _onReady(new CompositionRoot(new StartupResults(
            _app,
            _settings,
            new CompositionRoot.NetworkConfigurationParams
            {
                GamePort = preset.GamePlayPortForFakeRequests,
                HttpPort = preset.HttpPortForGameServer,
                HttpAddress = preset.HttpAddressForGameServer,
                BotsGoToAddress = preset.GameServerAddressForFakeRequests,
                EtcdAddress = preset.EtcdAddress,
            },
            _content.Game,
            _content.Physics)));
    }
}
