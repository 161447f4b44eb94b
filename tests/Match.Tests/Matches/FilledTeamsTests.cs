using Match.Testing;
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Sandbox;
using Tharn.Meta;
using Tharn.Net;

namespace Match.Tests.Matches;

/// <summary>With whom and against whom the game's own matchmaking lets people play.</summary>
public sealed class FilledTeamsTests(ContentFixture content) : IClassFixture<ContentFixture>
{
    private const int Squad = 2;

    [Fact]
    public void TheSameTenPeopleMakeTwoTeamsOfTheSameStrength()
    {
        double[] gear = [3.9, 3.7, 3.6, 3.2, 3.1, 3.0, 2.9, 2.5, 2.4, 2.3];
        var teams = Plan([.. gear.Select((score, index) => Search($"{index}", score, ticket: index < Squad ? "friends" : null))]).Teams;
        var averages = teams.Select(team => team.Members.Average(member => gear[int.Parse(member.Id.Value)])).ToList();
        Assert.InRange(Math.Abs(averages[0] - averages[1]), 0, 0.05);

        // The two strongest are friends, and stay together.
        Assert.Contains(teams, team => team.Members.Count(member => int.Parse(member.Id.Value) < Squad) == Squad);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, -1)]
    public void BotsMakeUpForWhoNeverWinsAndForWhoAlwaysDoes(double winRate, int better)
    {
        var teams = Enumerable.Range(0, 20).Select(_ => Plan([Search("player", 3, winRate)]).Teams).ToList();
        var (allies, enemies) = (teams.Average(match => SkillOf(match[0])), teams.Average(match => SkillOf(match[1])));
        Assert.Equal(better, Math.Sign(allies - enemies));
        Assert.InRange(Math.Abs(allies - enemies), 0.5, 2);
    }

    /// <summary>
    /// One win of somebody alone must not decide his next match, and what friends win together says little at first. But where five always
    /// win, it takes the best bots to stop them.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 1, 1.2, 1.9)]
    [InlineData(5, 2, 0.8, 2, 3.3)]
    [InlineData(5, 15, 1, 3.8, 4)]
    public void AFewWinsBringLittleBetterEnemiesAndManyOfFriendsTheBest(int people, int matches, double winRate, double least, double most)
    {
        var games = content.Catalog.Raw.Settings.GetInt(MatchingConfig.BotOnlyMatchesPath, 0) + matches;
        Searcher[] friends = [.. Enumerable.Range(0, people).Select(id => Search($"{id}", 3, winRate, ticket: "friends", games: games))];
        Assert.InRange(Enumerable.Range(0, 5).Average(_ => SkillOf(Plan(friends).Teams[1])), least, most);
    }

    [Fact]
    public void BotsAreOfTheLeagueOfThosePeopleWhomTheyPlayWith()
    {
        var highest = content.Catalog.Leagues.Groups.GetGroupBy(content.Catalog.Leagues.MaxRating);
        var bots = Plan([Search("player", 3, rating: highest.RatingLeftBound, level: 20)]).Teams
            .SelectMany(team => team.Members).OfType<GameMemberBot>()
            .Select(bot => new TharnPlayerReader(content.Catalog).ReadProfile(bot.Snapshot)).ToList();
        Assert.NotEmpty(bots);
        Assert.All(bots, bot => Assert.Equal(highest.Id.Value, bot.LeagueId));
        Assert.All(bots, bot => Assert.InRange(bot.AccountLevel, 15, 25));
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 0)]
    public void TheStrongestOfSeveralFriendsDecidesTheirLeagueWhoeverSearchesFirst(int first, int second)
    {
        var highest = content.Catalog.Leagues.Groups.GetGroupBy(content.Catalog.Leagues.MaxRating);
        Searcher[] friends = [Search("new", 3, ticket: "friends"), Search("old", 3, rating: highest.RatingLeftBound, ticket: "friends")];
        var bots = Plan([friends[first], friends[second]]).Teams.SelectMany(team => team.Members).OfType<GameMemberBot>();
        Assert.All(bots, bot => Assert.Equal(highest.Id.Value, new TharnPlayerReader(content.Catalog).ReadProfile(bot.Snapshot).LeagueId));
    }

    /// <summary>The last of the first matches, and the one after it.</summary>
    [Theory]
    [InlineData(-1, 1)]
    [InlineData(0, 2)]
    public void BeginnersMeetOnlyBotsInTheirFirstMatches(int beyond, int people)
    {
        var games = content.Catalog.Raw.Settings.GetInt(MatchingConfig.BotOnlyMatchesPath, 0) + beyond;
        var match = Plan([Search("one", 3, games: games), Search("other", 3, games: games)]);
        Assert.Equal(people, match.Teams.SelectMany(team => team.Members).OfType<GameMemberPlayer>().Count());
    }

    private PlannedGame Plan(Searcher[] searchers) => new TharnMatchmaker().Plan(content.Catalog.Raw, searchers, server: null)!;

    private Searcher Search(
        string id, double gearScore, double? winRate = null, string? ticket = null, int rating = 0, int level = 1, int games = 20)
    {
        var about = new DetachedMutableBundle
        {
            [TharnMatchmakingInfoProvider.GearScoreAttr] = gearScore, [TharnMatchmakingInfoProvider.GamesCountAttr] = games,
            [TharnMatchmakingInfoProvider.LeagueRating] = rating,
        };
        if (winRate is { } rate) about[TharnMatchmakingInfoProvider.WinRateAttr] = rate;
        var kind = BotGeneratorConfig.Create(content.Catalog).Strip("Bots").StarterAllyBotDefinitions[0];
        var friends = ticket is null ? default : new TicketId(ticket).AsOption();
        var player = BotFactory.Create(content.Catalog, kind, id, standing: new BotStanding(new(rating), level));
        return new(new GameMemberPlayer(new(id), friends, player, about.ToReadonly()), TimeSpan.Zero);
    }

    private double SkillOf(Team team) => team.Members.OfType<GameMemberBot>()
        .SelectMany(bot => new TharnPlayerReader(content.Catalog).ReadDropTeam(bot.Snapshot))
        .Average(creature => content.Catalog.BotBehaviourStrategies[creature.BotBehaviour].Skill);
}
