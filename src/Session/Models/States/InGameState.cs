/*
 * Ties the application to a running match: queries and input go straight to the gameplay model,
 * and match results go to the meta service. Update steps the models and then looks at the gameplay
 * state to stay, go idle or connect again, while Disconnect leaves on request. Nothing is cached
 * here, so each read shows what the services hold at that moment.
 */
using Nexarch.Domain.Model.Game;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Session.Models;

/// <summary>A match is on, and the views see it through this state.</summary>
public sealed class InGameState(ApplicationModelStateFactory factory) : ApplicationModelState(factory)
{
    public override ApplicationState State => ApplicationState.InGame;

    public override uint ClientId => Services.Gameplay.ClientEntityId;

    public override string ServerAddress => Services.Gameplay.ServerAddress;

    public override string GameId => Services.Gameplay.GameId;

    public override GameState InterpolatedState => Services.Gameplay.CurrentState;

    public override GameStateModel? GameStateModel => Services.Gameplay.GameStateModel;

    public override float NormalizedInterpolationTime => Services.Gameplay.NormalizedInterpolationTime;

    public override void SetInput(Sample frame) => Services.Gameplay.SetInput(frame);

    public override void SelectTharn(SpawnRequest request) => Services.Gameplay.SelectTharn(request);

    public override Task<GameResult?> GetMatchResultAsync(string gameId) => Services.Meta.GetMatchResultAsync(gameId);

    public override Task<GameResult?> SaveMatchResultAsync(LocalGameplayStatistic localGameplayStatistic) =>
        Services.Meta.SaveGameResult(localGameplayStatistic);

    public override void Disconnect()
    {
        // This has to come before the gameplay model disconnects, because InterpolatedState is
        // read from that model. A match that has already ended skips the request.
        if (!SingletonUtils.MatchEnded(InterpolatedState)) AskForResult();
        Services.Gameplay.Disconnect();
        SetNewState(Factory.CreateIdleState());
    }

    public override void Update(TimeData timeData)
    {
        StepModels(timeData);
        // Checked after the step, so a state change during it is acted on in the same Update.
        // Values other than these two keep the match going.
        if (Services.Gameplay.State == GameplayModelState.Idle) SetNewState(Factory.CreateIdleState());
        else if (Services.Gameplay.State == GameplayModelState.Disconnected) SetNewState(Factory.CreateConnectingToGameState(false, 0));
    }

    /// <summary>The last frame may still want to see the match.</summary>
    public override void Dispose()
    {
    }
}
