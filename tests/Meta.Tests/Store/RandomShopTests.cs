/*
 * Checks what the random shop sells, to whom and how often, using the slot from StoreContent: 300
 * soft for 20 hard, renewed every six hours. Commands go through TestGame, and the results are
 * read from a new view of the player, because a view taken earlier is not what the later asserts
 * are about.
 */
using Tharn.Meta.Commands;

namespace Tharn.Meta.Tests;

public class RandomShopTests
{
    [Fact]
    public void ASlotIsSoldOnceInEachPeriod()
    {
        using var game = new TestGame();
        var player = game.SignIn();
        game.Change(player, live => live.Wallet.Grant(new Money(TharnCurrency.Hard, 50), CurrencySource.Free));
        game.Send(player, Command.DisableTutorial());
        var soft = game.View(player).Wallet.Soft;
        game.Send(player, Command.BuyRandomShopSlot(0));
        // The second purchase in the same period neither throws nor takes money, so 50 - 20 leaves
        // 30 hard.
        game.Send(player, Command.BuyRandomShopSlot(0));
        var view = game.View(player);
        Assert.Equal((30, soft + 300), (view.Wallet.Hard, view.Wallet.Soft));
        var state = Assert.IsType<RandomShopOpenedState>(view.RandomShop.GetState(game.Now));
        Assert.True(state.Slots.Single().Purchased);
        Assert.Equal(new DateTime(2030, 1, 1, 18, 0, 0), state.NextGenerationAt.DateTime);

        // Six hours are one whole period, so slot 0 is on sale again and 30 - 20 leaves 10.
        game.UtcNow += TimeSpan.FromHours(6);
        game.Send(player, Command.DisableTutorial());
        game.Send(player, Command.BuyRandomShopSlot(0));
        Assert.Equal(10, game.View(player).Wallet.Hard);
        // The shop has a single slot, so index 1 is out of range.
        Assert.Throws<TharnException>(() => game.Send(player, Command.BuyRandomShopSlot(1)));
    }

    /// <summary>All amounts from 25 to 29 are rounded to 30.</summary>
    [Fact]
    public void AnAmountThatWasRoundedPastItsRangeIsSoldToo()
    {
        // With a step of 15, both 25 and 29 are nearest to 30, which lies above the maximum of 29.
        using var game = new TestGame(new TestCatalog().LootBox("random_soft", new LootBoxThingCurrency(
            TharnCurrency.Soft, 25, 29, 15, new DetachedBundle()
                .Set("PriceCurrency", "hard").Set("PriceAmount", 20).Set("PriceDiscount", 0).ToReadonly())));
        var player = game.SignIn();
        game.Send(player, Command.DisableTutorial());
        Assert.Equal(30, Assert.Single(game.View(player).RandomShop.GetSlots()).Thing.Amount);
    }

    [Fact]
    public void WhatAPlayersLeagueDoesNotSellIsNotShown()
    {
        // StoreContent sells this slot to bronze, and here only other leagues are named.
        using var game = new TestGame(new TestCatalog().With("random_1", ("AvailableForLeague", "gold, Silver")));
        var player = game.SignIn();
        game.Send(player, Command.DisableTutorial());
        var state = game.View(player).RandomShop.GetState(game.Now);
        Assert.Equal((true, 18), (state.IsClosed, state.TimeUpdateAt.Value.Hour));
    }
}
