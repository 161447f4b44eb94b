using Engine;
using Nexarch.Gateway.Client.Domain.Model;
using Tharn.Meta.Model;
using Tharn.Net.Gameplay;

namespace Client.Models;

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

    /// <summary>For matches that need a newer catalog than the client has.</summary>
    IAsyncResult<TharnCatalog> GetNewestCatalog();
}

/// <summary>Plays without a backend: the player is known at once, and whoever looks for a match finds one on this machine.</summary>
/// <param name="playerName">Also the player's id.</param>
/// <param name="findGame">Says what the next match is.</param>
public sealed class LocalMetaModel(string playerName, TharnCatalog catalog, Func<LocalGameFoundResult> findGame) : IMetaModel
{
    public MetaState State => MetaState.Connected;

    public string PlayerId => playerName;

    public string PlayerName => playerName;

    public int? GamesCount => null;

    public TharnCatalog Catalog => catalog;

    public int CatalogVersion => 0;

    public string UpdateLink => "";

    public void Update(TimeData timeData)
    {
    }

    public void Disconnect()
    {
    }

    public Task<IFindGameResult?> FindGameAsync(TimeSpan waitTime, string mapPreference) => Task.FromResult<IFindGameResult?>(findGame());

    public Task<IFindGameResult?> FindSquadGameAsync(TimeSpan waitTime, string ticketId) => FindGameAsync(waitTime, "");

    public Task StopFindingGameAsync() => Task.CompletedTask;

    public IAsyncResult<TharnCatalog> GetNewestCatalog() => AsyncResult<TharnCatalog>.Completed(catalog);
}
