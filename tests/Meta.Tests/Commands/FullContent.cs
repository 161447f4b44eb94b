/*
 * Builds a catalog with enough content for a wide range of player commands to have something to
 * act on. Create starts from a new TestCatalog and hands that one instance to the helpers, which
 * return nothing and change it in place. Items refer to each other by plain strings: quests,
 * season levels and offers name "pay" as what they give, quests name the group "daily", and the
 * shop finds its goods by a tag. Renaming an id therefore means changing it in several helpers.
 */
using Tharn.Meta.Commands;

namespace Tharn.Meta.Tests;

/// <summary>Something to do for every command: a second ability, a season, a gacha, offers, quests, a joker, videos and a random shop.</summary>
internal static class FullContent
{
    /// <summary>
    /// Shared by quests and offers, which spread it into their attributes: active from the start,
    /// and neither completed nor invalidated by a condition.
    /// </summary>
    private static readonly (BundlePath, BundleValue)[] Always =
        [("ActivateCondition", "true"), ("CompleteCondition", "false"), ("InvalidateCondition", "false")];

    /// <summary>
    /// Builds a new catalog with each call, so a test may add to its own without touching that of
    /// another.
    /// </summary>
    public static TestCatalog Create()
    {
        var catalog = new TestCatalog()
            .Item("first_steps", "tutor_step", ("priority", 1), ("attempts", 1), ("min_battle_count", 0), ("delay", 0), ("duration", 0))
            .Item("chest_1", "battlechest", ("step", 1), ("BattlesCount", 1), ("LootboxID", "regular_gift"))
            .Item("lucky", "joker", ("rarity", "Normal"), ("lootbox_id", "regular_gift"), ("placement", "joker"), ("view_limit", -1))
            .Item("pay", "pay", ("category", "currency"), ("thing", "soft"), ("quantity", 40), ("IconSlotId", 1));
        AddAbility(catalog);
        AddVideos(catalog);
        AddQuests(catalog);
        AddSeason(catalog);
        AddStore(catalog);
        return catalog;
    }

    /// <summary>"roar", which costs 50 soft, and the second slot for it, which costs 60.</summary>
    private static void AddAbility(TestCatalog catalog)
    {
        // The ability list of "alpha_base" is written anew, so "ram" has to be repeated in it. Its
        // order matters: tests reach "roar" as the second ability. The second slot is "coming
        // soon" by default and would refuse to unlock if the flag were not turned off here.
        catalog
            .Item("roar_base", "Roar", "ability", [], ("ability_db_id", 5), ("ui/rarity", "Base"), ("mm/gearscore", 0.2), ("ui/power", 10),
                ("ui/order", 2), ("ui/desc_stat_01", 0.0), ("ui/desc_stat_02", 0.0), ("ui/desc_stat_03", 0.0),
                ("unlock_price_amount", 50), ("unlock_price_currency", "soft"))
            .With("alpha_base", ("ability", "ram,roar"))
            .With("alpha_as2", ("coming_soon", false), ("unlock_price_amount", 60), ("unlock_price_currency", "soft"));
        for (var level = 1; level <= 3; level++)
        {
            catalog.Item($"roar_{level}", "");
        }
    }

    private static void AddVideos(TestCatalog catalog) => catalog
        .Set("ad/postcombat/view_limit", 1)
        .Set("ad/cinema/lootbox", "regular_gift").Set("ad/cinema/view_limit", 3).Set("ad/cinema/timer", "1h").Set("ad/cinema/placement", "cinema")
        .Set("ad/exp/exp_value", 10).Set("ad/exp/view_limit", 3).Set("ad/exp/timer", "1h").Set("ad/exp/placement", "exp");

    private static void AddQuests(TestCatalog catalog)
    {
        // The group comes with the quests that name it in QuestGroup.
        catalog
            .Set("quests_enabled", true)
            .Item("daily", "quest_group", ("QuestLimit", 3), ("Timer", "20h"), ("SortOrder", 1), ("Icon", "daily"));
        // Two quests that are alike up to here; the link is added to the second one below.
        foreach (var id in new[] { "quest_one", "quest_link" })
        {
            // The counter counts wins and the target is 1, so a single win is enough. The
            // conditions from Always leave the progress to the counter.
            catalog.Item(id, "quest",
            [
                ("QuestGroup", "daily"), ("Counter", "Q.EndGameCounter('win')"), ("CounterFamily", "sum"), ("TargetCounterValue", 1),
                ("Priority", 1), ("Content", "pay"), ("ui/order", 1), ("ui/rarity", "Common"), ("QuestDbId", 1), .. Always,
            ]);
        }

        // Has to follow the loop that adds the quest, and makes the redirection the one thing in
        // which the two differ.
        catalog.With("quest_link", ("UrlRedirection", "https://example.com/"));
    }

    private static void AddSeason(TestCatalog catalog)
    {
        // The dates lie around 1 January 2030, where the clock of TestGame starts, so the season
        // is running when a player signs in. A test that turns the clock far enough leaves it
        // behind.
        catalog
            .Set("switch_battlepass", true).Set("battle_pass/level_buy/currency", "hard").Set("battle_pass/level_buy/price", 1)
            .Item("season_1", "battlepass_season",
                ("sku", "season_1"), ("start_at", "01-12-2029"), ("end_at", "01-02-2030"), ("season_number", 1));
        for (var level = 1; level <= 3; level++)
        {
            // The tag of a level is the id of its season, which is how the two are tied together.
            catalog.Item($"season_1_{level}", "season_1", ("level", level), ("points", 10), ("regular_reward", "pay"));
        }
    }

    /// <summary>
    /// Both golden spins cost one gacha key and open "spin". The shop leads to its goods in two
    /// hops: LootBoxTag "bargain" selects "bargain_1", whose LootboxID names the box that gives 500
    /// soft for 2 hard. Its dates enclose the start of the test clock as those of the season do.
    /// The three offers differ in how they are paid: 3 hard, one video, or 4.99 USD under a SKU.
    /// </summary>
    private static void AddStore(TestCatalog catalog) => catalog
        .LootBox("spin", ("soft", 100))
        .Set("gacha_enable", true).Set("gacha/golden/placement", "golden").Set("gacha/golden/reset_time", "24h").Set("gacha/golden/view_limit", -1)
        .Item("golden_1", "golden", "gacha", [new Price(1, TharnCurrency.GachaKey)], ("kind", "golden"), ("lootboxid", "spin"))
        .Item("golden_5", "golden", "gacha,super", [new Price(1, TharnCurrency.GachaKey)], ("kind", "golden"), ("lootboxid", "spin"), ("step", 5))
        .LootBox("bargain", [("PriceCurrency", "hard"), ("PriceAmount", 2), ("PriceDiscount", 0)], ("soft", 500))
        .Item("bargains", "randomshop",
            ("start_at", "01-12-2029"), ("end_at", "01-02-2030"), ("GeneratePeriod", "1d"), ("LootBoxTag", "bargain"))
        .Item("bargain_1", "bargain", ("LootboxID", "bargain"), ("weight", 1), ("AvailableForLeague", "bronze"))
        .Item("offer_soft", "offer",
        [
            ("offer_db_id", "1"), ("offer_type", "small"), ("Rarity", "Common"), ("Content", "pay"), ("CompensationHard", 5),
            ("CurrencyAmount", 3), ("CurrencyName", "hard"), .. Always,
        ])
        .Item("offer_video", "offer",
        [
            ("offer_db_id", "2"), ("offer_type", "small"), ("Rarity", "Common"), ("Content", "pay"), ("CompensationHard", 5), ("AdPrice", 1), .. Always,
        ])
        .Item("offer_dollar", "offer",
        [
            ("offer_db_id", "3"), ("offer_type", "small"), ("Rarity", "Common"), ("Content", "pay"), ("CompensationHard", 5),
            ("DollarPrice", "4.99 USD"), ("SKU", "offer_dollar"), .. Always,
        ]);
}
