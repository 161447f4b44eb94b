using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Tharn.Meta;
using Tharn.Net;

namespace Tharn.Server.Meta;

/// <summary>For a server without a backend: accepts everything and asks for nothing.</summary>
/// <param name="catalog">With it the server makes matches for whoever comes; without it there are none.</param>
public sealed class LocalGameMetaContext(TharnCatalog? catalog = null) : IGameMetaContext
{
    public bool IsConnected => true;

    public bool ResultsPending => false;

    public TharnCatalog? LastCatalog => catalog;

    public double LastGameCreationTime { get; set; }

    public void CreateApi()
    {
    }

    public void Connect()
    {
    }

    public void GetCatalog()
    {
    }

    public void RequestGames(int gamePort, List<FullGameCreationRequest> requests, string region)
    {
    }

    public Task<bool> AcceptGame(string gameId) => Task.FromResult(true);

    public void RejectGame(string gameId, string reason)
    {
    }

    public void ReportGameResults(string gameId, IEnumerable<IGameMember> players, DirezIrorodedGameStatistics statistics)
    {
    }

    public Task<IReadOnlyList<Team>?> ExtendGame(IMetaTeams teams, IReadonlyBundle mmAttributes, string gameId) =>
        Task.FromResult<IReadOnlyList<Team>?>([]);

    public void Update()
    {
    }

    public void OnShutdown()
    {
    }

    public void Stop()
    {
    }
}
