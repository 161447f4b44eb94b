using Client.Analytics;
using Client.Content;
using Client.Lobby;
using Client.PromoVideos;
using Client.Purchases;
using Client.Startup;
using Client.Support;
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
/// The services that the player's client has of its device: what a phone would give it stands on this machine. Servers and bots have none.
/// </summary>
public sealed class PlayedDevice : IDisposable, ICrashReporter
{
    /// <summary>For a network that asks for no key.</summary>
    private const string AnyKey = "local";

    private readonly LocalPhone _phone;
    private readonly JniDispatcher _services;
    private readonly PlatformManagement _platform;
    private readonly VideoPlugin _videos;
    private readonly Tallyo _tallyo;
    private readonly LowMemoryReport _lowMemory;
    private readonly Crashlytics _crashes;

    /// <param name="folder">Null for a player whom nobody remembers.</param>
    /// <param name="card">Stands for films.</param>
    /// <param name="authored">Has the settings and the texts of what is asked first.</param>
    public PlayedDevice(
        Runtime runtime, ISheet sheet, IVideoCard card, string? folder, ContentLibrary authored, IPrefsDataProvider preferences)
    {
        var launch = new LaunchSettingsCombiner(authored.Load<LaunchSettings>("launchsettings.asset")).LaunchSettings;
        var preset = launch.CurrentPreset();

        // The phone has to be complete before the first service, which looks for its other half there as soon as it starts.
        _phone = new LocalPhone(runtime, sheet, card, folder, preset, FirstTexts.Load(authored, preferences.CommonData));
        _services = new JniDispatcher(_phone.Bridge);
        _platform = new PlatformManagement(_services, runtime);
        Try(_platform.Initialize);
        _videos = new VideoPlugin(_services);
        SceneDevice.Current = new SceneDevice(_platform, new Vibrator(_services), _videos);

        // Statistics come before whoever asks the player something: they are told what he answers.
        _tallyo = new Tallyo(_services, _phone.Preferences, runtime.MainThread);
        Analytics = CreateAnalytics(runtime.Graphics);
        _lowMemory = new LowMemoryReport(_platform, Analytics);
        Support = new ZendeskWrapper(
            new Zendesk(_services),
            authored.Load<ZendeskSettings>(ZendeskSettings.FileName).GetZendeskSettings(launch.DefaultZendeskEnvironment),
            _platform.Messaging, new ShareApi(_services), _phone.Preferences, _tallyo.GetDeviceKey);
        Startup = CreateStartup(authored, preset, sheet, preferences.CommonData, runtime.Quit);

        // Last who reports what goes wrong, under the key by which the statistics know this installation.
        _crashes = new Crashlytics(_services);
        _crashes.AttachDeviceKeyWhenReady(_tallyo);
        if (folder is not null) Log.CrashReporter = this;
    }

    public AnalyticsService Analytics { get; }

    public DeviceStartup Startup { get; }

    public IAdMediation Mediation => _phone.Advertisements;

    public ISupportWrapper Support { get; }

    /// <summary>By which the player's own backend knows the accounts of this machine.</summary>
    public byte[] AccountKey => _phone.AccountKey;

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
        return new PlatformSignIn(auth, Startup.Sheet);
    }

    public IPromoVideoPlayer CreatePromoVideos(ISoundDevice sound) => new PromoVideoPlayer(_videos, Analytics, sound);

    public PurchaseModel CreatePurchases(IMetaData metaData, IPrefsDataProvider preferences, StoreDb storeDb)
    {
        _phone.OpenStore(new StoreShelf(metaData, new ScriptableStoreDb(storeDb)));
        var service = new PurchaseService(Analytics, preferences, () => new NativeIAPService(_services));
        service.Paid += Startup.Ostrel.TrackPayment;
        service.Paid += new PaymentAttribution(_phone.Attribution, Startup.Preset.StorePublicKey).TrackPayment;
        return new PurchaseModel(new PurchaseModelStateFactory(service, service, Analytics) { Parse = Parse });

        PurchaseOperationContent? Parse(string sku, MetaResponse response) =>
            RewardParser.ParsePurchase(sku, response, metaData, out var isCompensation) is { Count: > 0 } rewards
                ? new PurchaseOperationContent(isCompensation, rewards)
                : null;
    }

    public VideoAdsProvider CreateVideoAds()
    {
        var (preset, networks) = (Startup.Preset, _phone.Advertisements);
        var key = preset.IronSourceAppKeyAndroid is { Length: > 0 } own ? own : AnyKey;
        return new(Analytics, () =>
        [
            (new AdsProviderIronSource(networks, key, [AdUnit.Video]), 1),
            (new AdsProviderOstrel(preset.HasPublisherVideos ? new() { [AdUnit.Video] = networks } : []), 5),
        ]);
    }

    /// <summary>From now on questions go to those who run the player's backend.</summary>
    public void AskHelpers(IMetaData metaData) => _phone.Support.Helpers = new Operators(metaData);

    /// <summary>Whose events these are from now on.</summary>
    /// <param name="isNew">He has played for the first time.</param>
    /// <param name="catalog">Says how often this client reports that memory runs short.</param>
    public void SignedIn(string playerId, bool isNew, TharnCatalog? catalog)
    {
        _lowMemory.SetLowMemoryEvent(catalog?.LowMemoryEventTimeout.TryGetValue(out var seconds) == true ? seconds : null);
        _tallyo.Identify(playerId);
        _crashes.SetUserId(playerId);
        Try(() => Support.SetUserIdentity(playerId));
        var publisher = Startup.Ostrel;
        if (!publisher.Initialized) return;
        if (isNew) publisher.TrackRegistration(playerId);
        else publisher.TrackLogin(playerId);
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
        // They end what they have begun, and need the phone for it.
        _tallyo.Dispose();
        _services.Dispose();
        _phone.Dispose();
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

    private AnalyticsService CreateAnalytics(GraphicsChoices graphics) => new(_tallyo.TrackEvent)
    {
        Flush = _tallyo.Flush, Pay = _tallyo.TrackPayment,
        Marketing =
        [
            (name, isProven) =>
            {
                if (isProven) _phone.Attribution.SendEvent(name, new Dictionary<string, string>());
            },
            (name, _) => _platform.Analytics.LogEvent(name, new Dictionary<string, object?>()),
        ],
        Machine = new Dictionary<string, string>
        {
            ["graphics_device_name"] = graphics.DeviceName, ["graphics_device_vendor"] = graphics.DeviceVendor,
            ["graphics_api"] = "OpenGL",
        },
    };

    /// <summary>What the player is asked before he plays.</summary>
    private DeviceStartup CreateStartup(
        ContentLibrary authored, LaunchSettings.Preset preset, ISheet sheet, ICommonData choices, Action quit)
    {
        var (sdk, networks) = (_phone.Consent, _phone.Advertisements);
        var integration = new ConfigsLoader(authored).Load<OstrelConfig>();
        var publisher = integration.SelectedConfig();
        return new DeviceStartup(
            sdk, new OstrelService(sdk, networks, Device.IsDebugBuild), new TharnDidomiWrapper(sdk, networks, Analytics),
            new AgeGate(sdk, sheet, LocalPhone.Localize, Analytics), _tallyo, choices, quit)
        {
            Account = publisher?.ToAccount() ?? PublisherAccount.Missing(integration.SelectedPresetId),
            Agreement = publisher?.ToWindow(integration.UseOurGdprView ? ReadTerms(authored) : null) ?? new(),
            Preset = preset, Sheet = sheet, Platform = _platform, Support = Support, Attribution = _phone.Attribution,
        };
    }

    private sealed class Operators(IMetaData metaData) : IHelpers
    {
        public async Task<bool> Ask(string id, string subject, string text) => (await metaData.AskOperators(id, subject, text)).IsSuccess;

        public IEnumerable<string> FindAnswers(string id) => metaData.LatestPlayerSnapshot is { } player
            ? PlayerRequests.FindAnswers(player.Raw.Profile.Attributes, id)
            : [];
    }
}
