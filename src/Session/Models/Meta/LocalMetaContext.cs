using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Game;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.News;
using Nexarch.Domain.Model.Players;
using Nexarch.Gateway.Client.Domain.Model;
using Nexarch.Gateway.Client.Domain.Model.Auth;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Ephemeral;
using Nexarch.Protocol;
using Nexarch.Sandbox;

namespace Session.Models;

/// <summary>
/// Stands for the link where there is no backend at all: it connects at once and has the catalog that the device has kept, but nobody plays
/// on it, since there is no player. Whoever plays alone has an <see cref="EmbeddedBackend"/>.
/// </summary>
public sealed class LocalMetaContext(ICatalogPartsStorage catalogStorage) : IMetaContext
{
    public bool IsConnected { get; private set; }

    public void SetProxyAddress(string address, int port)
    {
    }

    public void SetCatalogFromCdn(bool value)
    {
    }

    public void Initialize()
    {
    }

    public void Disconnect() => IsConnected = false;

    public Task ConnectAsync()
    {
        IsConnected = true;
        return Task.CompletedTask;
    }

    /// <summary>Always the same player, of whom nothing is known.</summary>
    public Task<IAuthResult> Auth(Factors factors, string playerName, ProfileAttributes? profileAttributes)
    {
        var nobody = EphemeralPlayer.Create(Catalog.Empty, InventorySnapshot.Empty).CreateSnapshot();
        var transaction = new Transaction(PlayerDataVersion.Initial, PlayerDataVersion.Initial, DateTime.UtcNow, [], ReadonlyBundle.Empty);
        return Task.FromResult<IAuthResult>(new AuthResult.Authenticated(
            new PlayerId("0123456789"), PlayerDataVersion.Initial, nobody, transaction, factors, new BoundFactors(default, false, false)));
    }

    public Task<IFindGameResult> FindGame(
        TimeSpan waitTime, string lobbyId, IEnumerable<KeyValuePair<string, long>> serverPings, string mapPreference) =>
            Refuse<IFindGameResult>();

    public Task<IFindGameResult> FindSquadGame(TimeSpan waitTime, string ticketId, IEnumerable<KeyValuePair<string, long>> serverPings) =>
        Refuse<IFindGameResult>();

    public Task CancelFindGame() => Task.CompletedTask;

    public Task<ICatalog> GetCatalogTask() => Task.Run<ICatalog>(() => Catalog.FromParts(catalogStorage.LoadAll()));

    public void ForgetCatalog()
    {
    }

    public Task<DateTimeOffset> GetServerTime(bool withReload) => Task.FromResult(DateTimeOffset.UtcNow);

    public Task<IReadOnlyCollection<NewsItem>> GetNewsTask(string locale) => Refuse<IReadOnlyCollection<NewsItem>>();

    public Task<PlayerSnapshotVersioned> GetPlayerSnapshot(bool reloadFromServer) => Refuse<PlayerSnapshotVersioned>();

    public Task<SandboxCommandExecutionResult> Execute(ICommand command, TransactionId id) => Refuse<SandboxCommandExecutionResult>();

    public Task<GameResult> GetMatchResultAsync(string gameId) => Refuse<GameResult>();

    public Task<GameResult> SaveGameResult(string gameId, IReadOnlyDictionary<PlayerId, PlayerSnapshot> participants, object statistics) =>
        Refuse<GameResult>();

    public Task<SandboxHandleReceiptResult> HandleReceiptAsync(string receipt) => Refuse<SandboxHandleReceiptResult>();

    public Task<SquadSandbox> CreateAndJoinSquad(string lobbyId) => Refuse<SquadSandbox>();

    public Task<SquadSandbox> JoinSquad(string squadId, string lobbyId) => Refuse<SquadSandbox>();

    public Task<SquadSandbox> GetSquad(string squadId) => Refuse<SquadSandbox>();

    public void Dispose()
    {
    }

    private static Task<T> Refuse<T>() => Task.FromException<T>(new NexarchException("There is no backend."));
}
