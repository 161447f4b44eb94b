using Session.Models;

namespace Client.Startup;

/// <summary>For the way into a battle.</summary>
public sealed class SimpleGameplayDisconnectionFlow : IGameplayDisconnectionFlow
{
    public void Disconnect(IModelOperations modelOperations) => modelOperations.Disconnect();
}
