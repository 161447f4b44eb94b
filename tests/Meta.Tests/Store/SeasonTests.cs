using Tharn.Meta.Commands;

namespace Tharn.Meta.Tests;

public class SeasonTests
{
    private static readonly TestCatalog OneSeason = new();

    [Fact]
    public void PointsBringLevelsAndLevelsBringTheirRewardsOnce()
    {
        using var game = new TestGame(OneSeason);
        var player = game.SignIn();
        game.Send(player, new AddBattlepassPointsCommand(120));
        var soft = game.View(player).Wallet.Soft;
        Assert.Throws<TharnException>(() => game.Send(player, Command.Battlepass.CollectReward(BattlepassLineKind.Regular, 3)));
        Assert.Throws<TharnException>(() => game.Send(player, Command.Battlepass.CollectReward(BattlepassLineKind.Premium, 1)));
        game.Send(player, Command.Battlepass.CollectReward(BattlepassLineKind.Regular, 1));
        game.Send(player, Command.Battlepass.CollectReward(BattlepassLineKind.Regular, 1));
        Assert.Equal(soft + 100, game.View(player).Wallet.Soft);

        game.Send(player, new AddBattlepassPointsCommand(int.MaxValue));
        game.Buy(player, "season.one");
        game.Send(player, Command.Battlepass.CollectReward());
        var view = game.View(player);
        var battlepass = view.BattlepassManager.Battlepass.Value;
        Assert.Equal((450, 3, false), (battlepass.Points, battlepass.Level.Value, battlepass.HasUncollectedRewards()));
        Assert.Equal(soft + 300, view.Wallet.Soft);
        Assert.Contains(view.Inventory.WeaponDetails, detail => detail.Blueprint.BlueprintId.Value == "alpha_weapon_2");
    }

    [Fact]
    public void ALevelCostsThePointsThatItLacks()
    {
        using var game = new TestGame(OneSeason);
        var player = game.SignIn();
        game.Send(player, new AddBattlepassPointsCommand(130));
        Assert.ThrowsAny<Exception>(() => game.Send(player, Command.Battlepass.BuyLevel()));
        game.Change(player, live => live.Wallet.Grant(new Money(TharnCurrency.Hard, 5000), CurrencySource.Free));
        game.Send(player, Command.Battlepass.BuyLevel());
        Assert.Equal((3800, 250), (game.View(player).Wallet.Hard, game.View(player).BattlepassManager.Battlepass.Value.Points));
        game.Send(player, Command.Battlepass.BuyLevel());
        Assert.Throws<TharnException>(() => game.Send(player, Command.Battlepass.BuyLevel()));
        Assert.Equal(1800, game.View(player).Wallet.Hard);
    }

    [Fact]
    public void AFinishedSeasonWaitsForItsLastReward()
    {
        using var game = new TestGame(new TestCatalog().Item("season_2", "battlepass_season", ("sku", "two"), ("start_at", "01-02-2030"),
            ("end_at", "01-03-2030"), ("season_number", 2), ("levels_line", "season_1")));
        var player = game.SignIn();
        game.Send(player, new AddBattlepassPointsCommand(100));
        game.UtcNow = new DateTime(2030, 2, 2, 0, 0, 0, DateTimeKind.Utc);
        game.Send(player, new AddBattlepassPointsCommand(100));
        Assert.Equal(("season_1", 100), Season());
        game.Send(player, Command.Battlepass.CollectReward());
        Assert.Equal(("season_2", 0), Season());

        (string, int) Season()
        {
            var battlepass = game.View(player).BattlepassManager.Battlepass.Value;
            return (battlepass.SeasonId.Value, battlepass.Points);
        }
    }

    /// <summary>The first level needed 100 points before.</summary>
    [Theory]
    [InlineData(60, 50, 1, 60)]
    [InlineData(150, 200, 1, 200)]
    public void AChangeOfLevelsTakesNoLevelAway(int points, int newPoints, int level, int newTotal)
    {
        using var game = new TestGame(OneSeason);
        game.Send(game.SignIn(), new AddBattlepassPointsCommand(points));
        game.Catalog = new TestCatalog().With("season_1_1", ("points", newPoints)).Raw();
        var player = game.SignIn();
        game.Send(player, Command.DisableTutorial());
        var battlepass = game.View(player).BattlepassManager.Battlepass.Value;
        Assert.Equal((level, newTotal), (battlepass.Level.Value, battlepass.Points));
    }
}
