/*
 * Fills a TestCatalog with the store content that the tests count on: premium, a hard currency
 * pack, offers, a season, a gacha and a random shop. AddTo runs the private steps, while Offer and
 * Content are also called by tests that add items of their own. Offer first writes a complete
 * offer and then lays the given attributes over it, so a caller names only what differs. Content
 * puts parts under a common tag, and offers and season levels refer to a reward by that tag and
 * not by an item's id.
 */
namespace Tharn.Meta.Tests;

/// <summary>Something of every kind that the store sells, all of it on sale in 2030.</summary>
internal static class StoreContent
{
    /// <summary>
    /// Changes the catalog it is given. Tests repeat these amounts, dates and ids as plain numbers
    /// and strings, so a change here has to be followed there.
    /// </summary>
    public static void AddTo(TestCatalog catalog)
    {
        AddPremium(catalog);
        AddProducts(catalog);
        AddOffers(catalog);
        AddSeason(catalog);
        AddGacha(catalog);
        AddRandomShop(catalog);
    }

    /// <summary>An offer that every player has from the beginning, which gives soft money unless it is told otherwise.</summary>
    public static TestCatalog Offer(this TestCatalog catalog, string id, params (BundlePath, BundleValue)[] attributes) => catalog
        .Item(id, "offer", ("offer_db_id", "1"), ("offer_type", "starter"), ("Rarity", "Common"), ("CompensationHard", 40),
            ("ActivateCondition", "true"), ("CompleteCondition", "false"), ("InvalidateCondition", "false"), ("Content", "some_soft"))
        .With(id, attributes);

    /// <summary>One part of a reward.</summary>
    public static TestCatalog Content(this TestCatalog catalog, string tag, string id, string category, string thing, int quantity = 1) =>
        catalog.Item(id, tag, ("category", category), ("thing", thing), ("quantity", quantity), ("IconSlotId", 1));

    /// <summary>
    /// The sku has capitals although purchases arrive as premium.week, which shows that case does
    /// not matter.
    /// </summary>
    private static void AddPremium(TestCatalog catalog) => catalog
        .Set("premium/addexp", 10)
        .Set("premium/postcombat_soft", 0.5)
        .Item("premium_7", "premium", ("sku", "Premium.Week"), ("duration", "7d"), ("rarity", "Rare"), ("DollarPrice", "1.99 USD"));

    /// <summary>
    /// The price is also the measure for a pass that can't be used: its dollars are turned into
    /// hard currency at 100 for 0.99.
    /// </summary>
    private static void AddProducts(TestCatalog catalog) => catalog
        .Item("hard_pack", "product", ("SKU", "Pack.Hard"), ("amount", 100), ("BonusAmount", 20), ("DollarPrice", "0.99 USD"));

    /// <summary>
    /// The creature is the last part of beta_bundle, both in this list and by id, so a test can
    /// tell that the reader moves it to the front. Each offer has just one kind of price, as
    /// validation demands: hard currency, videos or dollars.
    /// </summary>
    private static void AddOffers(TestCatalog catalog) => catalog
        .Content("some_soft", "some_soft_1", "currency", "soft", 500)
        .Content("beta_bundle", "beta_bundle_detail", "weapon_detail", "beta_weapon_1")
        .Content("beta_bundle", "beta_bundle_money", "currency", "soft", 50)
        .Content("beta_bundle", "beta_bundle_tharn", "tharn", "beta/lvl=2")
        .Offer("hard_offer", ("CurrencyAmount", 30), ("CurrencyName", "hard"), ("BuyLimit", 2))
        .Offer("video_offer", ("AdPrice", 2), ("Rarity", "42"))
        .Offer("beta_offer", ("DollarPrice", "4.99 USD"), ("SKU", "Offer.Beta"), ("Content", "beta_bundle"));

    /// <summary>Levels of 100, 150 and 200 points; each gives something on both lines but the second.</summary>
    private static void AddSeason(TestCatalog catalog)
    {
        // Dates are written day first, so the season ends on 1 February 2030. The points of a
        // level are counted from the level before, which puts the levels at 100, 250 and 450 in
        // total. The price is for one missing point: 120 points cost 1200 hard. The levels are
        // found by their tag, which equals the season's id here; another season can share them by
        // naming season_1 as its levels_line.
        catalog
            .Set("switch_battlepass", true)
            .Set("battle_pass/level_buy/currency", "hard")
            .Set("battle_pass/level_buy/price", 10)
            .Item("season_1", "battlepass_season", ("sku", "Season.One"), ("start_at", "01-12-2029"), ("end_at", "01-02-2030"),
                ("season_number", 1), ("DollarPrice", "9.99 USD"))
            .Content("level_soft", "level_soft_1", "currency", "soft", 100)
            .Content("level_detail", "level_detail_1", "weapon_detail", "alpha_weapon_2")
            .Item("season_1_1", "season_1", ("level", 1), ("points", 100), ("regular_reward", "level_soft"),
                ("premium_reward", "level_detail"))
            .Item("season_1_2", "season_1", ("level", 2), ("points", 150))
            .Item("season_1_3", "season_1", ("level", 3), ("points", 200), ("regular_reward", "level_soft"),
                ("premium_reward", "level_soft"));
    }

    /// <summary>Every third spin is super.</summary>
    private static void AddGacha(TestCatalog catalog) => catalog
        .Set("gacha_enable", true)
        .Set("gacha/gold/placement", "gold_video")
        .Set("gacha/gold/reset_time", "1d")
        .Set("gacha/gold/view_limit", 1)
        .LootBox("gold_common", ("soft", 10))
        .LootBox("gold_best", ("soft", 1000))
        .Item("gold_regular", "Gold", "gacha", [new Price(1, TharnCurrency.GachaKey)], ("kind", "gold"), ("lootboxid", "gold_common"))
        .Item("gold_super", "Gold", "gacha,super", [new Price(1, TharnCurrency.GachaKey)], ("kind", "gold"), ("lootboxid", "gold_best"),
            ("step", 3));

    /// <summary>For 20 hard there are 300 soft, anew every six hours.</summary>
    private static void AddRandomShop(TestCatalog catalog) => catalog
        .LootBox("random_soft", new LootBoxThingCurrency(TharnCurrency.Soft, 300, 300, 1, new DetachedBundle()
            .Set("PriceCurrency", "hard").Set("PriceAmount", 20).Set("PriceDiscount", 0).ToReadonly()))
        .Item("random_1", "random_boxes", ("LootboxID", "random_soft"), ("weight", 1), ("AvailableForLeague", "bronze"))
        .Item("random_shop_2030", "randomshop", ("start_at", "01-01-2030"), ("end_at", "01-01-2031"), ("GeneratePeriod", "6h"),
            ("LootBoxTag", "random_boxes"));
}
