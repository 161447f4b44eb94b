namespace Backend.Matches;

/// <summary>Knows who waits in one lobby, and which match servers have room.</summary>
public interface IMatchmakerGrain : IGrainWithStringKey
{
    /// <summary>
    /// How a player's search stands, as an encoded FindGameResponse. Null when the player has to introduce themselves first.
    /// </summary>
    /// <param name="member">The player as an encoded PlayerMember. Counts more than what the player said earlier, perhaps on another
    /// device.</param>
    Task<byte[]?> Find(string playerId, byte[]? member);

    Task Cancel(string playerId);

    /// <summary>These players will search with the ticket, and want to play together.</summary>
    Task ExpectSquad(string ticketId, string[] members);

    /// <summary>Takes an encoded HostGamesRequest from a match server at the address, and gives its HostGamesResponse.</summary>
    Task<byte[]> HostGames(string address, byte[] request);

    Task StopHosting(string hostId);

    /// <summary>The match can be joined. False when it isn't this host's any more.</summary>
    Task<bool> Accept(string hostId, string gameId);

    Task Reject(string hostId, string gameId);
}
