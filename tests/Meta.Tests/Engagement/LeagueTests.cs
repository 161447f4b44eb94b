using Tharn.Meta.Commands;

namespace Tharn.Meta.Tests;

public class LeagueTests
{
    private static readonly DateTimeOffset Now = new(2030, 1, 7, 10, 0, 0, TimeSpan.Zero);

    [Fact]
    public void ARatingStaysWithinItsBoundsAndRemembersItsBest()
    {
        var league = new TestPlayer(Content().Set("league/rating_max", 500)).Live.Profile.League;
        league.Rating = new LeagueRating(480);
        Assert.Equal(530, league.ModifyRatingWith(new LeagueRatingImpact(50)).Value);
        Assert.Equal((500, 500, "gold"), (league.Rating.Value, league.RatingMax.Value, league.MaxGroup.Value.Value));
        league.ModifyRatingWith(new LeagueRatingImpact(-900));
        Assert.Equal((0, 500), (league.Rating.Value, league.RatingMax.Value));
        Assert.Equal(("bronze", "gold"), (league.Group.Id.Value, league.MaxGroup.Value.Value));
        league.ResetRating(Now, new LeagueRating(200), withPlayerNotification: true);
        Assert.Equal((200, 200, true, Now), (league.Rating.Value, league.RatingMax.Value, league.ResetRatingFlag, league.InitAt.Value));
    }

    [Fact]
    public void ALeagueThatAsksForFewerBattlesGivesTheChestThatIsEarned()
    {
        var content = new TestCatalog().With("bronze", ("game_result_reward_rating", "30,10,-15"))
            .Item("silver", "league", ("rating", 30), ("ui_bonus_soft", 10), ("ui_bonus_hard", 0))
            .Without("chest_2")
            .Item("chest_1", "battlechest", ("league", "bronze"), ("step", 1), ("BattlesCount", 3), ("LootboxID", "regular_gift"))
            .Item("chest_silver", "battlechest", ("league", "silver"), ("step", 1), ("BattlesCount", 1), ("LootboxID", "regular_gift"));
        using var game = new TestGame(content);
        var player = game.SignIn();
        game.Finish(player, "match", PlayedMatch.Win(game.View(player)));
        Assert.Equal((1, "silver"), (game.View(player).BattleChest.ChestsCount, game.View(player).BattleChest.GetChestLeague(1).Value));

        // Its league has left the catalog, and the chest is opened as one of the player's own.
        game.Catalog = new TestCatalog().Raw();
        game.Send(player, Command.OpenBattleChest());
        Assert.Equal(0, game.View(player).BattleChest.ChestsCount);
    }

    [Fact]
    public void ChestsComeByBattlesAndAreOpenedOneByOne()
    {
        using var game = new TestGame(Content());
        var analytics = new TestPlayer(Content());
        var state = game.SignIn();
        var money = game.View(state).Wallet.Soft;
        game.Change(state, player =>
        {
            var chest = player.BattleChest;
            chest.RegisterBattle(analytics);
            chest.RegisterBattle(analytics);
            Assert.Equal((1, 2, 1, 1), (chest.ChestsCount, chest.Step, chest.BattlesPlayed, chest.BattlesToReceiveChest));
            chest.RegisterBattle(analytics);
            chest.RegisterBattle(analytics);
            Assert.Equal((2, true), (chest.ChestsCount, chest.IsFinished));
        });

        // Chests that wait outlive the row that they come from.
        Assert.Equal(TimeSpan.FromHours(1), game.View(state).BattleChest.TimeTillReset(game.UtcNow.AddHours(23)));
        game.UtcNow += TimeSpan.FromHours(24);
        game.Send(state, Command.OpenBattleChest());
        game.Send(state, Command.OpenBattleChest());
        Assert.Throws<TharnException>(() => game.Send(state, Command.OpenBattleChest()));
        var after = game.View(state);
        Assert.Equal((1, 0, 0), (after.BattleChest.Step, after.BattleChest.BattlesPlayed, after.BattleChest.ChestsCount));
        Assert.Equal(money + 200, after.Wallet.Soft);
    }

    [Theory]
    [InlineData("silver", "rating", 300, "League groups with duplicated rating 300 was found")]
    [InlineData("bronze", "rating", 50, "League groups should have first group which rating started from 0 but 50 was found")]
    [InlineData("silver", "spawn_type/lives/weight", 1, "should has attribute 'spawn_type/tokens/weight'.")]
    [InlineData("silver", "game_result_reward_soft", "5,x", "'x' is not an integer value")]
    [InlineData("chest_2", "step", 3, "Broken sequence. Missed value: 2")]
    [InlineData("chest_2", "BattlesCount", 0, "BattlesCount should be positive integer value")]
    public void AMistakeInALeagueOrChestIsNamed(string item, string attribute, object value, string message)
    {
        var content = Content().With(item, (attribute, value is int number ? number : (string)value));
        var error = Assert.Single(TharnCatalog.CreateWithValidation(content.Raw(), false).Errors);
        Assert.EndsWith(message, error.ErrorMessage);
    }

    private static TestCatalog Content() => new TestCatalog()
        .Item("silver", "league", ("rating", 100), ("ui_bonus_soft", 0), ("ui_bonus_hard", 0))
        .Item("gold", "league", ("rating", 300), ("ui_bonus_soft", 0), ("ui_bonus_hard", 0));
}
