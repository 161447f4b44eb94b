/*
 * Checks the scripts that decide whether an offer is shown to a player. A script that should hold
 * is evaluated against a real player's view and then set as an offer's condition in a catalog,
 * which must pass validation without errors. So what the scripts may ask and what the validator
 * accepts are kept in step. A second theory lists results that count as no.
 */
using Tharn.Meta.Commands;

namespace Tharn.Meta.Tests;

public class OfferScriptTests
{
    /// <summary>
    /// Two days after his first login a player has the creature "alpha" at level 1 and has just bought 120 hard for 1.99.
    /// </summary>
    [Theory]
    [InlineData("P.GamesCount == 0 and P.OpenSlotCount > 0 and not P.HasPremium")]
    [InlineData("P.HasTharn('ALPHA') and not P.HasTharn('beta')")]
    [InlineData("P.HasTharnWithLevel('alpha', 1) and not P.AllTharnsWithLevel('alpha', 2)")]
    [InlineData("P.HasUnlockedAbility('alpha', 'Ram') and not P.HasLockedAbility('alpha', 'ram')")]
    [InlineData("P.HasAvailableTharns('beta') and not P.HasAvailableTharns('alpha')")]
    [InlineData("P.IsOfferActive('HARD_OFFER') and P.IsAnyOfferActiveByType('Starter') and not P.IsOfferComplete('hard_offer')")]
    [InlineData("P.IsAnyOfferWithTagsActive({'nothing', 'offer'}) and not P.IsAnyOfferWithTagsComplete({'offer'})")]
    [InlineData("P.IsSkuActive('OFFER.beta') and not P.IsSkuComplete('Offer.Beta')")]
    [InlineData("P.LastActivatedOfferOr('3d', 'hard_offer') == 2 and P.LastActivatedOfferOr('1h', nil) == 48")]
    [InlineData("P.LastActivatedOfferWithTagsOr('90m', 'nothing') == 90 and P.GamesCountSinceLastActivatedOffer(nil) == 0")]
    [InlineData("P.GetExperimentGroup('none') == nil and not P.IsInExperimentGroup('none', 'A')")]
    [InlineData("P.CurrencyAmount('hard') == 120 and P.HasCurrency('hard') and not P.HasCurrency('gacha_key')")]
    [InlineData("P.IsBattlePassSeasonActive and P.BattlePassLevel == 0 and not P.HasActivePremiumBattlePass")]
    [InlineData("P.HasPurchased and P.PaymentSum == 1 and P.PaymentMax == 1 and P.PaymentSumPeriod('2d') == 1")]
    [InlineData("P.AllOffersBeforeComplete('hard_offer')")]
    [InlineData("P.GamesCount + 1")]
    public void AScriptIsToldTheTruthAndPassesTheCheck(string script)
    {
        // The offers last 9 days so that they are still active when the clock has moved on by two.
        using var game = new TestGame(new TestCatalog()
            .With("hard_pack", ("DollarPrice", "1.99 USD"))
            .With("hard_offer", ("duration", "9d"))
            .With("video_offer", ("duration", "9d"))
            .With("beta_offer", ("duration", "9d")));
        var player = game.SignIn();
        game.Send(player, Command.DisableTutorial());
        // Scripts measure these two days in the unit of their first argument: '3d' gives 2 and
        // '1h' gives 48. Where no offer matches, that argument's own number comes back, as with
        // '90m' and 90.
        game.UtcNow += TimeSpan.FromDays(2);
        // The price is 1.99, but the scripts see whole amounts, so the payment sum is 1.
        game.Buy(player, "pack.hard");
        var view = game.View(player);
        Assert.True(OfferContext.Create(TharnCatalog.Create(game.Catalog), view, game.Now).Eval(script));

        var catalog = new TestCatalog().With("hard_offer", ("ActivateCondition", script));
        Assert.Empty(TharnCatalog.CreateWithValidation(catalog.Raw(), validateOfferConditions: true).Errors);
    }

    /// <summary>
    /// Unlike in Lua, 0 and the text 'true' count as no here; a number has to differ from 0, as
    /// `P.GamesCount + 1` does above.
    /// </summary>
    [Theory]
    [InlineData("false")]
    [InlineData("0")]
    [InlineData("'true'")]
    [InlineData("nil")]
    public void OnlyTrueAndNumbersCountAsYes(string script)
    {
        using var game = new TestGame();
        var player = game.SignIn();
        Assert.False(OfferContext.Create(TharnCatalog.Create(game.Catalog), game.View(player), game.Now).Eval(script));
    }
}
