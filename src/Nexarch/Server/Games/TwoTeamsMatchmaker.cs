/*
 * Plans a game from those who search, or returns null while it is better to wait. Plan seats whole
 * groups first, then decides whether the game may start, and only then fills the free places with
 * bots. Subclasses supply the team size, the patience, the attributes and the bots; size and
 * patience follow the first searcher in the list.
 */
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;

namespace Nexarch.Sandbox;

/// <summary>Fills two teams of the same size. Whoever has waited too long gets bots in place of those who did not come.</summary>
public abstract class TwoTeamsMatchmaker : IMatchmaker
{
    /// <summary>By this the engine knows a bot.</summary>
    public const string BotPrefix = "bot:";

    public PlannedGame? Plan(ICatalog catalog, IReadOnlyList<Searcher> searchers, bool canMoreCome)
    {
        if (searchers.Count == 0)
        {
            return null;
        }

        var size = GetTeamSize(catalog, searchers[0]);
        List<GameMemberPlayer>[] teams = [[], []];
        // Who shares a ticket stays together, and who has none is a group alone. Groups keep the
        // order of their first searcher, so earlier ones are seated first.
        foreach (var group in searchers.GroupBy(searcher => searcher.Member.TicketId.Map(ticket => ticket.Value).GetOrElse(searcher.Member.Id.Value)))
        {
            var smaller = teams[0].Count <= teams[1].Count ? teams[0] : teams[1];
            // A group that doesn't fit the smaller team fits neither and is passed over, but later
            // ones may still fit. With size 3 and groups of 2, 2, 2 and 1, the third is left out
            // and the last joins the first team.
            if (smaller.Count + group.Count() <= size)
            {
                smaller.AddRange(group.Select(searcher => searcher.Member));
            }
        }

        var players = teams.Sum(team => team.Count);
        if (players == 0 || (players < 2 * size && canMoreCome && searchers[0].Waiting < GetPatience(catalog, searchers[0])))
        {
            return null;
        }

        var attributes = CreateAttributes(catalog, [.. teams.SelectMany(team => team)]);
        return new(attributes, [CreateTeam("A", teams[0]), CreateTeam("B", teams[1])]);

        // No team exceeds size, so the number of bots is never negative.
        Team CreateTeam(string id, List<GameMemberPlayer> members) => new(
            new TeamId(id),
            [.. members, .. Enumerable.Range(members.Count, size - members.Count).Select(_ => CreateBot(catalog, attributes, NewBotId()))]);
    }

    protected abstract int GetTeamSize(ICatalog catalog, Searcher first);

    /// <summary>How long the first one waits for people.</summary>
    protected abstract TimeSpan GetPatience(ICatalog catalog, Searcher first);

    protected abstract IReadonlyBundle CreateAttributes(ICatalog catalog, IReadOnlyList<GameMemberPlayer> players);

    protected abstract GameMemberBot CreateBot(ICatalog catalog, IReadonlyBundle gameAttributes, PlayerId id);

    private static PlayerId NewBotId() => new($"{BotPrefix}{Guid.NewGuid():N}");
}
