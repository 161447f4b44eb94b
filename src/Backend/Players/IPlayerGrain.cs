namespace Backend.Players;

/// <summary>A player, wherever they live. Calls speak in bytes of the protocol, since the game's objects can't leave a process.</summary>
public interface IPlayerGrain : IGrainWithStringKey
{
    /// <summary>Takes an encoded Request and gives its Response. What the rules forbid is a Response too.</summary>
    Task<byte[]> Answer(byte[] request);

    /// <summary>Carries out an operator's order. Order and answer are JSON.</summary>
    Task<string> Obey(string order);

    /// <summary>Runs a background task, once for each time at which it is due.</summary>
    Task RunTask(string taskId, long dueAt);

    /// <summary>Gives the player what a match brought them, once.</summary>
    /// <param name="game">The match as it was found.</param>
    Task SaveGameResult(byte[] game, string statisticsType, string statisticsJson);
}
