using Engine;
using Tharn.Common.Logger;
using Tharn.Sim;

namespace Tharn.Startup;

/// <summary>
/// Where a process runs and what it talks to: one preset for each environment, and switches for developers. A content file.
/// </summary>
public sealed partial class LaunchSettings : Asset
{
    private Preset? _lastSearchedPreset;
    private EnvironmentType _lastSearchType;

    /// <summary>The installation that a process talks to.</summary>
    public enum EnvironmentType
    {
        Production = 0,
        PreProduction = 1,
        Stage = 2,
        Local = 3,
        LocalMeta = 10,
    }

    public EnvironmentType DefaultEnvironmentType;
    public ZendeskEnvironment DefaultZendeskEnvironment;

    /// <summary>Plays without a backend.</summary>
    public bool EnableFakeMetaService;

    /// <summary>The lobby of developers.</summary>
    public bool DebugLauncher;

    /// <summary>The game servers that it offers beside the preset's own, each as address@label.</summary>
    public string[] PredefinedServerAddresses = [];
    public bool VideoProdMode;
    public bool BotControl;

    /// <summary>Looks for a match by itself.</summary>
    public bool AutoMM;

    /// <summary>Everybody gets creatures by chance in matches without a backend.</summary>
    public bool RandomDebugDropTeam;

    /// <summary>The map's meta id.</summary>
    public string DebugMapForServer = "Map01";
    public MatchMode DebugMatchModeForServer;

    /// <summary>Errors of the backend framework go into the game's log.</summary>
    public bool EnableMetaLogs;
    public bool EnableBeautifulSpamBotNames;
    public bool ExtendedNetworkLogs;
    public Preset[] Presets = [];
    public DebugRuntimeValues DebugRuntimeValues = new();

    public LaunchSettings Clone()
    {
        var clone = (LaunchSettings)MemberwiseClone();
        clone.Presets = Array.ConvertAll(Presets, preset => preset.Clone());
        clone._lastSearchedPreset = null;
        return clone;
    }

    /// <summary>That of the default environment.</summary>
    public Preset CurrentPreset()
    {
        if (_lastSearchedPreset is null || _lastSearchType != DefaultEnvironmentType)
        {
            _lastSearchedPreset = Array.Find(Presets, preset => preset.Environment == DefaultEnvironmentType)
                ?? throw new SettingsException(nameof(Presets), $"has none for the environment {DefaultEnvironmentType}");
            _lastSearchType = DefaultEnvironmentType;
        }

        return _lastSearchedPreset;
    }

    public void WriteDataToLog(ContentLibrary? content = null)
    {
        var preset = CurrentPreset();
        var build = BuildInfo.Load(content)?.BuildNumber.ToString() ?? "unknown";
        Log.Build = build;
        Log.Info("Current Version = : " + Device.Version);
        Log.Info("BuildNumber: " + build);
        Log.Info("Selected Environment = : " + DefaultEnvironmentType);
        Log.Info("EnableFakeMetaService = : " + EnableFakeMetaService);
        Log.Info("DebugLauncher = : " + DebugLauncher);
        Log.Info("BotControl = : " + BotControl);
        Log.Info("AutoMM = : " + AutoMM);
        Log.Info("Video Production Mode = : " + VideoProdMode);
        Log.Info("Random Debug DropTeam = : " + RandomDebugDropTeam);
        Log.Info("Meta Server = : " + preset.MetaAddress);
        Log.Info("Etcd Address = : " + preset.EtcdAddress);
        preset.WriteSelfToLog();
    }
}

/// <summary>A setting that the program can't run with. The message says where it stands and what is wrong with it.</summary>
public sealed class SettingsException(string field, string mistake) : Exception($"launchsettings.asset: {field} {mistake}.");
