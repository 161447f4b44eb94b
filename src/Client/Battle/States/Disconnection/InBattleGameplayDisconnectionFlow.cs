using Client.Models;

namespace Client.Battle.States;

/// <summary>The battle ends in its own way, which disconnects.</summary>
public sealed class InBattleGameplayDisconnectionFlow(IBattleStateFactory battleStateFactory, IBattleStateSetter stateSetter)
    : IGameplayDisconnectionFlow
{
    public void Disconnect(IModelOperations modelOperations) => stateSetter.SetNewState(battleStateFactory.CreateDisposingState());
}
