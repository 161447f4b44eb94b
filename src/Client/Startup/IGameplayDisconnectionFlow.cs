using Session.Models;

namespace Client.Startup;

/// <summary>What it means to leave after the connection was lost.</summary>
public interface IGameplayDisconnectionFlow
{
    void Disconnect(IModelOperations modelOperations);
}
