/*
 * Checks how experience becomes account levels, how accounts survive changes to the level table,
 * and what the levels pay. Levels builds the table; each number is the experience needed to leave
 * that level, and the closing 0 marks the last. AddExp raises only ActualLevel, while CurrentLevel
 * follows, and rewards are paid, when ActualizePlayerLevel is sent. Tests that change the table
 * assign a new catalog to the game and sign in again before they go on.
 */
using Tharn.Meta.Commands;

namespace Tharn.Meta.Tests;

public class AccountLevelTests
{
    /// <summary>
    /// With 100 and 200 to gain, 150 experience is level 2 with (150 - 100) / 200 = 0.25 of the way
    /// done. The last level shows full progress, and experience beyond the total of 300 is cut off.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0)]
    [InlineData(99, 1, 0.99)]
    [InlineData(100, 2, 0)]
    [InlineData(150, 2, 0.25)]
    [InlineData(300, 3, 1)]
    [InlineData(5000, 3, 1)]
    public void ExperienceLeadsToALevel(int exp, int level, float progress)
    {
        var player = new TestPlayer(Levels(100, 200, 0));
        var account = player.Live.Profile.Progression.Value;
        account.AddExp(player, exp);
        Assert.Equal((level, 1), (account.ActualLevel, account.CurrentLevel));
        Assert.Equal(progress, account.NormalizedExp, 5);
        Assert.Equal(Math.Min(exp, 300), account.Exp);
    }

    /// <summary>Nobody loses a level, and nobody is locked out by a table that became shorter.</summary>
    [Theory]
    [InlineData(3, 320, new[] { 100, 250, 300, 0 }, 3, 350, "init")]
    [InlineData(1, 95, new[] { 90, 200, 300, 0 }, 2, 95, "rebalance")]
    [InlineData(4, 600, new[] { 100, 700, 0 }, 4, 600, "init")]
    public void AnAccountFollowsAChangedTable(int level, int exp, int[] levels, int newLevel, int newExp, string reason)
    {
        var player = new TestPlayer(Levels(levels));
        // The stored values must be set before the profile is built, as building it fits them to
        // the table. In the first row level 3 now begins at 100 + 250 = 350, so 320 is raised to
        // that. In the second, 95 passes the new 90 and gives level 2. In the third, level 4 is no
        // longer in the table and is left alone.
        player.Live.Profile.Attributes.Set("lvl_actual", level).Set("lvl_current", level).Set("exp", exp);
        var account = new TharnProfile(player.Catalog, player.Live.Profile.BackedProfile).Progression.Value;
        Assert.Equal((newLevel, newExp), (account.ActualLevel, account.Exp));
        // "init" is also the fallback passed in, so it is read as well when no reason was stored.
        Assert.Equal(reason, player.Live.Profile.Attributes.GetString("lvl_reason", "init"));
    }

    [Fact]
    public void EveryLevelThatIsLeftGivesItsReward()
    {
        using var game = new TestGame(Levels(100, 200, 300, 0));
        var player = game.SignIn();
        game.Change(player, live => live.Profile.Progression.Value.AddExp(new TestPlayer(new TestCatalog()), 300));
        var before = game.View(player).Wallet.Soft;
        game.Analytics.Clear();
        game.Send(player, Command.ActualizePlayerLevel());
        // The first command takes the player from 1 to 3 in one step and pays for the two levels
        // left behind, 200 soft each. The second finds nothing to do, hence one event and no
        // further money.
        game.Send(player, Command.ActualizePlayerLevel());
        Assert.Equal(before + (2 * 200), game.View(player).Wallet.Soft);
        var told = Assert.Single(game.Events("level_up"));
        Assert.Equal((1, 3, "exp"), (told["old_level"], told["new_level"], told["reason"]));
    }

    [Fact]
    public void LevelsThatLeftTheTableKeepNobodyFromThoseThatAreLeft()
    {
        using var game = new TestGame(Levels(100, 100, 100, 100, 0));
        game.Change(game.SignIn(), live => live.Profile.Progression.Value.AddExp(new TestPlayer(new TestCatalog()), 400));
        // The player stands at level 5 with no reward paid yet, and the new table ends at 3.
        // Levels 1 and 2 can still be left and pay 200 each; the level itself stays 5.
        game.Catalog = Levels(100, 100, 0).Raw();
        var player = game.SignIn();
        var before = game.View(player).Wallet.Soft;
        game.Send(player, Command.ActualizePlayerLevel());
        var view = game.View(player);
        Assert.Equal((5, before + (2 * 200)), (view.Profile.Progression.Value.CurrentLevel, view.Wallet.Soft));
    }

    [Fact]
    public void AShorterTableForOneMatchTakesNothingAndPaysNothingTwice()
    {
        using var game = new TestGame(Levels(100, 100, 100, 100, 100, 0));
        var known = game.Catalog;
        Gain(450);
        game.Send(game.SignIn(), Command.ActualizePlayerLevel());
        var before = Describe();
        game.Catalog = Levels(100, 100, 0).Raw();
        // Experience gained under the short table must not count, since the player is already past
        // its end. If the 150 were added to the 450, the total of 600 would reach level 6 once the
        // long table is back.
        Gain(150);
        game.Catalog = known;
        game.Send(game.SignIn(), Command.ActualizePlayerLevel());
        Assert.Equal(before, Describe());

        void Gain(int exp) =>
            game.Change(game.SignIn(), live => live.Profile.Progression.Value.AddExp(new TestPlayer(new TestCatalog()), exp));

        (int Level, int Exp, int Soft) Describe()
        {
            var (view, account) = (game.View(game.SignIn()), game.View(game.SignIn()).Profile.Progression.Value);
            return (account.CurrentLevel, account.Exp, view.Wallet.Soft);
        }
    }

    [Fact]
    public void TheTableTellsAllItsFaults()
    {
        // What remains are levels 2, 3 and 5, so the start is wrong and 4 is missing. All faults
        // are reported in one pass and in this order.
        var catalog = Levels(100, 200, 300, 0).Without("account_3").With("account_1", ("level", 2)).With("account_2", ("level", 3))
            .Set("player_initial_exp_per_battle", -1).With("account_4", ("level", 5)).Raw();
        Assert.Equal(
            [
                "Player progression should start from level 1, but 2 was found",
                "Player level progression initial exp per battle should be eq or greater then zero",
                "Player progression hole was found between levels 3 and  5",
            ],
            PlayerProgression.From(catalog).Errors.Select(error => error.ErrorMessage));
    }

    [Fact]
    public void ALevelPromisesOnlyWhatItsRewardAlwaysHolds()
    {
        var shard = Currency.ValueOf("beta_shard");
        // Amounts of the same currency are added up, 100 + 20 = 120, and shards are listed apart.
        // Content counts as known only where the least and the greatest amount are equal, so 10 to
        // 20 is refused below.
        var known = WellKnownLootBoxContent.From(Box(
            Money(TharnCurrency.Soft, 100, 100), Money(shard, 5, 5), Money(TharnCurrency.Soft, 20, 20))).Value;
        Assert.Equal((120, 0), (known.Soft, known.Hard));
        Assert.Equal([new Money(shard, 5)], known.Shards);
        Assert.Equal(
            [
                "Content does not support random features, content should be predictable",
                "Unexpected thing 'LootBoxThingItem'",
                "Unexpected currency 'gold'",
            ],
            WellKnownLootBoxContent.From(Box(
                Money(TharnCurrency.Soft, 10, 20),
                new LootBoxThingItem(ItemBlueprintId.ValueOf("beta"), 1, 1, 1, ReadonlyBundle.Empty),
                Money(Currency.ValueOf("gold"), 1, 1))).Errors.Select(error => error.ErrorMessage));

        static LootBoxThingCurrency Money(Currency currency, int min, int max) => new(currency, min, max, 1, ReadonlyBundle.Empty);

        // Each thing gets a group of its own with a single entry, so no thing competes with
        // another for being drawn.
        static LootBox Box(params ILootBoxThing[] things) => new(LootBoxId.ValueOf("box"), [], default, things.Select(
            (thing, index) => new LootBoxGroup(new LootBoxGroupId($"{index}"), 1, [new LootBoxGroup.Entry(thing, 1, 1)])));
    }

    private static TestCatalog Levels(params int[] exp)
    {
        var catalog = new TestCatalog();
        // The default content already has three levels, so at least three are removed. Otherwise a
        // table of two would keep the old "account_3".
        for (var level = 1; level <= Math.Max(exp.Length, 3); level++)
        {
            catalog.Without($"account_{level}");
            if (level <= exp.Length)
            {
                catalog.Item(
                    $"account_{level}", "player_progression", ("level", level), ("exp", exp[level - 1]), ("reward", "level_reward"));
            }
        }

        return catalog;
    }
}
