using Engine;
using Tharn.Sim;

namespace Tharn.Net.Gameplay;

/// <summary>What the player is at with matches. Each state takes the calls that make sense in it; all others do nothing.</summary>
public abstract class GameplayModelStateBase(GameplayModelStateFactory factory)
    : GenericContext.State<GameplayModelStateBase>(factory.Services.Analytics, "gameplay_model_state_change")
{
    public abstract GameplayModelState State { get; }

    public virtual GameStateModel? GameStateModel => null;

    public virtual GameState CurrentState => Factory.EmptyState;

    public virtual string ServerAddress => "";

    public virtual string GameId => "";

    public virtual uint ClientEntityId => 0;

    public virtual bool GameWasNotFoundOnLastGameConnection => false;

    public virtual ILocalGameplay LocalGameplay => Factory.NotLocalGameplay;

    protected GameplayModelStateFactory Factory { get; } = factory;

    public virtual void Connect(string serverAddress, int port, string gameId, string playerId, string playerName)
    {
    }

    public virtual void Reconnect()
    {
    }

    public virtual void CreateAndConnect(string serverAddress, int port, string playerId, string playerName)
    {
    }

    public virtual void StartLocalGame(string playerName)
    {
    }

    public virtual void CreateLocalGameInstance(LocalGame game)
    {
    }

    public virtual void Disconnect()
    {
    }

    public virtual void Update(TimeData time)
    {
    }

    public virtual void SetInput(Sample sample)
    {
    }

    public virtual void SelectTharn(SpawnRequest request)
    {
    }
}
