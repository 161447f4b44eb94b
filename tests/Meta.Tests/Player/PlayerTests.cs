/*
 * Follows a player through the engine: signing in, gifts, loot boxes, buying creatures and
 * details, converting money, analytics and match data. Most tests sign in to a `TestGame`, prepare
 * the state with `game.Change`, send commands as a client would and read the outcome from a new
 * `game.View`. A view is a snapshot, so it has to be taken again after a command. Where a command
 * must fail, `Refusal` returns the message, and the order of the attempts shows which rule is
 * checked first.
 */
using Nexarch.Sandbox;
using Tharn.Meta.Commands;

namespace Tharn.Meta.Tests;

public class PlayerTests
{
    [Fact]
    public void ANewPlayerHasHisFirstCreatureWithItsDetails()
    {
        using var game = new TestGame();
        var player = game.SignIn(parameters: new DetachedBundle { [TharnAuthParameters.Platform] = "Linux" }.ToReadonly());
        var view = game.View(player);
        var tharn = Assert.Single(view.DropTeam.FindAllInstalledTharn());
        Assert.Equal("alpha", tharn.BalancePrefix.Value);
        Assert.All(tharn.WeaponSlots, slot => Assert.True(slot.IsDetailInstalled));
        Assert.All(tharn.ArmorSlots, slot => Assert.True(slot.IsDetailInstalled));
        // The platforms are kept as one text in which an entry is followed by a comma and a space,
        // hence the trailing separator.
        Assert.Equal("Linux, ", view.Profile.Attributes["platforms"].AsString());
        Assert.True(view.Profile.League.InitAt.IsExists);
        // Even a withdrawal of 0 is refused on a view, so state can't be altered by way of it.
        Assert.Equal("Can't mutate readonly wallet.", Refusal(() => view.Wallet.Withdraw(0, TharnCurrency.Soft, out _)));
    }

    /// <summary>Anybody can send it, and a sign-in that fails by accident calls the operator.</summary>
    [Fact]
    public void WhoWritesNumbersForTextsSignsInAllTheSame()
    {
        using var game = new TestGame();
        var about = new[] { TharnAuthParameters.Name, TharnAuthParameters.Platform, AuthParameters.DeviceId };
        // All three parameters carry the number 7 where text is expected. The sign-in has to get
        // through, and the platform is recorded as the text "7".
        var player = game.SignIn(parameters: new ReadonlyBundle(about.ToDictionary(path => path, _ => (BundleValue)7), copyOnWrite: false));
        Assert.Equal("7, ", game.View(player).Profile.Attributes["platforms"].AsString());
    }

    /// <summary>What one operation has read of a player must not hold for the next one.</summary>
    [Fact]
    public void TheDailyGiftComesOnceADay()
    {
        using var game = new TestGame();
        var player = game.SignIn();
        game.UtcNow += TimeSpan.FromDays(1);
        var free = Command.ReceiveRegularGift(RegularGiftKind.Unavailable);
        game.Send(player, free);
        // This command stands between two claims on the same day, so the second claim is judged
        // after another operation has read and changed the player. It must still see that the gift
        // is gone.
        game.Send(player, Command.DisableTutorial());
        Assert.Equal("Regular gift is not available.", Refusal(() => game.Send(player, free)));
        // One more day makes the gift available again; the test passes if this last claim doesn't
        // throw.
        game.UtcNow += TimeSpan.FromDays(1);
        game.Send(player, free);
    }

    [Fact]
    public void ALootBoxGivesCreaturesAndDetailsThatWork()
    {
        // The box holds a whole creature and a loose weapon detail, and the joker that opens it
        // may be viewed once.
        using var game = new TestGame(new TestCatalog()
            .LootBox("zoo", Thing("beta_showcase"), Thing("alpha_weapon_2"))
            .Item("lucky", "joker", ("rarity", "Epic"), ("lootbox_id", "zoo"), ("placement", "joker"), ("view_limit", 1)));
        var player = game.SignIn();
        game.Change(player, live =>
        {
            // Two jokers are granted so that one is left after the first is received. The last
            // refusal then comes from the view limit and not from a missing joker.
            live.Inventory.BackedInventory.GrantItem(ItemBlueprintId.ValueOf("lucky"), checkBlueprint: true);
            live.Inventory.BackedInventory.GrantItem(ItemBlueprintId.ValueOf("lucky"), checkBlueprint: true);
        });
        game.Send(player, Command.ReceiveJoker(game.View(player).Jokers.First().Id));
        var view = game.View(player);
        Assert.Equal(["alpha", "beta"], view.Inventory.FindAllTharn().Select(tharn => tharn.BalancePrefix.Value));
        // A copy of this weapon that a creature already wears is left out, so `Single` finds the
        // loose one from the box.
        var detail = view.Inventory.WeaponDetails.Single(one =>
            one.Blueprint.BlueprintId.Value == "alpha_weapon_2" && !IsInstalled(view, one));
        // Index 0 is the alpha creature, as the order checked above shows, and the weapon belongs
        // to alpha.
        game.Send(player, Command.Details.InstallWeaponDetail(detail.Id, view.Inventory.FindAllTharn()[0].Id));
        Assert.True(IsInstalled(game.View(player), detail));
        Assert.Equal(
            "Current Joker video ad limit reached.", Refusal(() => game.Send(player, Command.ReceiveJoker(view.Jokers.Single().Id))));

        static LootBoxThingItem Thing(string id) => new(ItemBlueprintId.ValueOf(id), 1, 1, 1, ReadonlyBundle.Empty);

        // Details are matched by id because `detail` may come from an older view than `player`. An
        // empty slot yields no detail and simply doesn't match.
        static bool IsInstalled(TharnPlayerSnapshot player, WeaponDetail detail) => player.Inventory.FindAllTharn()
            .SelectMany(tharn => tharn.WeaponSlots)
            .Any(slot => slot.TryGetDetail().TryGetValue(out var installed) && installed.Id == detail.Id);
    }

    [Fact]
    public void ACreatureIsSoldForItsPriceAndWithinItsConditions()
    {
        // The first item costs 500 soft or 30 shards and asks for account level 2. The second is
        // in the showcase but has an empty price list.
        using var game = new TestGame(new TestCatalog()
            .Item("beta_showcase", "Beta", "tharn", [new Price(500, TharnCurrency.Soft)],
                ("balance", "beta"), ("tharn_db_id", 2), ("level", 1), ("showcase_order", 2), ("shard_amount", 30),
                ("required_player_level", 2), ("required_slot", 2))
            .Item("free_beta", "Free", "tharn", [],
                ("balance", "beta"), ("tharn_db_id", 2), ("level", 1), ("showcase_order", 3), ("shard_currency", "beta_shard")));
        var player = game.SignIn();
        // `beta_showcase` names no shard currency, so its shards go by its blueprint id with
        // "_shard" added.
        var shards = Currency.ValueOf("beta_showcase_shard");
        Assert.EndsWith("because it not available in shop.", Refusal(() => Buy("alpha_initial")));
        Assert.EndsWith("because price is not specified.", Refusal(() => Buy("free_beta")));
        // The account is still at level 1 here, yet the refusal speaks of the price: a price in
        // the chosen currency is looked for before the level is checked.
        Assert.EndsWith("because price is not specified.", Refusal(() => Buy("beta_showcase", TharnCurrency.Hard)));
        Assert.EndsWith("because it requires player level 2 but 1 was found.", Refusal(() => Buy("beta_showcase")));
        // 100 experience bring level 2, so the next refusal can be about money.
        game.Change(player, live => live.Profile.Progression.Value.AddExp(new TestPlayer(new TestCatalog()), 100));
        Assert.Contains("500 soft require but", Refusal(() => Buy("beta_showcase")));
        // 40 shards less the price of 30 leave 10.
        game.Change(player, live => live.Wallet.Grant(40, shards, CurrencySource.Free));
        Buy("beta_showcase", shards);
        Assert.Equal(10, game.View(player).Wallet[shards]);
        // The 10 shards left wouldn't pay for a second one, but the count is checked before the
        // money, so that is the message.
        Assert.EndsWith("because already have max count 1", Refusal(() => Buy("beta_showcase", shards)));
        // Adding a creature by this other command meets the limit on ownership too.
        Assert.EndsWith("as anybody may own", Refusal(() => game.Send(player, new AddTharnCommand("beta_showcase"))));

        // With no currency given the purchase is reckoned in soft, as the "500 soft" refusal
        // shows.
        void Buy(string id, Currency? currency = null) => game.Send(player, Command.BuyTharn(id, default, currency));
    }

    /// <summary>Money that was paid for goes first, and analytics hear from where it came.</summary>
    [Fact]
    public void AnalyticsHearWhatAnOperationCostAndGave()
    {
        using var game = new TestGame();
        var player = game.SignIn();
        game.Change(player, live =>
        {
            // The free money is granted first and the paid money last, so spending the paid part
            // first can't be a matter of the order of arrival.
            live.Wallet.Grant(30, TharnCurrency.Hard, CurrencySource.Free);
            live.Wallet.Grant(2, TharnCurrency.Hard, CurrencySource.Paid);
        });
        // Signing in and the grants may have told events of their own; they must not mix with
        // those of the conversion.
        game.Analytics.Clear();
        game.Send(player, Command.ConvertCurrency(TharnCurrency.Hard, TharnCurrency.Soft, 250, "clicked"));
        // 250 soft cost 3 hard: both paid ones and 1 free one. The two sources make two outcome
        // events. The income has no source, so its line ends in a space.
        Assert.Equal(
            ["outcome 2 hard paid", "outcome 1 hard free", "income 250 soft "],
            game.Events("resource_movement").Select(told =>
                $"{told["movement"]} {told["resource_amount"]} {told["resource"]} {told.GetValueOrDefault("resource_source")}"));
        // `hard_context` is 32, the 30 + 2 held before the conversion, and not the 29 left after
        // it. The reason "clicked" becomes both the event id and the transaction id.
        Assert.All(game.Events("resource_movement"), told => Assert.Equal(
            ("clicked", "clicked", "conversion", 32, "false"),
            (told["event_id"], told["transaction_id"], told["transaction"], told["hard_context"], told["premium_active"])));
        // The rate exists from hard to soft alone; it is not turned round for the other direction.
        Assert.Equal(
            "Convert from 'soft' to 'hard' does not available. Rate does not found. Please check correspond settings.",
            Refusal(() => game.Send(player, Command.ConvertCurrency(TharnCurrency.Soft, TharnCurrency.Hard, 1, null))));
    }

    [Fact]
    public void ADetailIsTakenFromNoOtherCreature()
    {
        // The weapon is made to fit both creatures, so the refusal below can't be due to a detail
        // of the wrong kind.
        using var game = new TestGame(new TestCatalog().With("alpha_weapon_3", ("tharn", "alpha,beta")).Without("beta_weapon_3"));
        var player = game.SignIn();
        game.Change(player,
            live => live.Inventory.GrantTharn(new TestPlayer(new TestCatalog()), ItemBlueprintId.ValueOf("beta_showcase"), null));
        var (alpha, beta) = (game.View(player).Inventory.FindAllTharn()[0], game.View(player).Inventory.FindAllTharn()[1]);
        var detail = alpha.WeaponSlots[2].Detail;
        // The creature in the message is alpha, which wears the detail, and not beta, for which it
        // was asked.
        Assert.Equal(
            $"Detail already installed to other tharn: detail item id={detail.Id}, tharn item id={alpha.Id}",
            Refusal(() => game.Send(player, Command.Details.InstallWeaponDetail(detail.Id, beta.Id))));
        // Installing a detail again on the creature that already wears it is no error.
        game.Send(player, Command.Details.InstallWeaponDetail(detail.Id, alpha.Id));
    }

    /// <summary>A second module for the first slot, which a creature may carry from a level on.</summary>
    [Theory]
    [InlineData("required_player_level")]
    [InlineData("required_tharn_level")]
    public void ADetailIsNeitherSoldNorWornBeforeItsLevel(string condition)
    {
        // The name of the condition comes from the theory, so one body checks the account's level
        // and the creature's level alike.
        using var game = new TestGame(new TestCatalog().Item("alpha_late", "Late", "weapon_detail", [new Price(100, TharnCurrency.Soft)],
            ("db_id", 9), ("tharn", "alpha"), ("slot", 1), ("rarity", "Common"), ("ui/order", 9), (condition, 2)));
        var player = game.SignIn();
        var late = ItemBlueprintId.ValueOf("alpha_late");
        // The player gets a copy of the detail and its full price, so neither ownership nor money
        // can explain the refusals.
        game.Change(player, live =>
        {
            live.Inventory.GrantWeaponDetail(TharnCatalog.Create(game.Catalog).WeaponDetails.Get(late));
            live.Wallet.Grant(100, TharnCurrency.Soft, CurrencySource.Free);
        });
        var (alpha, money) = (game.View(player).Inventory.FindAllTharn()[0].Id, game.View(player).Wallet.Soft);
        var detail = game.View(player).Inventory.WeaponDetails.Single(one => one.Blueprint.BlueprintId == late);
        Assert.StartsWith("Detail can't be equipped yet",
            Refusal(() => game.Send(player, Command.Details.BuyWeaponDetail(late, alpha, TharnCurrency.Soft))));
        Assert.StartsWith("Detail can't be equipped yet",
            Refusal(() => game.Send(player, Command.Details.InstallWeaponDetail(detail.Id, alpha))));
        // A refused purchase must leave the wallet as it was.
        Assert.Equal(money, game.View(player).Wallet.Soft);

        // Both levels are raised to 2, which satisfies the condition of either case.
        game.Change(player, live =>
        {
            live.Profile.Progression.Value.AddExp(new TestPlayer(new TestCatalog()), 100);
            live.Inventory.GetTharn(alpha).ForceToLevel(2);
        });
        game.Send(player, Command.Details.InstallWeaponDetail(detail.Id, alpha));
    }

    [Fact]
    public void TheMatchmakerLearnsWhatThereIsToKnow()
    {
        using var game = new TestGame();
        var info = game.Engine.GetMatchmakingInfo(game.SignIn()).Data;
        // The whole set of keys is compared, so a key that is added to the matchmaking data fails
        // here as well as one that goes missing.
        Assert.Equal(
            ["games_count", "gs", "gs_slots", "league/rating", "player_level"],
            info.ToDictionary().Keys.Select(path => path.Value).Order());
        // With one creature, the team's score equals that of its slot; the four slots without a
        // creature count 0.
        Assert.Equal([info["gs"].AsDouble(), 0, 0, 0, 0], info["gs_slots"].AsDoubleArray());
    }

    [Fact]
    public void AMilestoneIsToldOnce()
    {
        using var game = new TestGame(new TestCatalog()
            .Item("milestone_1", "marketing_analytic_damage", ("event_name", "Damage_1000"), ("value", 1000))
            .Item("milestone_2", "marketing_analytic_damage", ("event_name", "Damage_2000"), ("value", 2000)));
        var player = game.SignIn();
        // The command writes the name in lower case and the catalog has a capital, so names are
        // matched without regard to case. A milestone once told leaves the list of those to come.
        game.Send(player, Command.SendMarketingAnalytic("damage_1000"));
        Assert.Equal(["Damage_2000"], game.View(player).Profile.MarketingAnalytics.DamageEvents.Select(milestone => milestone.EventName));
    }

    /// <summary>
    /// With a maximum of 3, the four matches 1011 give 2/3 and not 3/4. Two matches are too few for
    /// a minimum of 3. A maximum of 0 beside a minimum of 5 still gives a rate after five matches,
    /// while 0 and 0 give none, even after three wins.
    /// </summary>
    [Theory]
    [InlineData(0, 3, "1011", 2 / 3.0)]
    [InlineData(3, 3, "10", null)]
    [InlineData(5, 0, "11111", 1.0)]
    [InlineData(0, 0, "111", null)]
    public void TheWinRateNeedsEnoughMatches(int min, int max, string outcomes, double? rate)
    {
        var player = new TestPlayer(new TestCatalog().Set("win_rate/min_history", min).Set("win_rate/max_history", max));
        foreach (var outcome in outcomes) player.Live.Profile.WinHistory.AddEntry(outcome == '1');

        // A missing rate becomes null, which keeps it apart from a rate of 0.
        Assert.Equal(rate, player.Live.Profile.WinHistory.WinRate.TryGetValue(out var found) ? found.Value : null);
    }

    /// <summary>
    /// `ThrowsAny` also accepts types derived from `NexarchException`.
    /// </summary>
    private static string Refusal(Action action) => Assert.ThrowsAny<NexarchException>(action).Message;
}
