using System.Security.Cryptography;
using System.Text;
using Engine;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.PushNotification;
using Nexarch.Protocol;
using Nexarch.Sandbox;
using Session.Analytics;
using Session.Models;
using Session.Preferences;
using Tharn.Common.Logger;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Startup;

namespace Session;

/// <summary>What a client is and where it belongs.</summary>
/// <param name="Installation">Keeps who this client is; a bot has its own, which it forgets.</param>
public sealed record ClientSettings(BackendLink Backend, StoredPreferences Installation, ITime Time)
{
    /// <summary>The player's choices; null for those of the installation.</summary>
    public PrefsDataProvider? Preferences { get; init; }

    /// <summary>What a new player wants to be called; empty for a name that the backend gives.</summary>
    public string PlayerName { get; init; } = "";

    public LaunchSettings? Launch { get; init; }

    public IAnalyticsService? Analytics { get; init; }

    public IPlatformSignIn? Platform { get; init; }

    public Func<string> Language { get; init; } = static () => "English";

    /// <summary>The address for messages to this installation; empty for none.</summary>
    public Func<string> PushToken { get; init; } = static () => "";

    /// <summary>Developers ask for the map that they work on.</summary>
    public string PreferredMap { get; init; } = "";

    /// <summary>Of game servers that no backend stands behind.</summary>
    public int GamePort { get; init; }

    /// <summary>The address of the only one that the player goes to, whatever the backend; null for those that the backend names.</summary>
    public string? MatchServer { get; init; }

    /// <summary>Called for each catalog that comes, before anybody signs in.</summary>
    public Action<ICatalog>? CatalogReceived { get; init; }

    /// <summary>Measures the way to the regions; null where there is but one.</summary>
    public RegionPings? Pings { get; init; }
}

/// <summary>
/// A player's client without its picture: signed in at a backend, on the way into a match, or in one. The game in its window, load bots and
/// tests all stand on it. Update <see cref="Model"/> once a frame.
/// </summary>
public sealed class ClientSession : IDisposable
{
    private const string DefaultLobby = "tharnfall";

    /// <summary>So long the end waits for a backend that doesn't answer.</summary>
    internal static readonly TimeSpan Farewell = TimeSpan.FromSeconds(1);

    private readonly IMetaContext _context;
    private readonly ApplicationModelServices _services;

    /// <param name="settings">One session's alone.</param>
    /// <param name="createGameplay">Makes what plays the matches; it may look at the session's other halves.</param>
    public ClientSession(ClientSettings settings, Func<ClientSession, IGameplayModel> createGameplay)
    {
        var storage = new PrefsStorage(settings.Installation);
        SignIn = SignInDataWrapper.Load(storage, settings.Backend.Name);
        settings.Analytics?.SendAppLaunchFunnelEvent(AppLaunchFunnelEvent.ApplicationStart, SignIn.AuthOnStartMode);
        Preferences = settings.Preferences ?? new PrefsDataProvider(storage, Device.Version);
        var secret = new PrefsStringProperty(
            settings.Installation, "DeviceKey", RandomNumberGenerator.GetHexString(32, lowercase: true)).Value;
        DeviceId = Convert.ToHexStringLower(HKDF.DeriveKey(
            HashAlgorithmName.SHA256, Encoding.UTF8.GetBytes(secret), 16,
            info: Encoding.UTF8.GetBytes(settings.MatchServer ?? settings.Backend.Name)));
        _context = settings.Launch is { EnableFakeMetaService: true }
            ? new LocalMetaContext(settings.Backend.CatalogStorage ?? NullCatalogPartsStorage.Instance)
            : new MetaContext(settings.Backend, DeviceId);
        var authenticator = new Authenticator(
            _context, new FactorProvider(SignIn, settings.Platform), SignIn, settings.Analytics, settings.PlayerName)
        {
            DescribeDevice = () => settings.PushToken() is { Length: > 0 } token
                ? new ProfileAttributes(new PushTokenId(PushTokenType.Firebase, token), new Locale(settings.Language()))
                : null,
        };
        var launch = settings.Launch;
        var preset = launch?.CurrentPreset();
        Meta = new MetaModel(new MetaServices(_context, authenticator, SignIn, settings.Time)
        {
            Analytics = settings.Analytics,
            HasOwnBackend = settings.Backend is EmbeddedBackend,
            Language = settings.Language,
            LobbyId = preset is { LobbyIdForMatchmaking: { Length: > 0 } lobby } ? lobby : DefaultLobby,
            ProxyAddress = preset is { UseMetaProxy: true } ? preset.MetaProxyAddress : "",
            Environment = launch?.DefaultEnvironmentType ?? default,
            BuildNumber = (uint)Device.BuildNumber,
            SignedIn = Preferences.LoadPlayer,
            Account = () => Preferences.AccountData,
            CatalogReceived = settings.CatalogReceived,
            IsCatalogCashed = () => settings.Backend.CatalogStorage is CatalogStorage { IsCatalogCashed: true },
            PingRegions = (pings, catalog) =>
            {
                settings.Pings?.Init(pings, catalog);
                settings.Pings?.PingRegions();
            },
        });
        Gameplay = createGameplay(this);
        _services = new ApplicationModelServices(
            Gameplay, new GameServerRequestModel(preset?.HttpPortForGameServer ?? 0), Meta, settings.Time,
            new PrefsPlayerIdProvider(settings.Installation), settings.GamePort)
        {
            Analytics = settings.Analytics, PreferredMapForMM = settings.PreferredMap,
        };
        Model = new ApplicationModel(new ApplicationModelStateFactory(_services));
    }

    /// <summary>
    /// By which a match server knows this installation's player again. No other client ever gets it, and each backend gets one of its own,
    /// as does a match server without one: whoever runs it could else take the player's place at all others.
    /// </summary>
    public string DeviceId { get; }

    public PrefsDataProvider Preferences { get; }

    public ISignInData SignIn { get; }

    /// <summary>Asked for with every search; empty for any map.</summary>
    public string PreferredMap { get => _services.PreferredMapForMM; set => _services.PreferredMapForMM = value; }

    public IMetaModel Meta { get; }

    public IGameplayModel Gameplay { get; }

    public ApplicationModel Model { get; }

    public void Dispose()
    {
        Log.Info("The session ends.");
        Gameplay.Disconnect();
        // Otherwise his friends would wait for him until the backend misses him.
        if (Meta.Squad is { } squad) Task.WaitAny([squad.LeaveAsync()], Farewell);
        _context.Dispose();
    }
}
