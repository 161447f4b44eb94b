namespace Backend.Matches;

/// <summary>
/// Friends who search with one ticket: they are matched together or not at all. A ticket is good for one match, and whoever calls off ends
/// it for all.
/// </summary>
/// <param name="searches">Everybody who waits for a match.</param>
/// <param name="games">Those who have one, and may still lose it.</param>
internal sealed class SquadSearches(IReadOnlyDictionary<string, Search> searches, IReadOnlyDictionary<string, OpenGame> games)
{
    /// <summary>
    /// Friends hear of the search one after the other, and slow links take their time. After that somebody is missing, and the others are
    /// told: nobody fights without the friends that he came with.
    /// </summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(15);

    /// <summary>Who is to come, by their tickets, until they hear of their match.</summary>
    private readonly Dictionary<string, Expected> _expected = [];

    public bool IsNobodyExpected => _expected.Count == 0;

    public void Expect(string ticket, IEnumerable<string> members, DateTime now) => _expected[ticket] = new([.. members], now);

    /// <summary>Whoever comes alone needs no ticket.</summary>
    public bool Accepts(string ticket) => ticket.Length == 0 || _expected.ContainsKey(ticket);

    /// <summary>From now on nobody can search with it.</summary>
    public void End(string ticket) => _expected.Remove(ticket);

    /// <summary>The player and his friends, as far as they have come.</summary>
    public IEnumerable<Search> FindAllWith(Search player) => player.Ticket.Length == 0 ? [player] : FindAllWith(player.Ticket);

    public IEnumerable<Search> FindAllWith(string ticket) =>
        searches.Values.Concat(games.Values.SelectMany(game => game.Players)).Where(player => player.Ticket == ticket);

    /// <summary>Whether all are there who were to come with the player, and each of them may play.</summary>
    public bool IsComplete(Search player, Predicate<Search> mayPlay)
    {
        if (player.Ticket.Length == 0) return IsReady(player.PlayerId);
        return _expected.TryGetValue(player.Ticket, out var squad) && squad.Members.All(IsReady)
            && FindAllWith(player.Ticket).All(friend => IsReady(friend.PlayerId));

        bool IsReady(string playerId) =>
            searches.TryGetValue(playerId, out var friend) && friend.Ticket == player.Ticket && mayPlay(friend);
    }

    /// <summary>Tickets with which somebody should have come long ago.</summary>
    public IEnumerable<string> FindForsaken(DateTime now) => _expected
        .Where(squad => now - squad.Value.Since > Patience
            && squad.Value.Members.Except(FindAllWith(squad.Key).Select(friend => friend.PlayerId)).Any())
        .Select(squad => squad.Key);

    private sealed record Expected(string[] Members, DateTime Since);
}
