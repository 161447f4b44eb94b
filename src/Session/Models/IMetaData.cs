using Engine;
using Nexarch.Domain.Model.Game;
using Nexarch.Gateway.Client.Domain.Model;
using Tharn.Meta;
using Tharn.Net.Gameplay;

namespace Session.Models;

/// <summary>Where the client stands with the backend.</summary>
public enum MetaState
{
    Init = 0,
    Connecting = 1,
    Connected = 2,
    AuthAmbiguous = 3,
    CantAuthenticateByGc = 4,
    ObsoleteClientVersion = 5,
}

/// <summary>What the client knows of the player and the game's offers.</summary>
public interface IMetaData
{
    MetaState State { get; }

    string PlayerId { get; }

    /// <summary>Null until the backend has told it.</summary>
    string? PlayerName { get; }

    /// <summary>Matches that the player has finished so far; null where nobody counts them.</summary>
    int? GamesCount { get; }

    TharnCatalog Catalog { get; }

    int CatalogVersion { get; }

    /// <summary>Null without a backend: then nobody keeps results or pays rewards either.</summary>
    TharnPlayerSnapshot? LatestPlayerSnapshot { get; }

    DateTimeOffset MetaServerTime { get; }

    Task<MetaResponse> GetPlayerSnapshot(bool reloadFromServer);

    /// <summary>The player has watched the video after this match.</summary>
    Task<MetaResponse> ReceiveBattleResultVideoAdBonus(string battleId, string placement);

    void Disconnect();
}

/// <summary>The session with the backend, as far as the way into a match needs it.</summary>
public interface IMetaModel : IMetaData
{
    /// <summary>Where a newer version is to be had, once this one is obsolete.</summary>
    string UpdateLink { get; }

    void Update(TimeData timeData);

    /// <param name="waitTime">Since the search began.</param>
    /// <param name="mapPreference">Empty for any map.</param>
    Task<IFindGameResult?> FindGameAsync(TimeSpan waitTime, string mapPreference);

    Task<IFindGameResult?> FindSquadGameAsync(TimeSpan waitTime, string ticketId);

    Task StopFindingGameAsync();

    Task<GameResult?> GetMatchResultAsync(string gameId);

    /// <summary>Reports a match that ran on this machine.</summary>
    Task<GameResult?> SaveGameResult(LocalGameplayStatistic statistic);

    /// <summary>For matches that need a newer catalog than the client has.</summary>
    IAsyncResult<TharnCatalog> GetNewestCatalog();
}
