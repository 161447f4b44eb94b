using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;

namespace Nexarch.Sandbox;

/// <summary>
/// Fills two teams of the same size around whoever has waited longest. After too long a wait bots take the places of those who did not
/// come.
/// </summary>
public abstract class TwoTeamsMatchmaker : IMatchmaker
{
    /// <summary>By this the engine knows a bot.</summary>
    public const string BotPrefix = "bot:";

    /// <summary>Whoever comes later in the queue has time to wait for their turn.</summary>
    private const int MaxTries = 50;

    public virtual IReadonlyBundle Heed(IReadonlyBundle said) => said;

    /// <summary>Asks everything that a match would be made by, and makes none.</summary>
    public void Check(ICatalog catalog, GameMemberPlayer player)
    {
        var searcher = new Searcher(player, TimeSpan.Zero);
        GetTeamSize(catalog, searcher);
        GetPatience(catalog, searcher);
        Fits(catalog, searcher, searcher);
        GetStrength(catalog, searcher, player);
        Reaches(catalog, searcher, ReadonlyBundle.Empty);
        GetRank(player);
        CreateAttributes(catalog, [player]);
        Describe(catalog, player);
    }

    public PlannedGame? Plan(ICatalog catalog, IReadOnlyList<Searcher> searchers, IReadonlyBundle? server)
    {
        var groups = searchers
            .GroupBy(searcher => PartyOf(searcher.Member))
            .Where(group => server is null || group.All(searcher => Reaches(catalog, searcher, server)))
            .SelectMany(group => Split(catalog, [.. group.OrderByDescending(searcher => GetRank(searcher.Member))]))
            .ToList();
        return groups.Take(MaxTries).Select(first => Plan(catalog, first, groups, server is not null))
            .FirstOrDefault(plan => plan is not null);
    }

    /// <summary>Friends share a ticket. Whoever comes alone is a party too.</summary>
    protected static string PartyOf(GameMemberPlayer player) => player.TicketId.Map(ticket => ticket.Value).GetOrElse(player.Id.Value)!;

    protected abstract int GetTeamSize(ICatalog catalog, Searcher first);

    /// <summary>How long the first one waits for people.</summary>
    protected abstract TimeSpan GetPatience(ICatalog catalog, Searcher first);

    /// <summary>Whether somebody may play with or against the first one, who grows less choosy with time.</summary>
    protected virtual bool Fits(ICatalog catalog, Searcher first, Searcher other) => true;

    /// <summary>Whether somebody may play on a match server. Friends go where all of them may.</summary>
    protected virtual bool Reaches(ICatalog catalog, Searcher searcher, IReadonlyBundle server) => true;

    /// <summary>Of several friends the match is made for the highest; among equals, for whoever searched first.</summary>
    protected virtual int GetRank(GameMemberPlayer player) => 0;

    protected abstract IReadonlyBundle CreateAttributes(ICatalog catalog, IReadOnlyList<GameMemberPlayer> players);

    /// <summary>What the match server is told of a player.</summary>
    protected virtual IReadonlyBundle Describe(ICatalog catalog, GameMemberPlayer player) => player.Attributes;

    /// <summary>How much stronger than others somebody is. Where all are alike, the teams are dealt by number alone.</summary>
    protected virtual double GetStrength(ICatalog catalog, Searcher first, GameMemberPlayer player) => 0;

    protected abstract GameMemberBot CreateBot(ICatalog catalog, PlayerId id, BotPlace place);

    /// <summary>
    /// More than a team holds would wait for ever, and everybody after them would be matched as if they had waited as long.
    /// </summary>
    private IEnumerable<List<Searcher>> Split(ICatalog catalog, List<Searcher> group) =>
        group.Count == 1 ? [group] : group.Chunk(GetTeamSize(catalog, group[0])).Select(part => part.ToList());

    private PlannedGame? Plan(ICatalog catalog, List<Searcher> firstGroup, List<List<Searcher>> groups, bool canMoreCome)
    {
        var first = firstGroup[0];
        var size = GetTeamSize(catalog, first);
        var coming = Choose(groups.OrderByDescending(group => group == firstGroup), size, group =>
            group == firstGroup || group.TrueForAll(other => Fits(catalog, first, other)));
        if (coming.Count == 0
            || (canMoreCome && coming.Sum(group => group.Count) < 2 * size && first.Waiting < GetPatience(catalog, first)))
        {
            return null;
        }

        var (own, others) = Deal(coming.ConvertAll(group => new Party(
            group.ConvertAll(searcher => searcher.Member), group.Sum(searcher => GetStrength(catalog, first, searcher.Member)))), size);
        return new(
            CreateAttributes(catalog, [.. own, .. others]),
            [CreateTeam("A", new(first, own, others, size)), CreateTeam("B", new(first, others, own, size))]);

        Team CreateTeam(string id, BotPlace place) => new(
            new TeamId(id),
            [
                .. place.Allies.Select(player =>
                    new GameMemberPlayer(player.Id, player.TicketId, player.Snapshot, Describe(catalog, player))),
                .. Enumerable.Range(place.Allies.Count, size - place.Allies.Count).Select(
                    _ => CreateBot(catalog, new PlayerId($"{BotPrefix}{Guid.NewGuid():N}"), place)),
            ]);
    }

    /// <summary>Those who come along: each group goes where there is more room.</summary>
    private static List<List<Searcher>> Choose(IEnumerable<List<Searcher>> groups, int size, Func<List<Searcher>, bool> fits)
    {
        var (one, other) = (0, 0);
        var coming = new List<List<Searcher>>();
        foreach (var group in groups)
        {
            if (Math.Min(one, other) + group.Count > size || !fits(group)) continue;
            if (one <= other) one += group.Count;
            else other += group.Count;
            coming.Add(group);
        }

        return coming;
    }

    /// <summary>
    /// Looks at every way to part those who come, and there are few enough: teams of the same size before all, then of the same strength.
    /// </summary>
    private static (List<GameMemberPlayer> Own, List<GameMemberPlayer> Others) Deal(List<Party> parties, int size)
    {
        // A bit for each party. The first one stays in its own team, the others are in it or against it.
        var best = Enumerable.Range(0, 1 << (parties.Count - 1))
            .Select(way => parties.Index().ToLookup(party => ((way << 1) >> party.Index & 1) == 0, party => party.Item))
            .Where(teams => teams[true].Sum(party => party.Players.Count) <= size && teams[false].Sum(party => party.Players.Count) <= size)
            .MinBy(teams => (
                Math.Abs(teams[true].Sum(party => party.Players.Count) - teams[false].Sum(party => party.Players.Count)),
                Math.Abs(teams[true].Sum(party => party.Strength) - teams[false].Sum(party => party.Strength))))!;
        return ([.. best[true].SelectMany(party => party.Players)], [.. best[false].SelectMany(party => party.Players)]);
    }

    /// <summary>Players who stay together.</summary>
    private sealed record Party(List<GameMemberPlayer> Players, double Strength);
}
