using Engine;
using Nexarch.Domain.Model.Game;
using Nexarch.Domain.Model.News;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Nexarch.Sandbox;
using Session.Preferences;
using Tharn.Meta;
using Tharn.Net.Gameplay;

namespace Session.Models;

/// <summary>Where the client stands with the backend.</summary>
public enum MetaState
{
    Init = 0,
    Connecting = 1,

    /// <summary>The player is signed in, and there is a <see cref="IMetaData.LatestPlayerSnapshot"/>.</summary>
    Connected = 2,
    AuthAmbiguous = 3,
    CantAuthenticateByGc = 4,
    ObsoleteClientVersion = 5,
}

/// <summary>
/// What the client knows of the player, and all that the player can do outside a match. One object for the whole session: hold it as long
/// as you like. The commands have names of their own in <see cref="LobbyCommands"/>.
/// </summary>
/// <remarks>
/// No task of it ever fails. Whatever went wrong, also a link that is lost, ends in an answer without success, and the player stays as he
/// was.
/// </remarks>
public interface IMetaData
{
    /// <summary>The player has changed; <see cref="LatestPlayerSnapshot"/> is new already.</summary>
    event Action? PlayerChanged;

    MetaState State { get; }

    /// <summary>The backend is this player's alone, so nobody else can do anything for him.</summary>
    bool HasOwnBackend => false;

    /// <summary>Empty before the first sign-in.</summary>
    string PlayerId { get; }

    /// <summary>The one that the backend plays by. It is there from the first sign-in on; before, this throws.</summary>
    TharnCatalog Catalog { get; }

    /// <summary>Null before the first sign-in, and after a sign-out. A lost link leaves it.</summary>
    TharnPlayerSnapshot? LatestPlayerSnapshot { get; }

    /// <summary>Null before the first sign-in.</summary>
    string? PlayerName => LatestPlayerSnapshot?.Profile.Name;

    /// <summary>Matches that the player has finished so far.</summary>
    int GamesCount => LatestPlayerSnapshot?.Profile.BattleStatistics.GamesCount ?? 0;

    /// <summary>A season is on, and the player takes part in it.</summary>
    bool BattlePassIsActive => LatestPlayerSnapshot is { } player && Catalog.BattlepassConfig.Enabled
        && player.BattlepassManager.Battlepass.TryGetValue(out var pass) && pass.IsActive(MetaServerTime);

    /// <summary>The backend's, so that nobody gains by a wrong clock. It goes on every frame.</summary>
    DateTimeOffset MetaServerTime { get; }

    /// <summary>As the backend sent them; what of them is to be shown is up to the inbox.</summary>
    IReadOnlyCollection<NewsItem> News { get; }

    /// <summary>The squad that the player is in, as of the last <see cref="UpdateSquad"/>.</summary>
    SquadSandbox? Squad { get; }

    /// <summary>The player's name at the device's own game service.</summary>
    string? SocialName { get; }

    /// <inheritdoc cref="FactorProvider.AsksPlayer"/>
    bool AsksPlayer => false;

    /// <summary>This sign-in has made the player.</summary>
    bool IsNewUser { get; }

    /// <summary>Whom the device's factors may mean, while somebody has to choose.</summary>
    IReadOnlyCollection<AuthResult.Player> PlayerAmbiguous { get; }

    /// <summary>False when the player has ordered something since the link was lost.</summary>
    bool IsValidSinceLastRequest { get; }

    /// <summary>Chooses by what the player signs in from now on.</summary>
    void SetPreferredToken(PreferredToken token);

    void SignOut();

    /// <summary>The session connects again by itself.</summary>
    void Disconnect();

    /// <summary>The player goes on without the device's game service.</summary>
    void ApplyGcAuthenticationProblem();

    /// <summary>Has the backend carry out a command.</summary>
    Task<MetaResponse> Send(ICommand command);

    /// <param name="receipt">What the store gave for a purchase.</param>
    Task<MetaResponse> HandleReceipt(string receipt);

    Task<MetaResponse> GetPlayerSnapshot(bool reloadFromServer);

    Task<MetaResponse> GetNews(string locale);

    /// <summary>Null where the backend has none.</summary>
    Task<GameResult?> GetMatchResultAsync(string gameId);

    /// <summary>Reports a match that ran on this machine. Null when it did not arrive.</summary>
    Task<GameResult?> SaveGameResult(LocalGameplayStatistic statistic);

    Task<MetaSquadResponse> CreateAndJoinSquad();

    Task<MetaSquadResponse> JoinSquad(string squadId);

    Task<MetaSquadResponse> GetSquad(string squadId);

    Task<MetaSquadResponse> LeaveSquad();

    /// <summary>Asks what has happened in the squad.</summary>
    Task<MetaSquadResponse> UpdateSquad();

    /// <summary>With the ticket the whole squad looks for a match.</summary>
    Task<MetaSquadResponse> CreateMatchmakingTicket();
}

/// <summary>The session with the backend, as far as the way into a match needs it.</summary>
public interface IMetaModel : IMetaData
{
    /// <summary>Where a newer version is to be had, once this one is obsolete.</summary>
    string UpdateLink { get; }

    int CatalogVersion => Catalog.Raw.Version.Value;

    void Update(TimeData timeData);

    /// <param name="waitTime">Since the search began.</param>
    /// <param name="mapPreference">Empty for any map.</param>
    Task<IFindGameResult> FindGameAsync(TimeSpan waitTime, string mapPreference);

    Task<IFindGameResult> FindSquadGameAsync(TimeSpan waitTime, string ticketId);

    Task StopFindingGameAsync();

    /// <summary>For matches that need a newer catalog than the client has; it is the session's from then on.</summary>
    IAsyncResult<TharnCatalog> GetNewestCatalog();
}
