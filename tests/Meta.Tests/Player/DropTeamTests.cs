/*
 * Covers the slots of a player's drop team: how they open, which creatures they accept and what
 * strength the team reports to the matchmaker. Rules of the team itself are tried directly on a
 * `TestPlayer`, while payment and opening by level go through a `TestGame` with its commands and
 * views. Refusals are compared by their full message, so a test also proves which rule has
 * answered. The shared catalog gives slots 3 and 4 conditions of their own; the last two tests
 * build their own catalog.
 */
namespace Tharn.Meta.Tests;

public class DropTeamTests
{
    /// <summary>Slot 3 costs 20 soft, slot 4 takes small creatures only, and there is no slot 6.</summary>
    private static readonly TestCatalog Content = new TestCatalog()
        .With("slot_3", ("unlock_price_amount", 20), ("unlock_price_currency", "soft"))
        .With("slot_4", ("L", "N"), ("M", "N"));

    [Fact]
    public void TheNextSlotComesWithTheFirstCreatureInTheLastOne()
    {
        var player = new TestPlayer(Content);
        var team = player.Live.DropTeam;
        team.OpenSlotAndInstallTharnFree(1, ItemBlueprintId.ValueOf("alpha_initial"), player);
        Assert.Equal([1, 2], team.FindAllOpenSlots().Select(slot => slot.Number));
        // Filling slot 2, the last one, makes slot 3 appear among all slots. It isn't open yet,
        // since it has a price.
        team.InstallTharnToSlot(2, player.Grant("beta_showcase").Id);
        Assert.Equal([1, 2], team.FindAllOpenSlots().Select(slot => slot.Number));
        Assert.Equal([1, 2, 3], team.FindAllSlots().Select(slot => slot.Number));

        // Another creature in the same slot brings nothing more.
        team.InstallTharnToSlot(2, player.Grant("beta_showcase").Id);
        Assert.Equal(3, team.FindAllSlots().Count());
        Assert.Equal(["alpha", "beta"], player.Stored().DropTeam.FindAllInstalledTharn().Select(tharn => tharn.BalancePrefix.Value));
    }

    [Fact]
    public void ASlotTellsWhyItTakesNoCreature()
    {
        var player = new TestPlayer(Content);
        var team = player.Live.DropTeam;
        team.OpenSlotAndInstallTharnFree(1, ItemBlueprintId.ValueOf("alpha_initial"), player);
        var (first, second) = (team.GetInstalledTharn(1)!, player.Grant("beta_showcase"));
        // Slots 1 and 2 are open and 3 is not, so 4 is refused for its predecessor and not for its
        // size rule.
        Assert.Equal("Can't open slot '4' because previous slot is locked.", Refusal(() => team.UnlockSlot(4)));
        Assert.Equal(
            "Can't install tharn to slot with number '2' because it already in slot with number '1'.",
            Refusal(() => team.InstallTharnToSlot(2, first.Id)));
        team.InstallTharnToSlot(2, second.Id);
        Assert.Equal("Can't find open slot with number '3'.", Refusal(() => team.InstallTharnToSlot(3, second.Id)));
        team.UnlockSlot(3);
        team.UnlockSlot(4);
        // A newly granted creature is needed here: `second` already stands in slot 2 and would be
        // refused for that.
        Assert.Equal(
            "Can't install tharn in slot with number '4' because it does not support tharn with size 'L'.",
            Refusal(() => team.InstallTharnToSlot(4, player.Grant("beta_showcase").Id)));
        // Slot 5 has to be open first, or slot 6 would be refused for its locked predecessor
        // instead of its missing config.
        team.UnlockSlot(5);
        Assert.Equal("Can't open slot '6' because it config not found.", Refusal(() => team.UnlockSlot(6)));
    }

    [Fact]
    public void ThePlayerPaysForASlotOnce()
    {
        using var game = new TestGame(Content);
        var player = game.SignIn();
        // 25 less the price of 20 leaves 5. The second command must neither charge again nor
        // throw.
        game.Change(player, live => live.Wallet.Grant(new Money(TharnCurrency.Soft, 25), CurrencySource.Free));
        var unlock = Commands.Command.UnlockDropTeamSlot(3);
        game.Send(player, unlock);
        game.Send(player, unlock);
        var view = game.View(player);
        Assert.True(view.DropTeam.IsSlotOpen(3));
        Assert.Equal(5, view.Wallet.Soft);
    }

    [Fact]
    public void ASlotOpensByItselfWhenTheAccountHasItsLevel()
    {
        using var game = new TestGame(new TestCatalog().With("slot_2", ("required_player_level", 2)));
        var player = game.SignIn();
        Assert.True(game.View(player).DropTeam.IsSlotClosed(2));
        // 100 experience bring the account to level 2. No unlock command follows.
        game.Change(player, live => live.Profile.Progression.Value.AddExp(new TestPlayer(new TestCatalog()), 100));
        Assert.True(game.View(player).DropTeam.IsSlotOpen(2));
    }

    /// <summary>Half of a rise counts at once, and a fall a tenth more than it is.</summary>
    [Fact]
    public void TheMatchmakerNoticesAStrongerTeamSlowly()
    {
        var catalog = TharnCatalog.Create(new TestCatalog()
            .Set("gear_score/slot_k_2", 4.0).Set("gear_score/grace_k", 0.5).Set("gear_score/overshoot_k", 0.9)
            .Set("gear_score/tharn_threshold", 5.0).Raw());
        // The weight stands inside the root and multiplies the square: sqrt(0 * 0 + 4 * 10 * 10) =
        // 20.
        Assert.Equal(20, DropTeamVector.Create(catalog, [0, 10]).GearScore);
        var smoothed = DropTeamVectorCalculator.Interpolate(
            catalog,
            DropTeamVector.Create(catalog, [200, 100, 52]),
            Option.Some(DropTeamVector.Create(catalog, [100, 200, 50, 0, 0, 9])));
        // From 100 to 200 half the rise counts, giving 150. From 200 to 100 the result is 90,
        // below the new value. From 50 to 52 the change is under the threshold of 5 and is taken
        // whole. The old vector's sixth number is dropped, as the result has five slots.
        Assert.Equal([150, 90, 52, 0, 0], smoothed.SlotGearScore);
        Assert.Equal(Math.Sqrt((150 * 150) + (4 * 90 * 90) + (52 * 52)), smoothed.GearScore, 6);
    }

    /// <summary>
    /// `Assert.Throws` wants exactly `TharnException`; a derived type would fail the test.
    /// </summary>
    private static string Refusal(Action action) => Assert.Throws<TharnException>(action).Message;
}
