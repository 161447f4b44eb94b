namespace Backend.Matches;

/// <summary>Who runs a match.</summary>
/// <param name="Reporter">The address of the match server, or the player whose own process it is.</param>
/// <param name="Id">The name that the match server gave itself; empty for a player.</param>
/// <param name="Host">Where players connect to; empty for a player.</param>
internal sealed record GameHost(string Reporter, string Id = "", string Host = "", int Port = 0)
{
    private const string PlayerPrefix = "player:";

    public bool IsPlayer => Id.Length == 0;

    /// <summary>
    /// A player's match is reported by that player alone. A match server may come back from another address, and only listed ones are
    /// heard.
    /// </summary>
    public bool CanReport(string reporter) =>
        IsPlayer ? reporter == Reporter : !reporter.StartsWith(PlayerPrefix, StringComparison.Ordinal);

    public static GameHost OfPlayer(string playerId) => new(PlayerPrefix + playerId);

    public static GameHost Parse(string text) =>
        text.Split(' ') is [var reporter, var id, var host, var port] ? new(reporter, id, host, int.Parse(port)) : new(text);

    public override string ToString() => IsPlayer ? Reporter : $"{Reporter} {Id} {Host} {Port}";
}
