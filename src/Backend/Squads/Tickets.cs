using Backend.Players;

namespace Backend.Squads;

/// <summary>A squad's ticket names the lobby that it is good for, so that whoever shows it is led to the right matchmaker.</summary>
internal static class Tickets
{
    public static string Create(string lobby) => $"{Guid.NewGuid():N}@{lobby}";

    public static string LobbyOf(string ticket) => ticket.IndexOf('@') is > 0 and var position
        ? ClientLimits.Id(ticket[(position + 1)..])
        : throw new Nexarch.Domain.Model.Matchmaking.Exceptions.MatchmakingTicketNotFound();
}
