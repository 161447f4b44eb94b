using Tharn.Net.Gameplay;

namespace Session.Models;

/// <summary>On the way into a match, for the first time or after the connection was lost; then the player is asked what to do.</summary>
public sealed class ConnectingToGameState(ApplicationModelStateFactory factory, bool fromGameSearching, long gameSearchingTime)
    : ApplicationModelState(factory)
{
    private readonly long _enterTime = factory.Services.Time.ElapsedMilliseconds;
    private bool _hasAskedForResult;

    public override ApplicationState State => ApplicationState.ConnectingToGame;

    public override string ServerAddress => Services.Gameplay.ServerAddress;

    public override string GameId => Services.Gameplay.GameId;

    public override bool GamePlayConnectionLost => Services.Gameplay.State == GameplayModelState.Disconnected;

    public override void Reconnect() => Services.Gameplay.Reconnect();

    /// <summary>The state changes once the gameplay is idle.</summary>
    public override void Disconnect()
    {
        if (!_hasAskedForResult) AskForResult();
        // The link to the backend was mostly lost with the match, and notices it last: his way back to his squad would end there.
        if (GamePlayConnectionLost && !Services.Meta.HasOwnBackend) Services.Meta.Disconnect();
        Services.Gameplay.Disconnect();
    }

    public override void Update(TimeData timeData)
    {
        StepModels(timeData);
        if (GameNotFound && !_hasAskedForResult && Factory.FoundGameId is { } match)
        {
            // It has ended while the player was away, and nobody else tells him what it has brought.
            _hasAskedForResult = true;
            _ = Services.Meta.GetMatchResultAsync(match);
        }

        if (Services.Gameplay.State == GameplayModelState.Idle)
        {
            SetNewState(Factory.CreateIdleState());
            return;
        }

        if (Services.Gameplay.State != GameplayModelState.Game) return;
        Services.Analytics?.SendMatchmakingFunnelEvent(MatchmakingFunnelEvent.ConnectedToGame, MatchmakingFunnelEvent.GameInfoReceived);
        if (fromGameSearching)
        {
            Services.Analytics?.SendMatchmakingResultEvent(
                MatchmakingOutcome.Success, GameId, Services.Time.ElapsedMilliseconds + gameSearchingTime - _enterTime,
                MatchmakingFigures.Of(Services.Meta));
        }

        SetNewState(Factory.CreateInGameState());
    }
}
