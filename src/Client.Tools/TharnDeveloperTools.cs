using Client.Diagnostics;
using Client.Purchases;
using Client.Quality;
using Client.Startup;
using Client.Texts;
using Client.VideoAds;
using Engine;
using Session;
using Session.Models;
using Session.Preferences;
using Tharn.Common.Logger;
using Tharn.Startup;
using VX.NativeConsole;

namespace Client.Tools;

/// <summary>The client's developer switches in one place. It keeps nothing: each belongs to a service, and is read there.</summary>
/// <param name="purchases">Null for a client that sells nothing.</param>
/// <param name="videos">Null for one without an advertising network.</param>
/// <param name="device">Null for a client without one.</param>
public sealed class TharnDeveloperTools(
    ClientSession session, OverridedSettingsMediator overrides, IResourceProvider resources, QualityService quality,
    PurchaseModelDebugSettings? purchases,
    VideoAdCheats? videos, DeviceStartup? device)
{
    private const string Stopwatch = "developer";

    private readonly MemoryLeakChecker _leaks = new(Runtime.Current);
    private bool _isTiming;

    public LaunchPresetTools LaunchPreset { get; } = new(overrides, session.SignIn);

    public MapTools Maps { get; } = new(session);

    public LogTools Logs { get; } = new(resources);

    public ClearingTools Clearing { get; } = new(session);

    public QualityTools Quality { get; } = new(quality);

    /// <summary>For tests of crash reports on devices that have something to crash; this one goes on, and the log says so.</summary>
    public static void CauseNativeCrash() => Log.Info("There is no native code to crash");

    /// <summary>For whoever tests advertisements: by which id networks know the device.</summary>
    public static void ShowAdvertisingId() => Log.Info("Advertising Id: , trackingEnabled: False, error: This device has none");

    public static void CauseNonFatalNativeError() => throw new InvalidOperationException("Crashlytics test non-fatal exception");

    /// <summary>Without it the store goes on believing that the player waits for what he has bought.</summary>
    public bool PurchaseModelConfirmPendingPurchases
    {
        get => purchases?.ConfirmPending ?? true;
        set => purchases?.ConfirmPending = value;
    }

    /// <summary>Without it the backend never hears of a purchase: it succeeds and brings nothing.</summary>
    public bool PurchaseModelSendToMeta
    {
        get => purchases?.SendToMeta ?? true;
        set => purchases?.SendToMeta = value;
    }

    /// <summary>The next lobby greets the player as somebody who has been away for long.</summary>
    public bool TutorialWelcomeBack
    {
        get => session.Preferences.CommonData.DebugData.TutorialWelcomeBack;
        set => session.Preferences.CommonData.DebugData.TutorialWelcomeBack = value;
    }

    /// <summary>What stays readable is in no table of texts.</summary>
    public bool DebugModeLocalization
    {
        get => LocalizationWrapper.Localization is Localization { IsDebugMode: true };
        set
        {
            (LocalizationWrapper.Localization as Localization)?.SetDebugMode(value);
            LocalizationWrapper.LanguageChanged();
        }
    }

    public void TestOstrelIntegration()
    {
        device?.Ostrel.TestIntegration();
        Log.Info("Check native logs");
    }

    public void TestIronSourceIntegration()
    {
        videos?.TestIntegration();
        Log.Info("Check native logs");
    }

    /// <summary>For whoever sends this installation a message. It is a secret: the clipboard has it, and the log only its end.</summary>
    public void ShowDeviceToken()
    {
        var token = device?.Platform?.Messaging.DeviceToken ?? "";
        Runtime.Current.Outside.Clipboard = token;
        Log.Info("Device Token: " + LaunchSettings.Preset.Mask(token));
    }

    public void SetMvpRateUsTrigger() => session.Preferences.AccountData!.RateUsData.Mvp = RateUsTriggerState.Activated;

    public void SetByPlaceRateUsTrigger() => session.Preferences.AccountData!.RateUsData.PlaceInTeam = RateUsTriggerState.Activated;

    /// <summary>Offers all of it in the developers' menu.</summary>
    /// <param name="maps">Their ids.</param>
    public void RegisterCheats(IEnumerable<string> maps)
    {
        CheatsMenu.RegisterCheat("Launch", "Settings", LaunchPreset.Open);
        Add("Map", ("Any", () => Maps.MapToMm = ""));
        foreach (var map in maps) Add("Map", (map, () => Maps.MapToMm = map));
        Add("Memory", ("Remember", _leaks.CollectData), ("What is new", _leaks.DumpLeaks));
        CheatsMenu.RegisterCheat(CheatsMenu.DefaultGroup, "Stopwatch", _ => ToggleStopwatch());
        if (purchases is not null)
        {
            CheatsMenu.RegisterCheat("Store", "Confirm", _ => PurchaseModelConfirmPendingPurchases = !PurchaseModelConfirmPendingPurchases);
            CheatsMenu.RegisterCheat("Store", "Deliver", _ => PurchaseModelSendToMeta = !PurchaseModelSendToMeta);
        }

        if (videos is not null)
        {
            CheatsMenu.RegisterCheat("Store", "Videos", _ => videos.IsAdsAvailable = !videos.IsAdsAvailable);
            Add("Store", ("Networks", TestIronSourceIntegration));
        }

        if (device is not null) Add("Store", ("Publisher", TestOstrelIntegration));
        // Reading it uses it up.
        Add("Player", ("Welcome back", () => TutorialWelcomeBack = true));
        CheatsMenu.RegisterCheat("Player", "Hide texts", _ => DebugModeLocalization = !DebugModeLocalization);
        if (device?.Platform is not null) Add("Player", ("Device token", ShowDeviceToken));
        Add("Rate us", ("As the best", SetMvpRateUsTrigger), ("By place", SetByPlaceRateUsTrigger));
        Add("Logs", ("Throw", CauseNonFatalNativeError), ("Resources", Logs.LogDumpOfResourceSystem),
            ("Send the server's", Logs.UploadGameServerLog),
            ("Send this one", Logs.UploadCurrentSessionLog), ("Send the last one", Logs.UploadPreviousSessionLog));
        CheatsMenu.RegisterCheat("Logs", "Network", _ => Logs.NetworkLogs = !Logs.NetworkLogs);
        Add("Clear", ("Preferences", Clearing.ClearPrefs), ("Catalogs", Clearing.ClearCatalogs), ("Who I am", Clearing.ClearInstallToken));
        Add("Quality", ("Better", Quality.UpgradeQuality), ("Worse", Quality.DowngradeQuality));
        CheatsMenu.RegisterCheat("Quality", "By itself", _ => Quality.QualityPresetAutoSwitch = !Quality.QualityPresetAutoSwitch);
    }

    /// <summary>The log tells how long it ran.</summary>
    private void ToggleStopwatch()
    {
        if (_isTiming) TimeLog.Finish(Stopwatch);
        else TimeLog.Start(Stopwatch);
        _isTiming = !_isTiming;
    }

    private static void Add(string group, params (string Name, Action Action)[] cheats)
    {
        foreach (var (name, action) in cheats) CheatsMenu.RegisterCheat(group, name, _ => action());
    }

    /// <summary>What a developer has switched on for this device. Released builds keep to the launch settings.</summary>
    public sealed class LaunchPresetTools(OverridedSettingsMediator overrides, ISignInData signIn)
    {
        /// <summary>
        /// Remembered for builds that choose their backend by it. This program takes the one that <c>--backend</c> names, or the player's
        /// own, so its menu doesn't offer it, nor <see cref="FakeMetaModel"/>.
        /// </summary>
        public LaunchSettings.EnvironmentType EnvironmentType
        {
            get => overrides.PrefsEnvProperty;
            set => SetEnv(overrides, signIn, value);
        }

        /// <summary>The client would do without a backend.</summary>
        public bool FakeMetaModel
        {
            get => overrides.EnableFakeMetaService;
            set
            {
                overrides.EnableFakeMetaService = value;
                Log.Info($"FakeMetaModel = {FakeMetaModel}");
            }
        }

        /// <summary>From the next start on the game begins with the developers' lobby.</summary>
        public bool DebugLauncher
        {
            get => overrides.DebugLauncher;
            set
            {
                overrides.DebugLauncher = value;
                Log.Info($"DebugLauncher = {DebugLauncher}");
            }
        }

        /// <summary>The client plays by itself where it can.</summary>
        public bool BotControl { get => overrides.BotControl; set => overrides.BotControl = value; }

        /// <summary>A result is left as soon as it was seen.</summary>
        public bool AutoMM { get => overrides.AutoMM; set => overrides.AutoMM = value; }

        /// <summary>The player of one environment is nobody in another.</summary>
        public static void SetEnv(OverridedSettingsMediator overrides, ISignInData signIn, LaunchSettings.EnvironmentType environment)
        {
            signIn.InstallToken = "";
            overrides.PrefsEnvProperty = environment;
            Log.Info("Restart the application");
        }

        internal void Open(DMenu parent) => DMenu.Create("Launch settings").SetParent(parent).Content(menu => menu.List(list =>
        {
            list.Toggle("Launcher", DebugLauncher, isOn => DebugLauncher = isOn);
            list.Toggle("Bot control", BotControl, isOn => BotControl = isOn);
            list.Toggle("Leave results", AutoMM, isOn => AutoMM = isOn);
        }).AlignWith(menu, 0, 60));
    }

    /// <summary>Where the next matches shall be.</summary>
    public sealed class MapTools(ClientSession session)
    {
        /// <summary>Empty for any.</summary>
        public string MapToMm { get => session.PreferredMap; set => session.PreferredMap = value; }

        public void SetMapToMm(int number) => MapToMm = $"Map{number:00}";
    }

    public sealed class LogTools(IResourceProvider resources)
    {
        private const int CurrentSession = 0;
        private const int PreviousSession = 1;

        public NativeConsoleSettings.DisplayMode LogsDisplayMode
        {
            get => NativeConsoleCheats.DisplayMode;
            set => NativeConsoleCheats.DisplayMode = value;
        }

        public bool NetworkLogs
        {
            get => Log.NetworkDebugging;
            set => Log.NetworkDebugging = value;
        }

        public void LogDumpOfResourceSystem() => Log.Info(resources.DumpState());

        public void UploadGameServerLog() => Log.UploadGameServerLog();

        public void UploadCurrentSessionLog() => Log.UploadLog(CurrentSession);

        public void UploadPreviousSessionLog() => Log.UploadLog(PreviousSession);
    }

    public sealed class ClearingTools(ClientSession session)
    {
        /// <summary>Also who the player of this installation is.</summary>
        public void ClearPrefs()
        {
            Log.Info("CLEARING PREFERENCES AND (SOMETIMES) QUITING APPLICATION");
            var stored = Runtime.Current.Preferences;
            stored.DeleteAll();
            stored.Flush();
        }

        /// <summary>The next start begins with a new player.</summary>
        public void ClearInstallToken()
        {
            Log.Info("CLEARING Install Token AND (SOMETIMES) QUITING APPLICATION");
            session.SignIn.InstallToken = "";
        }

        public void ClearCatalogs() => CatalogStorage.DeleteAll(Device.PersistentFolder);
    }

    public sealed class QualityTools(QualityService service)
    {
        public bool QualityPresetAutoSwitch
        {
            get => service.SetActivePresetAutoSwitch;
            set => service.SetActivePresetAutoSwitch = value;
        }

        public void UpgradeQuality() => service.UpgradeQuality();

        public void DowngradeQuality() => service.DowngradeQuality();
    }
}
