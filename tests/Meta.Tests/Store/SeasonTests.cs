/*
 * Follows a player through battle pass seasons: points, levels, rewards, the paid pass, and the
 * change from one season to the next. A test signs a player in, sends commands or store purchases,
 * and then moves the clock or swaps the game's catalog to see what the next command makes of the
 * stored progress. The numbers rest on the season in StoreContent, whose levels are reached at
 * 100, 250 and 450 points in total. A season that has ended is kept while it still holds a reward
 * to collect, so several tests collect before or after moving the clock on purpose.
 */
using Nexarch.Infrastructure;
using Nexarch.Persistence;
using Nexarch.Sandbox;
using Tharn.Meta.Commands;

namespace Tharn.Meta.Tests;

public class SeasonTests
{
    /// <summary>
    /// Shared by the tests that need no changes. With, Item, Without and the like alter the catalog
    /// they are called on, so a test that wants another content has to start from a new TestCatalog
    /// instead of this one.
    /// </summary>
    private static readonly TestCatalog OneSeason = new();

    [Fact]
    public void PointsBringLevelsAndLevelsBringTheirRewardsOnce()
    {
        using var game = new TestGame(OneSeason);
        var player = game.SignIn();
        game.Send(player, new AddBattlepassPointsCommand(120));
        var soft = game.View(player).Wallet.Soft;
        // 120 points reach level 1 only, so level 3 is refused for its level, and the premium
        // reward of level 1 because the pass is not bought.
        Assert.Throws<TharnException>(() => game.Send(player, Command.Battlepass.CollectReward(BattlepassLineKind.Regular, 3)));
        Assert.Throws<TharnException>(() => game.Send(player, Command.Battlepass.CollectReward(BattlepassLineKind.Premium, 1)));
        game.Send(player, Command.Battlepass.CollectReward(BattlepassLineKind.Regular, 1));
        // Collecting a second time is accepted but pays nothing, hence 100 soft and not 200.
        game.Send(player, Command.Battlepass.CollectReward(BattlepassLineKind.Regular, 1));
        Assert.Equal(soft + 100, game.View(player).Wallet.Soft);

        // The sum with the 120 points already there would overflow an int; the total has to stop
        // at 450, where the last level is reached.
        game.Send(player, new AddBattlepassPointsCommand(int.MaxValue));
        game.Buy(player, "season.one");
        // Without arguments the command collects all that is open on both lines: 100 soft from
        // each line at level 3, and the weapon detail of premium level 1. With the 100 collected
        // before, that makes 300.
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
        // The player has no hard currency yet, so the level can't be paid for.
        Assert.ThrowsAny<Exception>(() => game.Send(player, Command.Battlepass.BuyLevel()));
        game.Change(player, live => live.Wallet.Grant(new Money(TharnCurrency.Hard, 5000), CurrencySource.Free));
        // Level 2 begins at 250, so 120 points are lacking; at 10 hard each they cost 1200, which
        // leaves 3800 of 5000.
        game.Send(player, Command.Battlepass.BuyLevel());
        Assert.Equal((3800, 250), (game.View(player).Wallet.Hard, game.View(player).BattlepassManager.Battlepass.Value.Points));
        // From 250 to 450 there are 200 points, so 2000 hard are paid and 1800 remain. After that
        // there is no level left to buy, and the third try must not cost anything.
        game.Send(player, Command.Battlepass.BuyLevel());
        Assert.Throws<TharnException>(() => game.Send(player, Command.Battlepass.BuyLevel()));
        Assert.Equal(1800, game.View(player).Wallet.Hard);
    }

    [Fact]
    public void AFinishedSeasonWaitsForItsLastReward()
    {
        using var game = new TestGame(WithNextSeason());
        var player = game.SignIn();
        game.Send(player, new AddBattlepassPointsCommand(100));
        game.UtcNow = new DateTime(2030, 2, 2, 0, 0, 0, DateTimeKind.Utc);
        // These points come after the end of season_1 while its first reward is still open. They
        // are added to neither season: the total stays at 100, and season_2 starts at 0 later.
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

    /// <summary>Where the catalog leaves its price to the store, that of another season tells what it is worth.</summary>
    [Theory]
    [InlineData("9.99 USD", "")]
    [InlineData("", "9.99 USD")]
    public void WhatIsPaidBeforeMidnightAndArrivesAfterItIsTheNextPassThenAmber(string price, string priceOfNext)
    {
        // One of the two seasons has an empty price in each case, and the worth of the pass must
        // come out the same.
        using var game = new TestGame(
            WithNextSeason().With("season_1", ("DollarPrice", price)).With("season_2", ("DollarPrice", priceOfNext)));
        var player = game.SignIn();
        game.UtcNow = new DateTime(2030, 2, 1, 0, 1, 0, DateTimeKind.Utc);
        // A minute after season_1 ended its sku still arrives. The player has no rewards open, so
        // season_2 is the current one and gets the pass, without any hard currency.
        game.Buy(player, "season.one");
        var pass = game.View(player).BattlepassManager.Battlepass.Value;
        Assert.Equal(("season_2", true, 0), (pass.SeasonId.Value, pass.Purchased, game.View(player).Wallet.Hard));

        game.Buy(player, "season.one");
        // A pack of 100 costs 0.99, and the pass 9.99.
        Assert.Equal(1010, game.View(player).Wallet.Hard);
    }

    [Fact]
    public void WhatNobodyKnowsAnyMoreIsOnTheOperatorsListUntilItArrives()
    {
        using var game = new TestGame(new TestCatalog().Without("hard_pack"));
        var player = game.SignIn();
        // Built by hand and not with Buy, because the same purchase id has to arrive several
        // times.
        var purchase = new StoredPurchase(
            new PurchaseId("order"), Platform.ValueOf("android"), ProductId.ValueOf("pack.hard"), default, default, default, default);
        Assert.Throws<PurchaseVerificationException>(() => Bring());
        Assert.Equal(("player", "pack.hard"), (Assert.Single(game.Undelivered).PlayerId.Value, game.Undelivered[0].ProductId.Value));

        game.Catalog = new TestCatalog().Raw();
        Bring();
        // Each call has a new request id, so it is the purchase id that keeps the pack from being
        // delivered twice: 100 and its bonus of 20 are there once.
        Bring();
        Assert.Equal((120, 0), (game.View(player).Wallet.Hard, game.Undelivered.Count));

        Transaction Bring() =>
            game.Engine.HandlePurchase(player, OperationSource.ClientApi, RequestId.Generate(), purchase, ReadonlyBundle.Empty);
    }

    /// <summary>A backend with last month's content led the players into a season that is not to begin yet.</summary>
    [Fact]
    public void ASeasonThatWasLeftByMistakeGoesOnAsItWas()
    {
        using var game = new TestGame(OneSeason);
        var player = game.SignIn();
        game.Send(player, new AddBattlepassPointsCommand(120));
        game.Buy(player, "season.one");
        game.Send(player, Command.Battlepass.CollectReward());
        var right = game.Catalog;
        // The levels are items of their own with the tag season_1, so they survive the removal of
        // the season, and season_0 can use them through levels_line.
        game.Catalog = new TestCatalog().Without("season_1").Item("season_0", "battlepass_season", ("sku", "old"),
            ("start_at", "01-12-2029"), ("end_at", "01-02-2030"), ("season_number", 0), ("levels_line", "season_1")).Raw();
        game.Send(player, new AddBattlepassPointsCommand(10));
        game.Catalog = right;
        // Only these 10 points are added to the 120. Those sent under the wrong catalog went to
        // season_0, while the pass and the collected rewards of season_1 were kept.
        game.Send(player, new AddBattlepassPointsCommand(10));
        var pass = game.View(player).BattlepassManager.Battlepass.Value;
        Assert.Equal(("season_1", 130, true, false), (pass.SeasonId.Value, pass.Points, pass.Purchased, pass.HasUncollectedRewards()));
    }

    [Fact]
    public void ASeasonThatIsHeldAgainStartsFromZero()
    {
        using var game = new TestGame(WithNextSeason());
        var player = game.SignIn();
        game.Send(player, new AddBattlepassPointsCommand(120));
        game.Buy(player, "season.one");
        game.Send(player, Command.Battlepass.CollectReward());
        game.UtcNow = new DateTime(2030, 2, 2, 0, 0, 0, DateTimeKind.Utc);
        game.Send(player, new AddBattlepassPointsCommand(10));
        // The id is the same but the dates are new, which makes it another season: points, pass
        // and collected rewards of January don't count, unlike in the test above.
        game.Catalog = WithNextSeason().With("season_1", ("start_at", "01-03-2030"), ("end_at", "01-04-2030")).Raw();
        game.UtcNow = new DateTime(2030, 3, 2, 0, 0, 0, DateTimeKind.Utc);
        game.Send(player, new AddBattlepassPointsCommand(10));
        var pass = game.View(player).BattlepassManager.Battlepass.Value;
        Assert.Equal(("season_1", 10, false), (pass.SeasonId.Value, pass.Points, pass.Purchased));
    }

    [Fact]
    public void NobodyBuysThePassOfAFinishedSeasonForAmber()
    {
        // The offer has to last from January into February, hence the 90 days.
        using var game = new TestGame(WithNextSeason().Content("pass", "pass_1", "battlepass", "bp_premium")
            .Offer("pass_offer", ("CurrencyAmount", 10), ("CurrencyName", "hard"), ("Content", "pass"), ("duration", "90d")));
        var player = game.SignIn();
        game.Send(player, new AddBattlepassPointsCommand(100));
        game.Change(player, live => live.Wallet.Grant(new Money(TharnCurrency.Hard, 10), CurrencySource.Free));
        game.UtcNow = new DateTime(2030, 2, 2, 0, 0, 0, DateTimeKind.Utc);
        // The open reward of level 1 still holds the player in season_1. The refusal must leave
        // the 10 hard untouched, as they are just enough for the purchase below.
        Assert.Throws<TharnException>(() => game.Send(player, Command.ReceiveOfferViaCurrency(ProductId.ValueOf("pass_offer"))));
        game.Send(player, Command.Battlepass.CollectReward());
        game.Send(player, Command.ReceiveOfferViaCurrency(ProductId.ValueOf("pass_offer")));
        Assert.True(game.View(player).BattlepassManager.Battlepass.Value.Purchased);
    }

    /// <summary>The first level needed 100 points before.</summary>
    [Theory]
    [InlineData(60, 50, 1, 60)]
    [InlineData(150, 200, 1, 200)]
    public void AChangeOfLevelsTakesNoLevelAway(int points, int newPoints, int level, int newTotal)
    {
        using var game = new TestGame(OneSeason);
        game.Send(game.SignIn(), new AddBattlepassPointsCommand(points));
        // With 60 points the player had no level, and a first level at 50 now gives one. With 150
        // the player had level 1, so when it comes to need 200, the points are raised to 200 and
        // the level stays.
        game.Catalog = new TestCatalog().With("season_1_1", ("points", newPoints)).Raw();
        var player = game.SignIn();
        game.Send(player, Command.DisableTutorial());
        var battlepass = game.View(player).BattlepassManager.Battlepass.Value;
        Assert.Equal((level, newTotal), (battlepass.Level.Value, battlepass.Points));
    }

    /// <summary>
    /// Begins on the day when season_1 ends, which is not an overlap, and borrows its levels. It
    /// has no dollar price of its own.
    /// </summary>
    private static TestCatalog WithNextSeason() => new TestCatalog().Item("season_2", "battlepass_season", ("sku", "two"),
        ("start_at", "01-02-2030"), ("end_at", "01-03-2030"), ("season_number", 2), ("levels_line", "season_1"));
}
