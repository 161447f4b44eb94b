using Client.Content;
using Client.Lobby;
using Client.Purchases;
using Client.Startup;
using Client.Support;
using Client.Texts;
using Client.VideoAds;
using Engine;
using Session.Analytics;
using Session.Models;
using Session.Preferences;
using Tharn.Common.Logger;
using Tharn.Startup;
using VX.Ads;
using VX.IAP;
using VX.NativeServices;

namespace Tharnfall.Play;

/// <summary>
/// What a phone would give the player's client: here everything stands on this machine, asks him on one sheet and keeps its records in his
/// folder. Servers and bots have none of it.
/// </summary>
public sealed class PlayedDevice : IDisposable, ICrashReporter
{
    /// <summary>For a network that asks for no key.</summary>
    private const string AnyKey = "local";

    private readonly string? _folder;
    private readonly ISheet _sheet;
    private readonly LocalBridge _bridge;
    private readonly LocalEvents _events;
    private readonly JniDispatcher _services;
    private readonly LocalAds _mediation;
    private readonly Crashlytics _crashes;
    private readonly string _appKey;
    private readonly OstrelService _publisher;
    private readonly Tallyo _tallyo;

    /// <param name="folder">Null for a player whom nobody remembers.</param>
    /// <param name="authored">Has the settings and the texts of what is asked first.</param>
    public PlayedDevice(Runtime runtime, ISheet sheet, string? folder, ContentLibrary authored, IPrefsDataProvider preferences)
    {
        (_sheet, _folder) = (sheet, folder);
        var preset = authored.Load<LaunchSettings>("launchsettings.asset").CurrentPreset();
        var questions = (preset.AsksForAge ? DeviceQuestions.Age : 0) | (preset.AsksForAgreement ? DeviceQuestions.Agreement : 0)
            | (preset.AsksForPurposes ? DeviceQuestions.Purposes : 0);
        if (questions != DeviceQuestions.None)
        {
            LocalizationWrapper.Localization = new Localization(
                authored.Load<LocalizationSettings>(LocalizationSettings.FileName), new TextTable(authored.Load<TextAsset>(TextTable.FileName).Text),
                preferences.CommonData, Device.SystemLanguage);
        }

        var stored = folder is null ? new StoredPreferences() : runtime.Preferences;
        _appKey = preset.IronSourceAppKeyAndroid;
        _bridge = new LocalBridge(runtime.MainThread);
        _events = new LocalEvents(Find("events"));
        LocalAnalytics.AddTo(_bridge, _events, () => stored.GetString("DeviceKey"), Find("crashes"));
        LocalServices.AddTo(_bridge, sheet, runtime, Find("support.json"), Localize);
        _services = new JniDispatcher(_bridge);
        _tallyo = new Tallyo(_services, stored, runtime.MainThread);
        Analytics = new LoggedAnalytics(_tallyo.TrackEvent);
        _mediation = new LocalAds(sheet, Localize);
        var consent = new LocalConsent(sheet, stored, questions, Localize, _events.Add);
        _publisher = new OstrelService(consent, _mediation, Device.IsDebugBuild);
        Startup = new DeviceStartup(
            consent, _publisher, new TharnDidomiWrapper(consent, _mediation, Analytics), new AgeGate(consent, sheet, Localize, Analytics), _tallyo,
            preferences.CommonData, runtime.Quit)
        {
            Account = (authored.Load<OstrelConfig>(OstrelConfig.FileName).GetPreset() ?? new OstrelPreset()).ToAccount(), Preset = preset,
        };
        _crashes = new Crashlytics(_services);
        Support = new ZendeskWrapper(new Zendesk(_services), new ShareApi(_services), stored, _tallyo.GetDeviceKey);
        Support.Initialize();
        if (folder is not null) Log.CrashReporter = this;
    }

    public IClientAnalytics Analytics { get; }

    public DeviceStartup Startup { get; }

    public ISupportWrapper Support { get; }

    public PurchaseModel CreatePurchases(IMetaData metaData, IPrefsDataProvider preferences, StoreDb storeDb)
    {
        var shelf = new StoreShelf(metaData, new ScriptableStoreDb(storeDb));
        new LocalStore(_bridge, _sheet, Find("purchases.json"), shelf.Find, Localize).AddTo(_bridge);
        var service = new PurchaseService(Analytics, preferences, () => new NativeIAPService(_services));
        service.Paid += _publisher.TrackPayment;
        return new PurchaseModel(new PurchaseContext(service, metaData, Analytics, Parse));

        PurchaseOperationContent? Parse(string sku, MetaResponse response) =>
            RewardParser.ParsePurchase(sku, response, metaData, out var isCompensation) is { Count: > 0 } rewards
                ? new PurchaseOperationContent(isCompensation, rewards)
                : null;
    }

    public VideoAdsProvider CreateVideoAds() => new(Analytics, () =>
    [
        (new AdsProviderIronSource(_mediation, _appKey.Length > 0 ? _appKey : AnyKey, [AdUnit.Video]), 1),
        (new AdsProviderOstrel(new Dictionary<AdUnit, IPublisherAdvertising>()), 5),
    ]);

    /// <summary>Whose events these are from now on.</summary>
    public void SignedIn(string playerId)
    {
        _tallyo.Identify(playerId);
        _crashes.SetUserId(playerId);
        Support.SetUserIdentity(playerId);
        if (_publisher.Initialized) _publisher.TrackLogin(playerId);
    }

    void ICrashReporter.RecordCustomException(string name, string reason, string? stackTrace) =>
        _crashes.RecordCustomException(name, reason, stackTrace);

    public void Dispose()
    {
        if (Log.CrashReporter == this) Log.CrashReporter = null;
        _tallyo.Dispose();
        _services.Dispose();
        _bridge.Dispose();
        _events.Dispose();
    }

    private static string Localize(string key) => LocalizationWrapper.Localize(key);

    private string? Find(string file) => _folder is null ? null : Path.Combine(_folder, file);
}
