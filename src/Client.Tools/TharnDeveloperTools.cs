using Client.Quality;
using Engine;
using Session.Models;
using Session.Preferences;
using Tharn.Common.Logger;
using VX.NativeConsole;

namespace Client.Tools;

/// <summary>The client's developer switches in one place. It keeps nothing: each belongs to a service, and is read there.</summary>
public sealed class TharnDeveloperTools(IPrefsDataProvider preferences, IResourceProvider resources, QualityService quality)
{
    public LogTools Logs { get; } = new(resources);

    public ClearingTools Clearing { get; } = new();

    public QualityTools Quality { get; } = new(quality);

    public static void CauseNonFatalNativeError() => throw new InvalidOperationException("Crashlytics test non-fatal exception");

    public void SetMvpRateUsTrigger() => preferences.AccountData!.RateUsData.Mvp = RateUsTriggerState.Activated;

    public void SetByPlaceRateUsTrigger() => preferences.AccountData!.RateUsData.PlaceInTeam = RateUsTriggerState.Activated;

    /// <summary>Offers all of it in the developers' menu.</summary>
    public void RegisterCheats()
    {
        Add("Rate us", ("As the best", SetMvpRateUsTrigger), ("By place", SetByPlaceRateUsTrigger));
        Add("Logs", ("Throw", CauseNonFatalNativeError), ("Resources", Logs.LogDumpOfResourceSystem), ("Send the server's", Logs.UploadGameServerLog),
            ("Send this one", Logs.UploadCurrentSessionLog), ("Send the last one", Logs.UploadPreviousSessionLog));
        CheatsMenu.RegisterCheat("Logs", "Network", _ => Logs.NetworkLogs = !Logs.NetworkLogs);
        Add("Clear", ("Preferences", Clearing.ClearPrefs), ("Catalogs", Clearing.ClearCatalogs));
        Add("Quality", ("Better", Quality.UpgradeQuality), ("Worse", Quality.DowngradeQuality));
        CheatsMenu.RegisterCheat("Quality", "By itself", _ => Quality.QualityPresetAutoSwitch = !Quality.QualityPresetAutoSwitch);
    }

    private static void Add(string group, params (string Name, Action Action)[] cheats)
    {
        foreach (var (name, action) in cheats) CheatsMenu.RegisterCheat(group, name, _ => action());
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

    public sealed class ClearingTools
    {
        /// <summary>Also who the player of this installation is.</summary>
        public void ClearPrefs()
        {
            Log.Info("CLEARING PREFERENCES AND (SOMETIMES) QUITING APPLICATION");
            var stored = Runtime.Current.Preferences;
            stored.DeleteAll();
            stored.Flush();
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
