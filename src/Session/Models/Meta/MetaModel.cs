using Engine;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.News;
using Nexarch.Domain.Model.Players;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Nexarch.Sandbox;
using Session.Preferences;
using Tharn.Common.Logger;
using Tharn.Meta;
using Tharn.Net.Gameplay;
using VX.Common.Extensions;

namespace Session.Models;

/// <summary>
/// The client's session with the backend: it connects, gets the catalog, signs in, and does all that again whenever the link is lost. What
/// it knows of the player outlives that. One for each client, to be updated once a frame.
/// </summary>
public sealed partial class MetaModel : GenericContext.State<MetaModelStateBase>, IMetaModel
{
    private readonly MetaServerClock _clock;
    private TharnCatalog? _catalog;

    /// <summary>Of the player since the last sign-in; null until he was told.</summary>
    private PlayerDataVersion? _version;
    private string _owner = "";

    /// <summary>Those that the backend has not answered yet, and what was known of the player when it was asked first.</summary>
    private readonly Dictionary<string, PlayerDataVersion?> _openReceipts = [];

    /// <summary>Matches whose end is not known yet, each with the time until which it is asked for.</summary>
    private readonly Dictionary<string, double> _openMatches = [];

    /// <summary>Ends with the next sign-in.</summary>
    private TaskCompletionSource _signedIn = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public MetaModel(MetaServices services)
    {
        Services = services;
        _clock = new MetaServerClock(() => services.Context.GetServerTime(true));
        BecomeContext();
        SetNewState(new InitMetaState(this));
    }

    public event Action? PlayerChanged;

    public MetaServices Services { get; }

    public MetaState State => Execute.State;

    public bool HasOwnBackend => Services.HasOwnBackend;

    public string PlayerId => Services.Authenticator.PlayerId;

    public TharnCatalog Catalog => _catalog ?? throw new InvalidOperationException("There is no catalog before the first sign-in.");

    public TharnPlayerSnapshot? LatestPlayerSnapshot { get; private set; }

    public DateTimeOffset MetaServerTime => _clock.Time;

    public IReadOnlyCollection<NewsItem> News { get; private set; } = [];

    public SquadSandbox? Squad { get; private set; }

    public bool AsksPlayer => Services.Authenticator.AsksPlayer;

    public string? SocialName => Services.Authenticator.SocialName;

    public bool IsNewUser => Services.Authenticator.IsNewUser;

    public IReadOnlyCollection<AuthResult.Player> PlayerAmbiguous => Execute.PlayerAmbiguous;

    public bool IsValidSinceLastRequest => Execute.IsValidSinceLastRequest;

    public string UpdateLink { get; internal set; } = "";

    public void Update(TimeData timeData)
    {
        // Over a link that has slept, and may be dead, orders would wait for 20 seconds, and then buy what a new day offers.
        if (_clock.Update(timeData) && !HasOwnBackend) Disconnect();
        Execute.Update(timeData);
    }

    public void SetPreferredToken(PreferredToken token)
    {
        Services.Authenticator.SetPreferredToken(token);
        if (Execute is AmbiguousAuthenticationMetaState state) state.Continue();
    }

    public void SignOut()
    {
        Services.Authenticator.SignOut();
        Disconnect();
        (LatestPlayerSnapshot, Squad) = (null, null);
    }

    public void Disconnect()
    {
        Log.Info("Disconnect from meta");
        Services.Context.Disconnect();
    }

    public void ApplyGcAuthenticationProblem() => (Execute as CantAuthenticateByGc)?.Continue();

    /// <summary>Somebody has signed in, perhaps another one than before.</summary>
    internal void Begin()
    {
        if (_owner != PlayerId)
        {
            LatestPlayerSnapshot = null;
            _openReceipts.Clear();
            _openMatches.Clear();
            // The program may have ended in the middle of it.
            if (Services.Account()?.OpenMatch is { Length: > 0 } match) Await(match);
        }

        (_owner, _version, Squad) = (PlayerId, null, null);
        _clock.Synchronize();
        _ = GetPlayerSnapshot(false);
        _ = GetNews(Services.Language());
        _signedIn.SetResult();
        _signedIn = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
    }

    internal bool HasCatalog(CatalogVersion version) => _catalog?.Raw.Version == version;

    /// <summary>Builds the game's view of a catalog, which takes a moment, off the main thread.</summary>
    internal async Task<TharnCatalog> TakeCatalog(ICatalog catalog)
    {
        if (HasCatalog(catalog.Version)) return _catalog!;
        var started = Services.Time.ElapsedMilliseconds;
        try
        {
            _catalog = await Task.Run(() => TharnCatalog.Create(catalog));
            Report(null);
            return _catalog;
        }
        catch (Exception exception)
        {
            Report(exception.Message);
            Services.Context.ForgetCatalog();
            throw;
        }

        void Report(string? mistake)
        {
            var figures = new Dictionary<string, object>
            {
                ["time_ms"] = Services.Time.ElapsedMilliseconds - started,
                ["success"] = mistake is null
            };
            if (mistake is not null) figures["message"] = mistake;
            Services.Analytics?.SendEvent("tech/catalog_creation", figures);
        }
    }

    /// <summary>Everything that is told of the player comes through here. An older state never replaces a newer one.</summary>
    private async Task TakePlayer(PlayerSnapshotVersioned player)
    {
        if (player.Snapshot.Profile.LastUsedCatalog.Value > Catalog.Raw.Version.Value) await UpdateCatalog();
        if (_version is not null && _version > player.Version)
        {
            Log.Warning("Received outdated snapshot. Discarding....");
            return;
        }

        _version = player.Version;
        LatestPlayerSnapshot = new TharnPlayerSnapshot(player.Snapshot, player.Version, Catalog);
        PlayerChanged.InvokeSafe();
    }

    /// <summary>
    /// The backend has published a new catalog while the player was here. With the old one he may have things that don't exist.
    /// </summary>
    private async Task UpdateCatalog()
    {
        try
        {
            await TakeCatalog(await Services.Context.GetCatalogTask());
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}
