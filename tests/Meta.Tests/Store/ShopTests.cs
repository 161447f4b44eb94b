/*
 * Checks how purchases, offers and premium time are delivered, refused, refunded and started by
 * their scripts. Real-money purchases enter through Buy, as if a store had confirmed them, while
 * offers for hard currency or videos are bought by commands that the player sends. Tests change
 * single attributes of StoreContent's catalog and compare the player's view before and after.
 * Which offers are active is worked out as commands are handled, so tests that move the clock or
 * count matches send a plain command before they look.
 */
using Tharn.Meta.Commands;

namespace Tharn.Meta.Tests;

public class ShopTests
{
    [Fact]
    public void APackIsDeliveredWhateverTheLettersOfItsSkuAndBringsItsBonusOnce()
    {
        using var game = new TestGame();
        var player = game.SignIn();
        // The catalog writes this sku as Pack.Hard. The first purchase brings 100 and a bonus of
        // 20, the second only 100, so the wallet goes from 120 to 220, and two payments of 0.99
        // make 1.98.
        game.Buy(player, "pack.hard");
        Assert.Equal(120, game.View(player).Wallet.Hard);
        game.Buy(player, "pack.hard");
        var view = game.View(player);
        Assert.Equal(220, view.Wallet.Hard);
        Assert.Equal(1.98, view.Profile.Payments.PaymentSum, 3);
    }

    [Theory]
    [InlineData("pack.hard")]
    [InlineData("offer.beta")]
    [InlineData("premium.week")]
    [InlineData("season.one")]
    public void ARefundTakesBackMoneyTimeAndPremiumLine(string sku)
    {
        using var game = new TestGame();
        var player = game.SignIn();
        game.Send(player, Command.DisableTutorial());
        // Taken after the tutorial command, so that its effects are not mistaken for those of the
        // purchase.
        var before = Belongings();
        var purchase = game.Buy(player, sku);
        Assert.NotEqual(before, Belongings());
        game.Refund(player, purchase);
        Assert.Equal(before, Belongings());

        // Records equal strings for equal belongings, which lets one comparison cover all four
        // skus. The creature and weapon detail of offer.beta are not part of it.
        string Belongings()
        {
            var view = game.View(player);
            return $"{view.Wallet.Hard} hard, {view.Wallet.Soft} soft, premium {view.Premium.IsActing(game.Now)}, "
                + $"pass {view.BattlepassManager.Battlepass.Value.Purchased}";
        }
    }

    /// <summary>Only where nothing is sold by an offer's id, that stands for the offer.</summary>
    [Fact]
    public void WhoBuysPremiumOrAPassGetsItWhateverOffersAreCalled()
    {
        // Premium and the pass now carry skus that equal the ids of two offers, apart from case.
        // The sku must win over the offer id.
        using var game = new TestGame(new TestCatalog().With("premium_7", ("sku", "Hard_Offer")).With("season_1", ("sku", "Video_Offer")));
        var player = game.SignIn();
        // No sku is called beta_offer, since that offer is sold as Offer.Beta, so here the id
        // leads to the offer.
        foreach (var sku in (string[])["hard_offer", "video_offer", "beta_offer"]) game.Buy(player, sku);
        var view = game.View(player);
        Assert.Equal((true, true), (view.Premium.IsActing(game.Now), view.BattlepassManager.Battlepass.Value.Purchased));
        Assert.Contains(view.Inventory.FindAllTharn(), tharn => tharn.BalancePrefix.Value == "beta");
    }

    /// <summary>Without a receipt the store gives nothing that has to be paid for in dollars.</summary>
    [Theory]
    [InlineData("beta_offer")]
    [InlineData("hard_pack")]
    [InlineData("pack.hard")]
    [InlineData("premium.week")]
    [InlineData("season.one")]
    public void NobodyGetsForNothingWhatCostsRealMoney(string id)
    {
        using var game = new TestGame();
        var player = game.SignIn();
        game.Send(player, Command.DisableTutorial());
        // Both ways around the store are tried, with hard currency and with a video, and with ids
        // as well as skus.
        Assert.Throws<TharnException>(() => game.Send(player, Command.ReceiveOfferViaCurrency(ProductId.ValueOf(id))));
        Assert.Throws<TharnException>(() => game.Send(player, Command.RegisterOfferAdView(ProductId.ValueOf(id))));
    }

    [Fact]
    public void AnOfferEndsWithItsLastPurchaseAndIsNotSoldBeyondIt()
    {
        // The usual condition "true" would still hold after the last purchase. This one turns
        // false once the offer is complete, so the offer does not start anew and the third
        // purchase has nothing to buy.
        using var game = new TestGame(new TestCatalog().With("hard_offer", ("ActivateCondition", "not P.IsOfferComplete('hard_offer')")));
        var player = game.SignIn();
        game.Change(player, live => live.Wallet.Grant(new Money(TharnCurrency.Hard, 100), CurrencySource.Free));
        var soft = game.View(player).Wallet.Soft;
        var buy = Command.ReceiveOfferViaCurrency(ProductId.ValueOf("hard_offer"));
        game.Send(player, buy);
        game.Send(player, buy);
        Assert.Throws<TharnException>(() => game.Send(player, buy));
        var view = game.View(player);
        // Two purchases at 30 hard leave 40 of 100 and bring 500 soft each.
        Assert.Equal((40, soft + 1000), (view.Wallet.Hard, view.Wallet.Soft));
    }

    [Fact]
    public void AnOfferForVideosGivesItsContentWithTheLastOne()
    {
        using var game = new TestGame(new TestCatalog().With("video_offer", ("ActivateCondition", "not P.IsOfferComplete('video_offer')")));
        var player = game.SignIn();
        game.Send(player, Command.DisableTutorial());
        var watch = Command.RegisterOfferAdView(ProductId.ValueOf("video_offer"));
        // Fetched before the first video, as the offer itself is needed to read the outcome from
        // each transaction, also from the one that completes it.
        var offer = game.View(player).Shop.GetOffer(ProductId.ValueOf("video_offer"));
        // The offer costs two videos, so the first only counts as progress and the second
        // delivers.
        Assert.IsType<InProgressOfferBuyResult>(offer.FromTransaction(game.Send(player, watch)));
        Assert.IsType<NormalOfferBuyResult>(offer.FromTransaction(game.Send(player, watch)));
        Assert.Throws<TharnException>(() => game.Send(player, watch));
    }

    [Fact]
    public void WhoCantUseAnOfferGetsHardCurrencyForIt()
    {
        using var game = new TestGame();
        var player = game.SignIn();
        game.Buy(player, "offer.beta");
        var view = game.View(player);
        var beta = view.Inventory.FindAllTharn().Single(tharn => tharn.BalancePrefix.Value == "beta");
        Assert.Equal(2, beta.Level);
        // The detail from the same bundle is already mounted, so the creature must have been given
        // before its weapon.
        Assert.Equal("beta_weapon_1", beta.WeaponSlots[0].Detail.Blueprint.BlueprintId.Value);
        var hard = view.Wallet.Hard;

        game.Buy(player, "offer.beta");
        view = game.View(player);
        // The creature is owned by now, so the offer's CompensationHard of 40 is paid and no
        // second beta appears.
        Assert.Equal(hard + 40, view.Wallet.Hard);
        Assert.Single(view.Inventory.FindAllTharn(), tharn => tharn.BalancePrefix.Value == "beta");
    }

    /// <summary>Also where it comes for another slot than that which holds it already.</summary>
    [Theory]
    [InlineData("ram/beta")]
    [InlineData("ram/beta/slot=2")]
    public void AnAbilityThatIsGivenIsKnownEvenToAYoungCreature(string ability)
    {
        // The ability asks for level 3 and the bundle brings beta at level 2, so it is the gift
        // and not the level that unlocks it. Single also makes sure that the ability is not held
        // twice.
        using var game = new TestGame(new TestCatalog().With("ram_base", ("required_tharn_level", 3))
            .With("beta_as2", ("coming_soon", false)).Content("beta_bundle", "beta_bundle_ability", "ability", ability));
        var player = game.SignIn();
        game.Buy(player, "offer.beta");
        var beta = game.View(player).Inventory.FindAllTharn().Single(tharn => tharn.BalancePrefix.Value == "beta");
        Assert.Equal((2, true), (beta.Level, beta.Abilities.Single().Lock.IsUnlocked));
    }

    [Fact]
    public void OffersBeginEndAndBeginAgainAsTheirScriptsSay()
    {
        // hard_offer never ran, so the fallback of 3d counts and 3 >= 3 starts it. The script of
        // video_offer calls a function that does not exist; that offer stays away and must not
        // stop the others. beta_offer can start only while hard_offer is active.
        using var game = new TestGame(new TestCatalog()
            .With("hard_offer", ("ActivateCondition", "P.LastActivatedOfferOr('3d', 'hard_offer') >= 3"), ("duration", "1d"))
            .With("video_offer", ("ActivateCondition", "P.AnUnknownQuestion()"))
            .With("beta_offer", ("InvalidateCondition", "P.HasTharn('alpha')"), ("ActivateCondition", "P.IsOfferActive('hard_offer')")));
        var player = game.SignIn();
        Assert.Equal("hard_offer beta_offer", ActiveAfter(TimeSpan.Zero));
        // The offer lasted one day and began two days ago, so it is over but may not begin again
        // before the third day.
        Assert.Equal("", ActiveAfter(TimeSpan.FromDays(2)));
        Assert.Equal("hard_offer beta_offer", ActiveAfter(TimeSpan.FromDays(1)));

        string ActiveAfter(TimeSpan time)
        {
            // The times add up: the three calls look at day 0, day 2 and day 3.
            game.UtcNow += time;
            game.Send(player, Command.DisableTutorial());
            return string.Join(" ", game.View(player).Shop.ActiveOffers.Select(offer => offer.Id));
        }
    }

    /// <param name="isNoted">Older versions did not note when it was withdrawn.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AnOfferThatWasWithdrawnBeforeItRanHoldsNoOtherBack(bool isNoted)
    {
        // hard_offer is withdrawn by its own script without ever being active, yet it leaves a
        // stored item behind. If that counted as an activation, video_offer would wait for matches
        // after it.
        using var game = new TestGame(new TestCatalog()
            .With("hard_offer", ("ActivateCondition", "false"), ("InvalidateCondition", "true"))
            .With("video_offer", ("ActivateCondition", "P.GamesCountSinceLastActivatedOffer(nil) >= 2"))
            .With("beta_offer", ("ActivateCondition", "false")));
        var player = game.SignIn();
        if (!isNoted)
        {
            // Single holds because only the withdrawn offer has left an item so far.
            game.Change(player, live =>
                live.Inventory.BackedInventory.FindItemsByTag("offer").Single().Attributes.Remove("games_on_activate"));
        }

        // One match is less than the two that the script asks for; the next call plays the second.
        Assert.Empty(ActiveAfterMatch());
        Assert.Equal("video_offer", Assert.Single(ActiveAfterMatch()).Id.Value);

        IReadOnlyList<Offer> ActiveAfterMatch()
        {
            game.Change(player, live => live.Profile.BattleStatistics.IncGamesCount());
            game.Send(player, Command.DisableTutorial());
            return game.View(player).Shop.ActiveOffers;
        }
    }

    [Fact]
    public void PremiumBoughtFromAMatchPaysTheBonusOfThatMatchOnly()
    {
        using var game = new TestGame();
        var player = game.SignIn();
        game.Change(player, live => live.Premium.SetPendingBonusForGame(
            new GameId("g1"), "", new PremiumBonus([new Money(TharnCurrency.Soft, 70)], 5)));
        var soft = game.View(player).Wallet.Soft;
        // The bonus of 70 soft waits for g1, so a purchase marked for g2 must not pay it out, nor
        // use it up.
        game.Send(player, Command.MarkPremiumPurchaseForGame("g2"));
        game.Buy(player, "premium.week");
        Assert.Equal(soft, game.View(player).Wallet.Soft);
        game.Send(player, Command.MarkPremiumPurchaseForGame("g1"));
        game.Buy(player, "premium.week");
        Assert.Equal(soft + 70, game.View(player).Wallet.Soft);
        // The clock has not moved, so two purchases of 7 days add up to 14 from now.
        Assert.Equal(game.Now.AddDays(14), game.View(player).Premium.ActingUntil.Value);
    }
}
