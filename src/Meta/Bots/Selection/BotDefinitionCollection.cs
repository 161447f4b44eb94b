namespace Tharn.Meta;

/// <summary>Kinds of bots to choose from for a match.</summary>
public sealed class BotDefinitionCollection(IEnumerable<string> names, IEnumerable<BotDefinition> definitions)
{
    private readonly BotDefinition[] _definitions = [.. definitions];

    public IReadOnlyList<string> Names { get; } = [.. names];

    /// <summary>Those for the player's rating; only if there are none, those for the gear score.</summary>
    public BotDefinitionsForGearScore FindDefinitionsFor(double gearScore, LeagueRating leagueRating, Func<BotDefinition, bool> predicate)
    {
        var fitting = _definitions
            .Where(definition => definition.SelectionStrategy.Allows(leagueRating, gearScore) && predicate(definition))
            .ToLookup(definition => definition.SelectionStrategy is BotLeagueRatingSelectionStrategy);
        BotDefinition[] chosen = [.. fitting[fitting.Contains(true)]];
        return new BotDefinitionsForGearScore(string.Concat(chosen.Select(definition => definition.Id.Value)), chosen);
    }
}

/// <summary>Kinds of bots that suit a player, under an id that is the same for the same kinds.</summary>
public sealed record BotDefinitionsForGearScore(string Id, IReadOnlyList<BotDefinition> Definitions)
{
    public static readonly BotDefinitionsForGearScore Empty = new("", []);
}
