using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;

namespace Nexarch.Sandbox;

/// <summary>Names players by the end of their ids, unless the game has a generator of its own.</summary>
public sealed class DefaultPlayerNameGenerator : IPlayerNameGenerator
{
    private const string NamePrefix = "Player ";
    private const int NameSuffixSize = 4;

    public string Generate(PlayerId playerId, ICatalog catalog) =>
        NamePrefix + playerId.Value[^Math.Min(NameSuffixSize, playerId.Value.Length)..].ToUpperInvariant();
}
