using Engine;
using Nexarch.Gateway.Client.Domain.Model;
using Tharn.Net.Gameplay;

namespace Session.Models;

/// <summary>The client's own state machine, from the backend over the search into a match and back. One for each client.</summary>
public sealed class ApplicationModel : GenericContext.State<ApplicationModelState>
{
    public ApplicationModel(ApplicationModelStateFactory factory)
    {
        BecomeContext();
        SetNewState(factory.CreateConnectingToMetaState());
    }
}

/// <summary>What the states of the client's model stand on.</summary>
/// <param name="GamePort">Of game servers whose address names no port.</param>
public sealed record ApplicationModelServices(
    IGameplayModel Gameplay, IGameServerRequestModel Requests, IMetaModel Meta, ITime Time, IPlayerIdProvider IdProvider, int GamePort)
{
    public IAnalyticsService? Analytics { get; init; }

    /// <summary>Developers ask for the map that they work on.</summary>
    public string PreferredMapForMM { get; set; } = "";
}

/// <summary>Makes the states of the client's model, a new one for each change.</summary>
public sealed class ApplicationModelStateFactory(ApplicationModelServices services)
{
    public ApplicationModelServices Services => services;

    /// <summary>The match that the backend has found last.</summary>
    public string? FoundGameId { get; set; }

    public ApplicationModelState CreateConnectingToMetaState() => new ConnectingToMetaState(this);

    public ApplicationModelState CreateIdleState() => new IdleState(this);

    public ApplicationModelState CreateGameSearchingState(Task<IFindGameResult> findTask) => new GameSearchingState(this, findTask);

    public ApplicationModelState CreateSquadGameSearchingState(Task<IFindGameResult> findTask, string ticketId) =>
        new SquadGameSearchingState(this, findTask, ticketId);

    /// <param name="fromGameSearching">The match was found by a search, whose result is still to be counted.</param>
    /// <param name="gameSearchingTime">Milliseconds.</param>
    public ApplicationModelState CreateConnectingToGameState(bool fromGameSearching, long gameSearchingTime) =>
        new ConnectingToGameState(this, fromGameSearching, gameSearchingTime);

    public ApplicationModelState CreateInGameState() => new InGameState(this);

    public ApplicationModelState CreateVersionIsObsoleteState() => new VersionIsObsoleteState(this);

    public ApplicationModelState CreateDisposedApplicationState() => new DisposedApplicationState(this);
}
