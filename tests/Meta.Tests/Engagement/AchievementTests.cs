using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;
using static Tharn.Meta.DirezIrorodedGameStatistics;

namespace Tharn.Meta.Tests;

public class AchievementTests
{
    private static readonly DirezIrorodedGameRewardsConfig Rewards = DirezIrorodedGameRewardsConfig.From(
        new TestCatalog(playable: false).Raw(), DefaultGameRewardsConfig.CreateFrom(new TestCatalog(playable: false).Raw()).Value);

    [Theory]
    [InlineData(2, 1, 0, 250)]
    [InlineData(0, 0, 1, -1)]
    [InlineData(1, 0, 1, 99)]
    [InlineData(0, 0, 29, -28)]
    public void AScoreIsRoundedAtEachStep(int kills, int assists, int deaths, int score) =>
        Assert.Equal(score, DirezIrorodedGameUtils.Kda(kills, assists, deaths));

    [Fact]
    public void OfTwoWithTheMostKillsTheBetterPlayerIsPaid()
    {
        var game = Game(
            "a", Player("x", "a", kills: 5, deaths: 50), Player("y", "a", kills: 5), Player("z", "a"), Player("w", "b", kills: 7));
        Assert.DoesNotContain("top_kills", Names(game, "x"));
        Assert.Contains("top_kills", Names(game, "y"));
        Assert.Contains("place_3", Names(game, "z"));
        Assert.Equal(["participation", "best_in_team", "top_kills", "least_death"], Names(game, "w"));
    }

    [Fact]
    public void ADrawMakesTheBestOfAllTheBestPlayer()
    {
        var game = Game("", Player("x", "a", kills: 5), Player("w", "b", kills: 7));
        Assert.DoesNotContain("mvp", Names(game, "x"));
        Assert.Equal("participation", Names(game, "w")[0]);
        Assert.Contains("mvp", Names(game, "w"));
    }

    [Fact]
    public void TheHeaviestMedalsAreKept()
    {
        var best = Player("x", "a", kills: 9);
        (best.DamageToTharn, best.DamageToTowers, best.AssistsCount, best.EarnedTokensCount) = (1, 1, 1, 1);
        (best.CapturedTowersCount, best.TowerDestroyedCount, best.LongestKillStreak) = (1, 1, 9);
        Assert.Equal(
            ["win", "mvp", "best_in_team", "top_kill_streak", "top_kills", "top_damage", "top_tower_destroyer", "top_tower_damage"],
            Names(Game("a", best), "x"));
    }

    [Fact]
    public void AStoredResultReadsAsItWasWritten()
    {
        Achievement[] achievements =
        [
            new(AchievementType.LeastDeath, 2, new GameReward(0, 50, 0, 0)),
            new(AchievementType.PlaceInTeam, 2, new GameReward(-5, 0, 0, 3)) { MainRewardCurrency = TharnCurrency.Soft },
        ];
        var written = new DirezIrorodedGameSummary
        {
            Team = "a", PlaceInTeam = 3, Achievements = achievements,
            TharnExp = [new TharnExpReward(7, 1, 90, 40, 10)],
            LeagueTransition = new LeagueTransition(Option.Some(new LeagueGroupId("Gold")), default, false),
        };
        var data = written.ToBundle().ToDictionary();
        data["achievement/2/type"] = "from_the_future";
        data["achievement/0/type"] = "PLACE_IN_TEAM";
        var read = new DirezIrorodedGameSummary(new ReadonlyBundle(data, copyOnWrite: false));

        Assert.Equal(["place_3", "least_death"], read.Achievements.Select(achievement => achievement.Name));
        Assert.Equal((-5, 3, "soft"), (
            read.Achievements[0].Reward.RatingImpact.Value, MoneyUtils.GachaKey(read.Achievements[0].Reward.Money),
            read.Achievements[0].MainRewardCurrency!.Name));
        Assert.Equal(40, Assert.Single(read.TharnExp).Before);
        Assert.Equal(("gold", true), (read.LeagueTransition.OldLeague.Value.Value, read.LeagueTransition.NewLeague.IsEmpty));
        Assert.Null(read.WinnerTeam);
    }

    private static string[] Names(FinishedGame<DirezIrorodedGameStatistics> game, string player) =>
        [.. MatchAchievements.ChooseHeaviest(MatchAchievements.FindAll(new PlayerId(player), Rewards, game), Rewards)
            .OrderBy(one => one.Priority).Select(one => one.Name)];

    private static FinishedGame<DirezIrorodedGameStatistics> Game(string winner, params PlayerStatistics[] players) =>
        new(new GameId("match"), [], new DirezIrorodedGameStatistics { WinnerTeam = winner, Players = [.. players] });

    private static PlayerStatistics Player(string id, string team, int kills = 0, int deaths = 0) =>
        new() { PlayerId = id, Team = team, KillsCount = kills, DeathsCount = deaths };
}
