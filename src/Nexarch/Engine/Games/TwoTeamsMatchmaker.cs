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

    public PlannedGame? Plan(ICatalog catalog, IReadOnlyList<Searcher> searchers, bool canMoreCome)
    {
        var groups = searchers
            .GroupBy(searcher => searcher.Member.TicketId.Map(ticket => ticket.Value).GetOrElse(searcher.Member.Id.Value)!)
            .SelectMany(group => Split(catalog, [.. group]))
            .ToList();
        return groups.Take(MaxTries).Select(first => Plan(catalog, first, groups, canMoreCome)).FirstOrDefault(plan => plan is not null);
    }

    protected abstract int GetTeamSize(ICatalog catalog, Searcher first);

    /// <summary>How long the first one waits for people.</summary>
    protected abstract TimeSpan GetPatience(ICatalog catalog, Searcher first);

    /// <summary>Whether somebody may play with or against the first one, who grows less choosy with time.</summary>
    protected virtual bool Fits(ICatalog catalog, Searcher first, Searcher other) => true;

    protected abstract IReadonlyBundle CreateAttributes(ICatalog catalog, IReadOnlyList<GameMemberPlayer> players);

    /// <summary>What the match server is told of a player.</summary>
    protected virtual IReadonlyBundle Describe(ICatalog catalog, GameMemberPlayer player) => player.Attributes;

    /// <param name="isAlly">Of the first one.</param>
    protected abstract GameMemberBot CreateBot(ICatalog catalog, PlayerId id, Searcher first, bool isAlly);

    /// <summary>
    /// More than a team holds would wait for ever, and everybody after them would be matched as if they had waited as long.
    /// </summary>
    private IEnumerable<List<Searcher>> Split(ICatalog catalog, List<Searcher> group) =>
        group.Count == 1 ? [group] : group.Chunk(GetTeamSize(catalog, group[0])).Select(part => part.ToList());

    private PlannedGame? Plan(ICatalog catalog, List<Searcher> firstGroup, List<List<Searcher>> groups, bool canMoreCome)
    {
        var first = firstGroup[0];
        var size = GetTeamSize(catalog, first);
        List<GameMemberPlayer>[] teams = [[], []];
        foreach (var group in groups.OrderByDescending(group => group == firstGroup))
        {
            var smaller = teams[0].Count <= teams[1].Count ? teams[0] : teams[1];
            if (smaller.Count + group.Count <= size && (group == firstGroup || group.TrueForAll(other => Fits(catalog, first, other))))
                smaller.AddRange(group.Select(searcher => searcher.Member));
        }

        if (teams[0].Count == 0 || (canMoreCome && teams.Sum(team => team.Count) < 2 * size && first.Waiting < GetPatience(catalog, first)))
            return null;

        return new(
            CreateAttributes(catalog, [.. teams.SelectMany(team => team)]),
            [CreateTeam("A", teams[0], isAlly: true), CreateTeam("B", teams[1], isAlly: false)]);

        Team CreateTeam(string id, List<GameMemberPlayer> players, bool isAlly) => new(
            new TeamId(id),
            [
                .. players.Select(player => new GameMemberPlayer(player.Id, player.TicketId, player.Snapshot, Describe(catalog, player))),
                .. Enumerable.Range(players.Count, size - players.Count).Select(
                    _ => CreateBot(catalog, new PlayerId($"{BotPrefix}{Guid.NewGuid():N}"), first, isAlly)),
            ]);
    }
}
