/*
 * Tests what the creature catalog makes of its raw data and how it complains about mistakes. The
 * error tests change a valid TestCatalog, run it through Errors and compare the messages, which
 * must name the place of the mistake. The others build the catalog with Create and check lookups,
 * levels, power and the values that experiments replace. Each test starts from a new TestCatalog,
 * so changes don't carry over.
 */
namespace Tharn.Meta.Tests;

public sealed class CreatureCatalogTests
{
    /// <summary>One changed attribute, and all that the author is told of it.</summary>
    [Theory]
    [InlineData("ram_base", "ui/power", 0, "Value should be greater then zero (prop=ui/power,location=Blueprint(id=ram_base))")]
    [InlineData("alpha_as2", "number", 3,
        "Ability slot number inconsistency was detected (blueprint=alpha_as2,tharn=alpha_base,actual_slot_number=3,expected_slot_number=2)")]
    [InlineData("cannon", "frame_db_id", "one", "Attribute 'frame_db_id' must be Int32, but String was found.")]
    [InlineData("alpha_weapon_2", "slot", 4, "'slot' should be in range 1..3")]
    [InlineData("alpha_weapon_2", "default", false, "There is no default detail for slot #2 in tharn alpha")]
    [InlineData("beta_armor_1", "tharn", "alpha, Alpha ,beta",
        "There are more then one default detail for slot #1 in tharn alpha (prop=default,location=alpha_armor_1,beta_armor_1)")]
    [InlineData("alpha_base", "weapons", " CAN non ,; cannon;gun", "Weapon not found (weapon_id=)", "Weapon not found (weapon_id=gun)")]
    [InlineData("alpha_base", "armors", "gown", "Armor not found (id=gown) (prop=armors,location=Blueprint(id=alpha_base))")]
    [InlineData("alpha_base", "perks", ",steady",
        "Argument can't be null or empty string. (Parameter 'value') (prop=blueprint,location=Blueprint(id=alpha_showcase))",
        "(prop=blueprint,location=Blueprint(id=alpha_initial))")]
    [InlineData("alpha_base", "ability", "ram; roar", "Ability not found (ability_type=roar)")]
    [InlineData("alpha_2", "upgrade/currency", "beta_showcase_shard",
        "Unexpected currency 'beta_showcase_shard'. Tharn blueprint id is 'alpha_2'.")]
    [InlineData("alpha_3", "upgrade/price", 5,
        "Tharn balance blueprint should have or have not both 'upgrade/price' and 'upgrade/currency'. Tharn blueprint id is 'alpha_3'.")]
    [InlineData("alpha_initial", "level", 0, "Level should be greater than zero")]
    [InlineData("alpha_initial", "level", 4, "Balance entry of TharnBalance for level 4 is not defined.")]
    [InlineData("alpha_initial", "shard_currency", "alpha_showcase_shard",
        "There are duplicate shard currency 'alpha_showcase_shard' in some tharns")]
    [InlineData("alpha_showcase", "buy_price_amount/d", 5,
        "Price attributes should be both set or unset but only one was found: 'buy_price_amount/d'")]
    [InlineData("old_alpha", "new_level", 4, "Tharn balance with level '4' and prefix alpha does not exist")]
    [InlineData("bullet_dmg", "dmg_type_mechanics/is_dot", "off", "Property 'dmg_type_mechanics/is_dot' can assign only one of")]
    [InlineData("beginners", "league/initial_rating/b", -1, "League rating should be non negative integer value, but -1 was found")]
    public void AMistakeIsToldWithItsPlace(string item, string path, object value, params string[] expected)
    {
        // Attributes can hold only constants typed as object, so the value is turned into a
        // BundleValue by its type here. Anything but a number or a flag must be a string, or the
        // cast throws. "one" for 'frame_db_id' stays a string on purpose, as that is the mistake.
        var errors = Errors(new TestCatalog().With(item,
            (path, value switch { int number => number, bool flag => flag, _ => (BundleValue)(string)value })));
        // The count is checked first, because Zip stops at the shorter list and would hide a
        // surplus error. On failure the message shows all errors found.
        Assert.True(errors.Count == expected.Length, string.Join(Environment.NewLine, errors));
        // Compares by position, so expected texts have to stand in the order in which errors are
        // reported. A fragment is enough: the row for "perks" gives the whole first message but
        // just the place in the second.
        Assert.All(expected.Zip(errors), pair => Assert.Contains(pair.First, pair.Second));
    }

    [Fact]
    public void AllMistakesAreToldAtOnce()
    {
        // Four items, five errors: "plate_2" takes the number of "plate", "blade" lacks two
        // attributes and counts twice, a second group starts at the same gear score, and "ram_3"
        // has an unknown rarity.
        var errors = Errors(new TestCatalog()
            .Item("plate_2", "armor", ("armor_db_id", 1), ("ui/order", 2))
            .Item("blade", "weapon")
            .Item("group", "GearScoreGroup", ("GearScoreMin", 0.0))
            .With("ram_3", ("ui/rarity", "Golden")));

        // Proves that validation goes on after the first mistake, and that the faulty items cause
        // no further errors.
        Assert.Equal(5, errors.Count);
        Assert.Contains(errors, error => error.Contains("It must be unique among the armors. Duplicate in plate"));
        Assert.Equal(2, errors.Count(error => error.Contains("Blueprint(id=blade) should has attribute")));
        Assert.Contains(errors, error => error.Contains("'Golden' is not one of"));
        Assert.Contains(errors, error => error.Contains("Duplicate gear score groups"));
    }

    [Fact]
    public void ACreatureKnowsAllOfItsLine()
    {
        var catalog = TharnCatalog.Create(new TestCatalog().Raw());
        // Found although the catalog writes "alpha", so the prefix ignores case.
        var alpha = catalog.Tharns.Find(new TharnBalancePrefix("ALPHA")).Value;

        Assert.Equal("alpha_showcase", alpha.Id.Value);
        // The indexer takes a level, counted from 1, and not a position.
        Assert.Equal((3, TharnSize.M, 2), (alpha.Progression.LastLevel, alpha[1].Size, alpha[3].Grade));
        Assert.Equal("ram", alpha.Abilities.Single().Type.Value);
        // The first slot can be used, and the second is announced but not open yet.
        Assert.Equal([false, true], alpha.AbilitySlots.Select(slot => slot.ComingSoon));

        // Six details add 5 of 100 each, the native ability 10.
        Assert.Equal(new TharnFullPower(100, 15, 15, 10), alpha.InitialFullPower);
        // The function stands for a player who takes part in no experiment. Of the two blueprints
        // of the same creature, the showcase is for sale and the initial one is not.
        Assert.True(alpha.IsAvailableInShop(_ => default));
        Assert.False(catalog.Tharns.Get(ItemBlueprintId.ValueOf("alpha_initial")).IsAvailableInShop(_ => default));
        // Get throws for an unknown id, where Find above returns an option.
        Assert.Equal("Tharn not found (tharn_id=gamma)",
            Assert.Throws<TharnException>(() => catalog.Tharns.Get(ItemBlueprintId.ValueOf("gamma"))).Message);
    }

    /// <summary>Group B has a test price; the first experiment that a player takes part in decides.</summary>
    [Theory]
    [InlineData(true, ExperimentGroup.B, ExperimentGroup.None, 80)]
    [InlineData(true, ExperimentGroup.C, ExperimentGroup.B, 500)]
    [InlineData(true, ExperimentGroup.None, ExperimentGroup.B, 80)]
    [InlineData(true, ExperimentGroup.None, ExperimentGroup.None, 500)]
    [InlineData(false, ExperimentGroup.B, ExperimentGroup.None, 500)]
    public void ExperimentsChangePrices(bool enabled, ExperimentGroup visibility, ExperimentGroup progression, int price)
    {
        // The ordinary price of "beta_showcase" is 500, and group B alone has another one, 80.
        var catalog = TharnCatalog.Create(new TestCatalog()
            .Set("buy_price_experiment_enabled", enabled)
            .With("beta_showcase", ("buy_price_amount/B", 80), ("buy_price_currency/B", "hard"))
            .Raw());
        // Answers for the progression experiment with one group and for any other with the
        // visibility group; None becomes an empty option, which means not taking part. With
        // visibility C and progression B the price is 500: C has no price of its own, but taking
        // part there already decides, so B is not asked. With visibility None the search goes on
        // to progression, and B gives 80.
        var resolved = catalog.Tharns.Get(ItemBlueprintId.ValueOf("beta_showcase")).Price.Resolve(experiment =>
            Option.Some(experiment == TharnExperiments.PriceProgression ? progression : visibility)
            .Filter(group => group != ExperimentGroup.None));

        Assert.Equal(price, resolved.Value.Amount);
    }

    /// <summary>Everybody needs level 3, but group B level 5 and group A none; the same goes for the film.</summary>
    [Theory]
    [InlineData(ExperimentGroup.None, 3, "film")]
    [InlineData(ExperimentGroup.A, 0, "")]
    [InlineData(ExperimentGroup.B, 5, "other film")]
    [InlineData(ExperimentGroup.D, 3, "film")]
    public void ExperimentsChangeTheAccountLevelThatACreatureNeedsAndItsFilm(ExperimentGroup group, int level, string film)
    {
        // The suffixes "/b" and "/B" both mean group B, so case doesn't matter here either.
        var catalog = TharnCatalog.Create(new TestCatalog()
            .With("beta_showcase", ("required_player_level", 3), ("required_player_level/b", 5), ("PromoVideoURL", "film"),
                ("PromoVideoURL/B", "other film"))
            .Raw());
        // Without a group the snapshot stays empty; otherwise the player is in the same group of
        // both experiments.
        ExperimentId[] drawn = group == ExperimentGroup.None ? [] : [TharnExperiments.PriceProgression, TharnExperiments.PromoVideoUrl];
        var experiments = new ExperimentsSnapshot(drawn.Select(id => KeyValuePair.Create(id, group)));
        var beta = catalog.Tharns.Get(ItemBlueprintId.ValueOf("beta_showcase"));

        // Group A resolves to no value, which GetOrElse turns into 0 and an empty text. Group D
        // takes part as well but has no value of its own, and falls back to level 3 and "film".
        Assert.Equal(
            (level, film), (beta.RequiredPlayerLevel.Resolve(experiments).GetOrElse(0), beta.PromoVideoUrl.Resolve(experiments).GetOrElse("")));
    }

    /// <summary>
    /// Returns each distinct message once, so a mistake that is reported repeatedly in the same
    /// words counts as one in the tests above. Offer conditions are left out of the validation.
    /// </summary>
    private static List<string> Errors(TestCatalog catalog) =>
        [.. TharnCatalog.CreateWithValidation(catalog.Raw(), validateOfferConditions: false).Errors.Select(error => error.ToString())
            .Distinct()];
}
