using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Game;
using Nexarch.Domain.Model.News;
using Nexarch.Domain.Model.Players;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Nexarch.Infrastructure;
using Nexarch.Protocol;
using Nexarch.Sandbox;

namespace Session.Models;

/// <summary>The client's link to the backend, and the player's data behind it. Failures travel in the tasks.</summary>
public interface IMetaContext : IDisposable
{
    bool IsConnected { get; }

    /// <summary>Takes effect with the next <see cref="Initialize"/>; an empty address means the backend's own.</summary>
    void SetProxyAddress(string address, int port);

    /// <summary>The catalog may be downloaded elsewhere. Takes effect with the next <see cref="Initialize"/>.</summary>
    void SetCatalogFromCdn(bool value);

    /// <summary>Begins anew: nothing is connected, and no player is known.</summary>
    void Initialize();

    void Disconnect();

    Task ConnectAsync();

    /// <param name="playerName">For a new player; empty for one that the backend chooses.</param>
    Task<IAuthResult> Auth(Factors factors, string playerName, ProfileAttributes? profileAttributes);

    /// <param name="mapPreference">Empty for any map.</param>
    Task<IFindGameResult> FindGame(
        TimeSpan waitTime, string lobbyId, IEnumerable<KeyValuePair<string, long>> serverPings, string mapPreference);

    Task<IFindGameResult> FindSquadGame(TimeSpan waitTime, string ticketId, IEnumerable<KeyValuePair<string, long>> serverPings);

    Task CancelFindGame();

    /// <summary>The newest catalog that the backend has published.</summary>
    Task<ICatalog> GetCatalogTask();

    /// <summary>The catalog that came can't be read. What the device had kept of it may be to blame, so the next one comes whole.</summary>
    void ForgetCatalog();

    Task<DateTimeOffset> GetServerTime(bool withReload);

    Task<IReadOnlyCollection<NewsItem>> GetNewsTask(string locale);

    Task<PlayerSnapshotVersioned> GetPlayerSnapshot(bool reloadFromServer);

    /// <param name="id">A command that is sent again under its old one is carried out once, and answered as before.</param>
    Task<SandboxCommandExecutionResult> Execute(ICommand command, TransactionId id);

    Task<GameResult> GetMatchResultAsync(string gameId);

    Task<GameResult> SaveGameResult(string gameId, IReadOnlyDictionary<PlayerId, PlayerSnapshot> participants, object statistics);

    Task<SandboxHandleReceiptResult> HandleReceiptAsync(string receipt);

    Task<SquadSandbox> CreateAndJoinSquad(string lobbyId);

    Task<SquadSandbox> JoinSquad(string squadId, string lobbyId);

    Task<SquadSandbox> GetSquad(string squadId);
}
