/*
 * Waits in the lobby for a command or a change in the models. The direct ways into a match only
 * instruct the gameplay model, and Update changes the state once that is connecting. The two
 * searches send their first request here and change the state themselves.
 */
using Tharn.Common.Logger;
using Tharn.Net.Gameplay;

namespace Session.Models;

/// <summary>In the lobby. All ways into a match begin here.</summary>
public sealed class IdleState(ApplicationModelStateFactory factory) : ApplicationModelState(factory)
{
    public override ApplicationState State => ApplicationState.Idle;

    public override string ServerAddress => Services.Gameplay.ServerAddress;

    public override string GameId => Services.Gameplay.GameId;

    public override void OnEnter() => Log.Debug($"IdleState - Catalog.Raw.Version = {Services.Meta.CatalogVersion}");

    public override void Connect(string serverAddress, string gameId, string playerName) =>
        Services.Gameplay.Connect(serverAddress, Services.GamePort, gameId, Services.IdProvider.PlayerId, playerName);

    public override void CreateAndConnect(string serverAddress, string playerName) =>
        Services.Gameplay.CreateAndConnect(serverAddress, Services.GamePort, Services.IdProvider.PlayerId, playerName);

    public override void StartLocalGame(string playerName) => Services.Gameplay.StartLocalGame(playerName);

    public override void StartGameSearching()
    {
        // The first request, hence no waiting time; the new state takes over the task and listens
        // for its answer.
        var findTask = Services.Meta.FindGameAsync(TimeSpan.Zero, Services.PreferredMapForMM);
        // Sent before the state changes, since the search's later funnel events refer to this
        // step.
        CountStart();
        SetNewState(Factory.CreateGameSearchingState(findTask));
    }

    public override void StartSquadGameSearching(string ticketId)
    {
        var findTask = Services.Meta.FindSquadGameAsync(TimeSpan.Zero, ticketId);
        CountStart();
        SetNewState(Factory.CreateSquadGameSearchingState(findTask, ticketId));
    }

    public override void Update(TimeData timeData)
    {
        StepModels(timeData);
        // Checked first, so a match on its way goes before a lost backend. False and 0 mean that
        // no search led here, so no matchmaking result is sent.
        if (Services.Gameplay.State == GameplayModelState.Connecting) SetNewState(Factory.CreateConnectingToGameState(false, 0));
        else if (Services.Meta.State != MetaState.Connected) SetNewState(Factory.CreateConnectingToMetaState());
    }

    private void CountStart() =>
        Services.Analytics?.SendMatchmakingFunnelEvent(MatchmakingFunnelEvent.MatchmakingStarted, MatchmakingFunnelEvent.Empty);
}
