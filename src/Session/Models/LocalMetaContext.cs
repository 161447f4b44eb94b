using Engine;
using Nexarch.Domain.Model.Game;
using Nexarch.Gateway.Client.Domain.Model;
using Session.Preferences;
using Tharn.Meta;
using Tharn.Net.Gameplay;

namespace Session.Models;

/// <summary>Plays without a backend: the player is known at once, and whoever looks for a match finds one on this machine.</summary>
/// <param name="playerName">Also the player's id.</param>
/// <param name="findGame">Says what the next match is.</param>
public sealed class LocalMetaContext(string playerName, TharnCatalog catalog, Func<LocalGameFoundResult> findGame) : IMetaModel
{
    public bool IsConnected { get; private set; }

    public MetaState State => IsConnected ? MetaState.Connected : MetaState.Connecting;

    public string PlayerId => playerName;

    public string PlayerName => playerName;

    /// <summary>Where the player's matches are counted.</summary>
    public IPrefsDataProvider? Preferences { get; init; }

    /// <summary>The record counts a match as it begins, so the latest one is left out.</summary>
    public int? GamesCount => Preferences?.AccountData is { } account ? Math.Max(account.MatchCount - 1, 0) : null;

    public TharnCatalog Catalog => catalog;

    public int CatalogVersion => 0;

    public string UpdateLink => "";

    public TharnPlayerSnapshot? LatestPlayerSnapshot => null;

    public DateTimeOffset MetaServerTime => DateTimeOffset.UtcNow;

    /// <summary>Connects, which takes no time and never fails.</summary>
    public void Update(TimeData timeData) => IsConnected = true;

    public void Disconnect() => IsConnected = false;

    public Task<IFindGameResult?> FindGameAsync(TimeSpan waitTime, string mapPreference) => Task.FromResult<IFindGameResult?>(findGame());

    public Task<IFindGameResult?> FindSquadGameAsync(TimeSpan waitTime, string ticketId) => FindGameAsync(waitTime, "");

    public Task StopFindingGameAsync() => Task.CompletedTask;

    public Task<GameResult?> GetMatchResultAsync(string gameId) => Task.FromResult<GameResult?>(null);

    public Task<GameResult?> SaveGameResult(LocalGameplayStatistic statistic) => Task.FromResult<GameResult?>(null);

    public Task<MetaResponse> GetPlayerSnapshot(bool reloadFromServer) => Task.FromResult(MetaResponse.Failure);

    public Task<MetaResponse> ReceiveBattleResultVideoAdBonus(string battleId, string placement) => Task.FromResult(MetaResponse.Failure);

    public IAsyncResult<TharnCatalog> GetNewestCatalog() => AsyncResult<TharnCatalog>.Completed(catalog);
}
