/*
 * Checks the gacha, where a player spins a line for keys or for a video and certain steps are
 * super spins. A spin command names the step the player expects, so tests that play on ask `Line`
 * for the next step before they send it. Limits over time are tested by moving the game's clock.
 * Keys are granted beforehand, so that a refusal is due to the rule under test.
 */
using Nexarch.Infrastructure;
using Tharn.Meta.Commands;

namespace Tharn.Meta.Tests;

public class GachaTests
{
    [Fact]
    public void EveryThirdSpinIsSuper()
    {
        using var game = new TestGame();
        var player = game.SignIn();
        game.Change(player, live => live.Wallet.Grant(new Money(TharnCurrency.GachaKey, 7), CurrencySource.Free));
        var won = Enumerable.Range(0, 7).Select(_ =>
        {
            var before = game.View(player);
            game.Send(player, Command.GachaSpinPayed("gold", Line(game, player).NextSpin.Id.ToString()));
            return game.View(player).Wallet.Soft - before.Wallet.Soft;
        }).ToList();
        // Spins 3 and 6 are super and bring 1000 instead of 10.
        Assert.Equal([10, 10, 1000, 10, 10, 1000, 10], won);
        // After 7 spins one has followed the last super spin, and the next is the ninth, two
        // further on.
        Assert.Equal(new GachaNextSuperSpinInfo(1, 2), Line(game, player).StepsToNextSuperSpin);
        // An eighth spin is a regular one again, so the step is right, but the 7 keys are spent.
        Assert.ThrowsAny<Exception>(() => game.Send(player, Command.GachaSpinPayed("gold", "gold_regular")));
    }

    [Fact]
    public void ALineGoesOnAfterItsLastSuperStep()
    {
        using var game = new TestGame(new TestCatalog().With("gold_super", ("maxSpinCount", 1)));
        var player = game.SignIn();
        game.Change(player, live => live.Wallet.Grant(new Money(TharnCurrency.GachaKey, 4), CurrencySource.Free));
        // The super step may come once, on spin 3; the fourth spin proves that the line still goes
        // on.
        for (var spin = 0; spin < 4; spin++)
            game.Send(player, Command.GachaSpinPayed("gold", Line(game, player).NextSpin.Id.ToString()));
        Assert.True(Line(game, player).FindNextSuperSpin().IsEmpty);
        Assert.Contains(
            PlayCheck.FindWarnings(TharnCatalog.Create(game.Catalog)), mistake => mistake.ErrorMessage.StartsWith("after 1 spins"));
    }

    [Fact]
    public void APlayerGetsTheStepThatHeWasPromisedOrNone()
    {
        using var game = new TestGame();
        var player = game.SignIn();
        game.Change(player, live => live.Wallet.Grant(new Money(TharnCurrency.GachaKey, 1), CurrencySource.Free));
        // The first step is a regular one, so asking for the super step is refused, as is a line
        // that doesn't exist.
        Assert.Throws<TharnException>(() => game.Send(player, Command.GachaSpinPayed("gold", "gold_super")));
        Assert.Throws<TharnException>(() => game.Send(player, Command.GachaSpinPayed("silver", "gold_regular")));
    }

    [Fact]
    public void VideosAreLimitedForADay()
    {
        using var game = new TestGame();
        var player = game.SignIn();
        var spin = Command.GachaSpinViaVideoAd("gold", "gold_regular");
        game.Send(player, spin);
        game.UtcNow += TimeSpan.FromHours(23);
        Assert.Throws<TharnException>(() => game.Send(player, spin));
        // The video is free again at exactly 24 hours.
        game.UtcNow += TimeSpan.FromHours(1);
        game.Send(player, spin);
    }

    [Fact]
    public void ALineThatComesAndGoesCountsAnewAndIsClosedBetween()
    {
        // Dates are written day first: the second schedule starts two days after the first has
        // ended.
        using var game = new TestGame(new TestCatalog()
            .Item("gold_1", "gacha_schedule", ("kind", "gold"), ("start_at", "01-01-2030"), ("end_at", "03-01-2030"), ("max_spins", 1))
            .Item("gold_2", "gacha_schedule", ("kind", "gold"), ("start_at", "05-01-2030"), ("end_at", "07-01-2030")));
        var player = game.SignIn();
        game.Change(player, live => live.Wallet.Grant(new Money(TharnCurrency.GachaKey, 9), CurrencySource.Free));
        var spin = Command.GachaSpinPayed("gold", "gold_regular");
        game.Send(player, spin);
        // The first schedule allows one spin, so this is refused although 8 keys are left.
        Assert.Throws<TharnException>(() => game.Send(player, spin));
        game.UtcNow += TimeSpan.FromDays(3);
        Assert.Throws<TharnException>(() => game.Send(player, spin));
        game.UtcNow += TimeSpan.FromDays(1);
        game.Send(player, spin);
        // The total is 1 and not 2: the count starts anew with the second schedule.
        Assert.Equal(1, Line(game, player).TotalSpinsCount);
    }

    private static GachaLine Line(TestGame game, PlayerState player) => game.View(player).Gacha.Single();
}
