using Client.Analytics;
using Client.Content;
using Client.Lobby;
using Client.PromoVideos;
using Client.Purchases;
using Client.Startup;
using Client.Support;
using Client.Texts;
using Client.VideoAds;
using Engine;
using Nexarch.Sandbox;
using Session.Analytics;
using Session.Models;
using Session.Preferences;
using Tharn.Common.Logger;
using Tharn.Meta;
using Tharn.Startup;
using VX.Ads;
using VX.Auth;
using VX.IAP;
using VX.IntegrationsManager.Core;
using VX.NativeServices;
using VX.Video;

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
    private readonly LocalSupport _support;
    private readonly LocalEvents _events;
    private readonly JniDispatcher _services;
    private readonly LocalAds _mediation;
    private readonly Crashlytics _crashes;
    private readonly string _appKey;
    private readonly bool _hasPublisherVideos;
    private readonly OstrelService _publisher;
    private readonly Tallyo _tallyo;
    private readonly LocalDevice _machine;
    private readonly LocalNotifications _notifications;
    private readonly LocalAccounts _accounts;
    private readonly PlatformManagement _platform;
    private readonly VideoPlugin _videos;
    private readonly LowMemoryReport _lowMemory;
    private readonly PaymentAttribution _payments;

    /// <param name="folder">Null for a player whom nobody remembers.</param>
    /// <param name="card">Stands for films.</param>
    /// <param name="authored">Has the settings and the texts of what is asked first.</param>
    public PlayedDevice(
        Runtime runtime, ISheet sheet, IVideoCard card, string? folder, ContentLibrary authored, IPrefsDataProvider preferences)
    {
        (_sheet, _folder) = (sheet, folder);
        var launch = new LaunchSettingsCombiner(authored.Load<LaunchSettings>("launchsettings.asset")).LaunchSettings;
        var preset = launch.CurrentPreset();
        var questions = (preset.AsksForAge ? DeviceQuestions.Age : 0) | (preset.AsksForAgreement ? DeviceQuestions.Agreement : 0)
            | (preset.AsksForPurposes ? DeviceQuestions.Purposes : 0);
        var texts = FirstTexts.Load(authored, preferences.CommonData);
        var stored = folder is null ? new StoredPreferences() : runtime.Preferences;
        (_appKey, _hasPublisherVideos) = (preset.IronSourceAppKeyAndroid, preset.HasPublisherVideos);
        _bridge = new LocalBridge(runtime.MainThread);
        _events = new LocalEvents(Find("events"));
        // Not the secret by which servers know this installation.
        var key = new PrefsStringProperty(stored, "Device.Key", Guid.NewGuid().ToString("N")).Value;
        LocalAnalytics.AddTo(_bridge, _events, () => key, Find("crashes"));
        _support = LocalServices.AddTo(_bridge, sheet, runtime, Find("support.json"), Localize);
        _machine = new LocalDevice(_bridge, runtime, sheet, Localize);
        _notifications = new LocalNotifications(_bridge, _machine, stored);
        _accounts = new LocalAccounts(_bridge, sheet, folder, Localize);
        _accounts.AddTo(_bridge);
        new LocalVideos(_bridge, card).Add();
        _services = new JniDispatcher(_bridge);
        _platform = new PlatformManagement(_services, runtime);
        Try(_platform.Initialize);
        _videos = new VideoPlugin(_services);
        SceneDevice.Current = new SceneDevice(_platform, new Vibrator(_services), _videos);
        _tallyo = new Tallyo(_services, stored, runtime.MainThread);
        var attribution = new LocalAttribution(_events.Add);
        _payments = new PaymentAttribution(attribution, preset.StorePublicKey);
        Analytics = new AnalyticsService(_tallyo.TrackEvent)
        {
            Flush = _tallyo.Flush, Pay = _tallyo.TrackPayment,
            Marketing = [name => attribution.SendEvent(name, new Dictionary<string, string>()),
                name => _platform.Analytics.LogEvent(name, new Dictionary<string, object?>())],
            Machine = new Dictionary<string, string>
            {
                ["graphics_device_name"] = runtime.Graphics.DeviceName, ["graphics_device_vendor"] = runtime.Graphics.DeviceVendor,
                ["graphics_api"] = "OpenGL",
            },
        };
        _lowMemory = new LowMemoryReport(_platform, Analytics);
        _mediation = new LocalAds(sheet, Localize);
        var consent = new LocalConsent(sheet, stored, questions, Localize, _events.Add)
        {
            Country = Device.SystemCountry, FindTexts = culture => texts.FindTexts(culture),
        };
        _publisher = new OstrelService(consent, _mediation, Device.IsDebugBuild);
        Support = new ZendeskWrapper(
            new Zendesk(_services),
            authored.Load<ZendeskSettings>(ZendeskSettings.FileName).GetZendeskSettings(launch.DefaultZendeskEnvironment),
            _platform.Messaging, new ShareApi(_services), stored, _tallyo.GetDeviceKey);
        var integration = new ConfigsLoader(authored).Load<OstrelConfig>();
        var publisher = integration.SelectedConfig();
        Startup = new DeviceStartup(
            consent, _publisher, new TharnDidomiWrapper(consent, _mediation, Analytics), new AgeGate(consent, sheet, Localize, Analytics),
            _tallyo,
            preferences.CommonData, runtime.Quit)
        {
            Account = publisher?.ToAccount() ?? PublisherAccount.Missing(integration.SelectedPresetId),
            Agreement = publisher?.ToWindow(integration.UseOurGdprView ? ReadTerms(authored) : null) ?? new(),
            Preset = preset, Sheet = sheet, Platform = _platform, Support = Support, Attribution = attribution,
        };
        _crashes = new Crashlytics(_services);
        _crashes.AttachDeviceKeyWhenReady(_tallyo);
        if (folder is not null) Log.CrashReporter = this;
    }

    public AnalyticsService Analytics { get; }

    public DeviceStartup Startup { get; }

    public IAdMediation Mediation => _mediation;

    public ISupportWrapper Support { get; }

    /// <summary>By which the player's own backend knows the accounts of this machine.</summary>
    public byte[] AccountKey => _accounts.PublicKey;

    /// <summary>The address to which a server sends this installation its messages.</summary>
    public string PushToken
    {
        get
        {
            var token = "";
            Try(() => token = _platform.Messaging.DeviceToken);
            return token;
        }
    }

    /// <summary>Only the player's own backend knows the accounts of this machine, so only there can he sign in with one.</summary>
    public IPlatformSignIn CreateSignIn()
    {
        var auth = new Auth(_services);
        Try(auth.Initialize);
        return new PlatformSignIn(auth, _sheet);
    }

    public IPromoVideoPlayer CreatePromoVideos(ISoundDevice sound) => new PromoVideoPlayer(_videos, Analytics, sound);

    public PurchaseModel CreatePurchases(IMetaData metaData, IPrefsDataProvider preferences, StoreDb storeDb)
    {
        var shelf = new StoreShelf(metaData, new ScriptableStoreDb(storeDb));
        new LocalStore(_bridge, _sheet, Find("purchases.json"), shelf.Find, Localize).AddTo(_bridge);
        var service = new PurchaseService(Analytics, preferences, () => new NativeIAPService(_services));
        service.Paid += _publisher.TrackPayment;
        service.Paid += _payments.TrackPayment;
        return new PurchaseModel(new PurchaseModelStateFactory(service, service, Analytics) { Parse = Parse });

        PurchaseOperationContent? Parse(string sku, MetaResponse response) =>
            RewardParser.ParsePurchase(sku, response, metaData, out var isCompensation) is { Count: > 0 } rewards
                ? new PurchaseOperationContent(isCompensation, rewards)
                : null;
    }

    public VideoAdsProvider CreateVideoAds() => new(Analytics, () =>
    [
        (new AdsProviderIronSource(_mediation, _appKey.Length > 0 ? _appKey : AnyKey, [AdUnit.Video]), 1),
        (new AdsProviderOstrel(_hasPublisherVideos ? new() { [AdUnit.Video] = _mediation } : []), 5),
    ]);

    /// <summary>From now on questions go to those who run the player's backend.</summary>
    public void AskHelpers(IMetaData metaData) => _support.Helpers = new Operators(metaData);

    /// <summary>Whose events these are from now on.</summary>
    /// <param name="isNew">He has played for the first time.</param>
    /// <param name="catalog">Says how often this client reports that memory runs short.</param>
    public void SignedIn(string playerId, bool isNew, TharnCatalog? catalog)
    {
        _lowMemory.SetLowMemoryEvent(catalog?.LowMemoryEventTimeout.TryGetValue(out var seconds) == true ? seconds : null);
        _tallyo.Identify(playerId);
        _crashes.SetUserId(playerId);
        Try(() => Support.SetUserIdentity(playerId));
        if (!_publisher.Initialized) return;
        if (isNew) _publisher.TrackRegistration(playerId);
        else _publisher.TrackLogin(playerId);
    }

    /// <summary>Events say how far their player was.</summary>
    public void Know(TharnPlayerSnapshot player) => _tallyo.AttachProperties(new Dictionary<string, object?>
    {
        ["player_snapshot_version"] = player.Version.Value, ["battle_count"] = player.Profile.BattleStatistics.GamesCount,
    });

    void ICrashReporter.RecordCustomException(string name, string reason, string? stackTrace) =>
        _crashes.RecordCustomException(name, reason, stackTrace);

    void ICrashReporter.SetProperty(string key, object value) => _crashes.SetProperty(key, value);

    public void Dispose()
    {
        if (Log.CrashReporter == this) Log.CrashReporter = null;
        SceneDevice.Current = null;
        _videos.Dispose();
        _notifications.Dispose();
        _machine.Dispose();
        _tallyo.Dispose();
        _services.Dispose();
        _accounts.Dispose();
        _bridge.Dispose();
        _events.Dispose();
    }

    /// <summary>A service that fails costs the player what it is for, and not the game.</summary>
    private static void Try(Action call)
    {
        try
        {
            call();
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    /// <summary>As the game shows them: each paragraph for itself.</summary>
    private static string ReadTerms(ContentLibrary authored) =>
        authored.Load<GdprConfig>(GdprConfig.FileName).DefaultGdprAgreement.Text!.Text.TrimEnd()
        .Replace("|", "\n\n", StringComparison.Ordinal);

    private static string Localize(string key) => LocalizationWrapper.Localize(key);

    private string? Find(string file) => _folder is null ? null : Path.Combine(_folder, file);

    private sealed class Operators(IMetaData metaData) : IHelpers
    {
        public async Task<bool> Ask(string id, string subject, string text) => (await metaData.AskOperators(id, subject, text)).IsSuccess;

        public IEnumerable<string> FindAnswers(string id) => metaData.LatestPlayerSnapshot is { } player
            ? PlayerRequests.FindAnswers(player.Raw.Profile.Attributes, id)
            : [];
    }
}
