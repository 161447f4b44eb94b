using Client.Startup;
using Session.Models;

namespace Client.Battle;

/// <summary>The battle ends in its own way, which disconnects.</summary>
public sealed class InBattleGameplayDisconnectionFlow(IBattleStateFactory battleStateFactory, IBattleStateSetter stateSetter)
    : IGameplayDisconnectionFlow
{
    public void Disconnect(IModelOperations modelOperations) => stateSetter.SetNewState(battleStateFactory.CreateDisposingState());
}
