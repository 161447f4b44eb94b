using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;

namespace Nexarch.Sandbox;

/// <summary>Somebody who looks for a match. Those with the same ticket play in one team.</summary>
public sealed record Searcher(GameMemberPlayer Member, TimeSpan Waiting);

/// <summary>A match as the game wants it played.</summary>
/// <param name="Attributes">What the server makes the match by, such as its map.</param>
public sealed record PlannedGame(IReadonlyBundle Attributes, IReadOnlyList<Team> Teams);

/// <summary>The game's rules for who plays with whom. The backend asks whenever a match could be hosted.</summary>
public interface IMatchmaker
{
    /// <summary>What counts of that which a client says of its player. Throws where the rules, or match servers, can't read it.</summary>
    IReadonlyBundle Heed(IReadonlyBundle said);

    /// <summary>Throws when the rules can't read what a player's client says of him. It costs next to nothing.</summary>
    void Check(ICatalog catalog, GameMemberPlayer player);

    /// <summary>Makes one match of some who search, the longest waiting come first; null while it is better to wait for more.</summary>
    /// <param name="server">What the match server says of itself; null where a player is alone with their backend.</param>
    PlannedGame? Plan(ICatalog catalog, IReadOnlyList<Searcher> searchers, IReadonlyBundle? server);
}
