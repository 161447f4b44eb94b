namespace Backend.Clients;

/// <summary>The connections of one process, as players know them wherever they live.</summary>
public interface IClientConnections : IGrainObserver
{
    /// <summary>
    /// Ends the player's. His client comes back by itself, signs in, and sees what others have done to his account; clients know no message
    /// for that.
    /// </summary>
    void End(string playerId);
}
