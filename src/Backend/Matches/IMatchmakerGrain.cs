using Orleans.CodeGeneration;

namespace Backend.Matches;

/// <summary>Knows who waits in one lobby, and which match servers have room.</summary>
[Version(2)]
public interface IMatchmakerGrain : IGrainWithStringKey
{
    /// <summary>
    /// How a player's search stands, as an encoded Response. Null when the player has to introduce themselves first.
    /// </summary>
    /// <param name="ticket">Of the player's squad; empty for whoever searches alone.</param>
    /// <param name="member">The player as an encoded PlayerMember. Counts more than what the player said earlier, perhaps on another
    /// device.</param>
    Task<byte[]?> Find(string playerId, string ticket, byte[]? member);

    /// <summary>
    /// Ends a player's search, and with it that of all his squad. False when it is too late: his friends are on their way into the match.
    /// </summary>
    Task<bool> Cancel(string playerId);

    /// <summary>These players will search with the ticket, and want to play together.</summary>
    Task ExpectSquad(string ticketId, string[] members);

    /// <summary>Takes an encoded HostGamesRequest from a match server at the address, and gives its HostGamesResponse.</summary>
    Task<byte[]> HostGames(string address, byte[] request);

    Task StopHosting(string hostId);

    /// <summary>The match can be joined. False when it isn't this host's any more.</summary>
    Task<bool> Accept(string hostId, string gameId);

    Task Reject(string hostId, string gameId);

    /// <summary>False when all who were to play the match have changed their minds.</summary>
    Task<bool> IsWanted(string gameId);

    /// <summary>The match was played to its end.</summary>
    Task Finish(string gameId);
}
