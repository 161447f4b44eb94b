using Nexarch.Domain.Model;
using Tharn.Meta;
using Tharn.Net;

namespace Tharn.Server.Meta;

/// <summary>A game server's link to the backend, for its main thread. Answers that take time come back to that thread.</summary>
public interface IGameMetaContext : IGameExtender
{
    bool IsConnected { get; }

    /// <summary>Players come with a match that a backend found for them. Nobody else has business here.</summary>
    bool SendsPlayers => false;

    /// <summary>Results of matches are still on their way to the backend.</summary>
    bool ResultsPending { get; }

    /// <summary>Results that the backend does not take. They are kept, and nobody need wait for them.</summary>
    int RefusedResults => 0;

    /// <summary>Without one there are no new matches.</summary>
    TharnCatalog? LastCatalog { get; }

    /// <summary>Unscaled seconds; the server sets it.</summary>
    double LastGameCreationTime { get; set; }

    void CreateApi();

    void Connect();

    void GetCatalog();

    /// <summary>From now on matches that the backend wants played appear in the list.</summary>
    void RequestGames(int gamePort, List<FullGameCreationRequest> requests, string region);

    /// <summary>Tells the backend that a match is ready for its players. False when it no longer wants it.</summary>
    Task<bool> AcceptGame(string gameId);

    void RejectGame(string gameId, string reason);

    /// <summary>Sends what everybody gets their reward by, until the backend has it. Once for each match.</summary>
    void ReportGameResults(string gameId, IEnumerable<IGameMember> players, DirezIrorodedGameStatistics statistics);

    /// <summary>Once a frame, before all else.</summary>
    void Update();

    /// <summary>Takes no more matches; results still go out.</summary>
    void OnShutdown();

    void Stop();
}
