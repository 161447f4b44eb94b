namespace Backend.Matches;

/// <summary>
/// Knows who has got many matches already, by the network that he comes from. Newcomers play alone at first, so that one who makes up
/// players by the hundred could fill all match servers: while those are short of room, his crowd comes after everybody else.
/// </summary>
internal sealed class Crowds(TimeProvider time)
{
    /// <summary>Matches. A school gets on with so many, and a match lasts some minutes.</summary>
    public static readonly Rate Share = new(100, 0.4);

    private const string Key = "network";

    private readonly Allowances _matches = new(Share, time);

    /// <summary>Says where a search comes from to whatever it leads to, in other processes too.</summary>
    public static void Name(string? network) => RequestContext.Set(Key, network ?? "");

    /// <summary>Null where that says nothing.</summary>
    public static string? FindNetwork() => RequestContext.Get(Key) is string { Length: > 0 } network ? network : null;

    public bool HasShare(string? network) => network is not null && _matches.Of(network).IsOver;

    /// <summary>Those who meet share the cost of their match.</summary>
    public void Note(IReadOnlyCollection<Search> players)
    {
        foreach (var player in players)
        {
            if (player.Network is { } network) _matches.Of(network).Spend(1.0 / players.Count);
        }
    }
}
