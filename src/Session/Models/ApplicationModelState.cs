using Engine;
using Nexarch.Domain.Model.Game;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Session.Models;

/// <summary>
/// Base of the states of the client's model: each answers for the time that it is the current one. A state overrides what it can
/// do; the rest does nothing.
/// </summary>
public abstract class ApplicationModelState(ApplicationModelStateFactory? factory = null)
    : GenericContext.State<ApplicationModelState>, IApplicationModel, IModelOperations, IDisposable
{
    public abstract ApplicationState State { get; }

    public virtual string ServerAddress => "";

    public virtual string GameId => "";

    public virtual uint ClientId => 0;

    public virtual string UpdateURL => "";

    public virtual GameState? InterpolatedState => null;

    public virtual GameStateModel? GameStateModel => null;

    public virtual float NormalizedInterpolationTime => 0;

    public IMetaData? MetaData => factory?.Services.Meta;

    public virtual bool GameNotFound => factory?.Services.Gameplay.GameWasNotFoundOnLastGameConnection ?? false;

    public virtual bool IsHeldBack => false;

    public virtual bool GamePlayConnectionLost => false;

    public virtual ILocalGameplay? LocalGameplay => factory?.Services.Gameplay.LocalGameplay;

    public bool IsRewarded => GameId.Length > 0 && GameId == factory?.FoundGameId
        && LocalGameplay is not { IsLocalGame: true, LocalGameplayStatistic.Statistics: null };

    public IGameServerRequestModel GameServerRequestModel =>
        LocalGameplay is { IsLocalGame: true } local ? local.LocalGameRequestModel! : Services.Requests;

    protected ApplicationModelStateFactory Factory =>
        factory ?? throw new InvalidOperationException($"{GetType().Name} stands on no services.");

    protected ApplicationModelServices Services => Factory.Services;

    public virtual void Connect(string serverAddress, string gameId, string playerName)
    {
    }

    public virtual void Reconnect()
    {
    }

    public virtual void CreateAndConnect(string serverAddress, string playerName)
    {
    }

    public virtual void StartLocalGame(string playerName)
    {
    }

    public virtual void Disconnect()
    {
    }

    public virtual void SetInput(Sample frame)
    {
    }

    public virtual void SelectTharn(SpawnRequest request)
    {
    }

    public virtual void StartGameSearching()
    {
    }

    public virtual void StartSquadGameSearching(string ticketId)
    {
    }

    public virtual void FinishGameSearching()
    {
    }

    public virtual Task<GameResult?> GetMatchResultAsync(string gameId) =>
        Task.FromException<GameResult?>(new InvalidOperationException($"Get result doesn't work in {State}"));

    public virtual Task<GameResult?> SaveMatchResultAsync(LocalGameplayStatistic localGameplayStatistic) =>
        Task.FromException<GameResult?>(new InvalidOperationException($"SaveMatchResultAsync doesn't work in {State}"));

    /// <summary>Once a frame, between the view state's two looks at it.</summary>
    public virtual void Update(TimeData timeData)
    {
    }

    /// <summary>When the program ends.</summary>
    public virtual void Dispose()
    {
        if (factory is not null) SetNewState(factory.CreateDisposedApplicationState());
    }

    /// <summary>Nobody else tells a player who leaves a match on a server what it brings without him.</summary>
    protected void AskForResult()
    {
        if (IsRewarded && LocalGameplay is not { IsLocalGame: true }) _ = Services.Meta.GetMatchResultAsync(GameId);
    }

    /// <summary>A frame of all models that this one stands on.</summary>
    protected void StepModels(TimeData timeData)
    {
        AnrProfiler.Sample("meta_update");
        Services.Meta.Update(timeData);
        AnrProfiler.Sample("gameplay_update");
        Services.Gameplay.Update(timeData);
        AnrProfiler.Sample("cheat_update");
        GameServerRequestModel.Update();
    }
}
