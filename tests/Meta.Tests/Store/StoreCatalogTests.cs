/*
 * Checks that the catalog's validation names the mistakes of content authors and that a good
 * catalog is read in full. Mistakes pairs the name of a mistake with a piece of the message
 * expected for it, and AMistakeIsNamed turns that name into one change of a valid TestCatalog. The
 * raw catalog then goes through TharnCatalog.CreateWithValidation, which gives either errors or a
 * value to look at. A new mistake needs both an entry in the table and an arm in the switch, under
 * exactly the same name.
 */
namespace Tharn.Meta.Tests;

public class StoreCatalogTests
{
    /// <summary>What is wrong, and what its author reads.</summary>
    public static TheoryData<string, string> Mistakes => new()
    {
        { "part of no kind", "Unexpected category 'gems'" },
        { "two creatures", "Should have single tharn." },
        { "equipment of another creature", "There are tharns in content, but them does not correspond to equip" },
        { "level beyond the last", "Tharn level should be in range [1 .. 3]." },
        { "content that is empty", "Is empty." },
        { "offer with two prices", "Only one price type can be specified." },
        { "offer without a price", "There is no price type" },
        { "limit on an offer for videos", "Can't be used buyLimit with adPrice" },
        { "price that is no number", "Cannot parse price USD from 'USD 4.99'" },
        { "script with an unknown offer", "Bad offer id, no such blueprint: 'nothing'" },
        { "script with an unknown creature", "Not a tharn balance prefix 'gamma', known prefixes: 'alpha', 'beta'" },
        { "script with an unknown span", "Bad TimeSpan value '3w'. Supported units are d, h, m" },
        { "pack of soft money", "Only hard or gacha_key available in store products" },
        { "season without levels", "The battlepass season has no levels (each level must be marked with a tag equal to the season id)." },
        { "gap between levels",
            "The battlepass season contains an incorrect sequence of levels. Levels must start with 1 and contain no gaps." },
        { "season in a season", "Season 'season_2' intersects with season 'season_1'" },
        { "creature as a season's reward", "'ITharnContentPart' item is not supported in battlepass content" },
        { "gacha without a super step", "Gacha line should has at least one super step" },
        { "gacha with a range", "Gacha currency does not support random range features, content should be predictable" },
        { "random shop without a period", "Value should be greater then zero" },
    };

    [Theory]
    [MemberData(nameof(Mistakes))]
    public void AMistakeIsNamed(string mistake, string message)
    {
        var catalog = new TestCatalog();
        // The result is dropped because the calls change the catalog itself. Each arm breaks one
        // rule of content that is otherwise valid: hard_offer, for instance, already costs 30
        // hard, so a dollar price makes it two, and without season_1_2 the levels go from 1 to 3.
        // A name without an arm throws, so it can't pass unnoticed.
        _ = mistake switch
        {
            "part of no kind" => catalog.Content("some_soft", "bad", "gems", "ruby"),
            "two creatures" => catalog.Content("beta_bundle", "bad", "tharn", "alpha"),
            "equipment of another creature" => catalog.Content("beta_bundle", "bad", "armor_detail", "alpha_armor_1"),
            "level beyond the last" => catalog.Content("beta_bundle", "beta_bundle_tharn", "tharn", "beta/lvl=4"),
            "content that is empty" => catalog.With("hard_offer", ("Content", "nothing")),
            "offer with two prices" => catalog.With("hard_offer", ("DollarPrice", "1 USD"), ("SKU", "x")),
            "offer without a price" => catalog.Offer("bad"),
            "limit on an offer for videos" => catalog.With("video_offer", ("BuyLimit", 2)),
            "price that is no number" => catalog.With("beta_offer", ("DollarPrice", "USD 4.99")),
            "script with an unknown offer" => catalog.With("hard_offer", ("ActivateCondition", "P.IsOfferComplete('nothing')")),
            "script with an unknown creature" => catalog.With("hard_offer", ("ActivateCondition", "P.HasTharn('gamma')")),
            "script with an unknown span" => catalog.With("hard_offer", ("ActivateCondition", "P.LastActivatedOfferOr('3w', nil) > 3")),
            "pack of soft money" => catalog.With("hard_pack", ("currency", "soft")),
            "season without levels" => catalog.With("season_1", ("levels_line", "nothing")),
            "gap between levels" => catalog.Without("season_1_2"),
            "season in a season" => catalog.Item("season_2", "battlepass_season", ("sku", "two"), ("start_at", "31-01-2030"),
                ("end_at", "01-03-2030"), ("season_number", 2), ("levels_line", "season_1")),
            "creature as a season's reward" => catalog.Content("level_soft", "bad", "tharn", "beta"),
            "gacha without a super step" => catalog.Without("gold_super"),
            "gacha with a range" => catalog.LootBox(
                "gold_best", new LootBoxThingCurrency(TharnCurrency.Soft, 10, 20, 1, ReadonlyBundle.Empty)),
            "random shop without a period" => catalog.With("random_shop_2030", ("GeneratePeriod", "0s")),
            _ => throw new ArgumentOutOfRangeException(nameof(mistake)),
        };
        // The three mistakes in scripts are found only when the offers' conditions are validated
        // too.
        var parsed = TharnCatalog.CreateWithValidation(catalog.Raw(), validateOfferConditions: true);
        // One change may cause several errors, so it is enough that one of them contains the text.
        Assert.Contains(parsed.Errors, error => error.ErrorMessage.Contains(message));
    }

    [Fact]
    public void AllOfItIsReadFromAGoodCatalog()
    {
        var catalog = TharnCatalog.CreateWithValidation(new TestCatalog().Raw(), validateOfferConditions: true).Value;
        var season = Assert.Single(catalog.BattlepassConfig.Seasons);
        // Levels cost 100, 150 and 200 points and their costs add up: 99 is still below level 1,
        // which GetOrElse shows as 0, 249 is one short of level 2 at 100 + 150, and 1000 stays at
        // level 3, the last.
        Assert.Equal(
            new[] { 0, 1, 1, 2, 3 },
            new[] { 99, 100, 249, 250, 1000 }.Select(points => season.GetLevelByPoints(points).Map(level => level.Level).GetOrElse(0)));
        var bundle = catalog.Offers.Single(offer => offer.Id.Value == "beta_offer").Content.Parts;
        // StoreContent lists the creature after the detail and the money, but it has to come
        // first, so that the detail finds its owner when the bundle is delivered.
        Assert.IsType<OfferTharnContentPart>(bundle.First());
        Assert.Equal(3, bundle.Count);
    }
}
