/*
 * Exercises the parsing of item blueprints into model classes, and the Validate helpers for single
 * attributes. A model declares its fields with Attributes calls, which read from the blueprint
 * being parsed at that moment, so they work only inside a parse. Faults are gathered rather than
 * thrown, and a catalog reports those of all matching blueprints together. Progressions parse each
 * level with its base as a second source.
 */
using Nexarch.Common;
using Nexarch.Common.Validation;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Description;
using Nexarch.Domain.Model.Items;
using Validate = Nexarch.Domain.Validate;

namespace Nexarch.Tests.Domain;

public class DescriptionTests
{
    private enum Rarity
    {
        Common,
        Rare,
    }

    [Fact]
    public void TenFaultsAreReportedAtOnce()
    {
        // The axe has five wrong values, and the club lacks four attributes and has a negative
        // range. The boot has no weapon tag, so it is skipped and reports nothing.
        var catalog = TestCatalog.Of(
            Weapon("axe", new DetachedBundle { ["damage"] = 0, ["rarity"] = "rar", ["hidden"] = "maybe", ["parts"] = 3, ["name"] = 5 }),
            Weapon("bow", new DetachedBundle { ["damage"] = 5, ["rarity"] = "RARE", ["hidden"] = "no", ["parts"] = 1, ["name"] = "Bow" }),
            TestCatalog.Blueprint("boot"),
            Weapon("club", new DetachedBundle { ["parts"] = 2, ["range"] = -1.5 }));
        // Ordered by blueprint, then by the field order of WeaponModel, since initializers run as
        // written. Moving a field there reorders these lines.
        string[] errors =
        [
            "Attribute 'name' must be String, but Int64 was found. (prop=name,location=Blueprint(id=axe))",
            "Value should be greater then zero (prop=damage,location=Blueprint(id=axe))",
            "'rar' is not one of: 'Common', 'Rare'. (prop=attr/rarity,location=Blueprint(id=axe))",
            "Property 'hidden' can assign only one of: 'y', 'yes', 'true', 'n', 'no', 'false'. (prop=hidden,location=Blueprint(id=axe))",
            "Part 3 is unknown. (prop=parts,location=Blueprint(id=axe))",
            "Blueprint(id=club) should has attribute 'name'. (prop=name,location=Blueprint(id=club))",
            "Blueprint(id=club) should has attribute 'damage'. (prop=attr/damage,location=Blueprint(id=club))",
            "Blueprint(id=club) should has attribute 'rarity'. (prop=rarity,location=Blueprint(id=club))",
            "Blueprint with id 'club' should has attribute 'hidden'. (prop=hidden,location=Blueprint(id=club))",
            "Value should be zero or positive (prop=range,location=Blueprint(id=club))",
        ];
        Assert.Equal(errors, catalog.Collect<WeaponModel>().Errors.Select(error => error.ToString()));

        // A faultless catalog is needed to get a value, so the bow is parsed alone. It is the
        // second blueprint. 'RARE' matches in any letter case, and the missing range and skin fall
        // back to 2.5 and an empty option.
        var bow = Assert.Single(TestCatalog.Of(catalog.ItemBlueprints.ElementAt(1)).Collect<WeaponModel>().Value);
        Assert.Equal(("Bow", 5, Rarity.Rare, false), (bow.Name, bow.Damage, bow.Rarity, bow.Hidden));
        Assert.Equal((1, 2.5, default), (bow.Parts, bow.Range, bow.Skin));
    }

    [Fact]
    public void ALevelInheritsWhatItDoesNotSet()
    {
        // Only the base's tag counts: armor_1 and armor_2 carry none and are still collected,
        // while boot is not, although its level is tagged.
        var catalog = TestCatalog.Of(
            TestCatalog.Blueprint("armor_base", new DetachedBundle { ["weight"] = 9, ["strength"] = 1 }, "armor"),
            TestCatalog.Blueprint("armor_1"),
            TestCatalog.Blueprint("armor_2", new DetachedBundle { ["strength"] = 2 }),
            TestCatalog.Blueprint("boot_base", new DetachedBundle()),
            TestCatalog.Blueprint("boot_1", new DetachedBundle(), "armor"));
        var (name, armor) = Assert.Single(catalog.CollectProgressions<ArmorLevel>().Value);
        Assert.Equal("armor", name);
        // Weight 9 comes from the base for both levels. Level 2 overrides strength with 2, yet its
        // FromBase field still reads 1.
        Assert.Equal(["1: 9 1 1 armor_1", "2: 9 2 1 armor_2"], armor.Entries.Select(entry => $"{entry.Level}: {entry.Balance}"));
        // The same instance comes back, so a progression is parsed once per catalog and found in
        // any letter case.
        Assert.Same(armor, catalog.CreateProgression<ArmorLevel>("Armor").Value);
    }

    /// <summary>
    /// The flag tells whether the read runs while a progression entry is parsed or a plain
    /// blueprint. The casts matter, because an attribute is read only when it is converted to its
    /// value. The last row has none, since choosing a second strategy already fails.
    /// </summary>
    public static TheoryData<Func<object?>, bool, string> Misuses => new()
    {
        { () => (int)Attributes.Int("x").FromBase(), false, "selection strategy available only for progression entry." },
        { () => (int)Attributes.CustomFromLevel(_ => 1), false, "selection strategy available only for progression entry." },
        { () => (int)Attributes.Custom((ItemBlueprint _) => 1), true, "blueprint because it run in progression parsing context." },
        { () => (int)Attributes.CustomFromBase(_ => 1), true, "Can't find 'Object' base balance entry for level entry with id 'x'" },
        { () => Attributes.Int("x").FromBase().FromLevel(), true, "strategy already changed from 'Default' to 'Base'" },
    };

    [Theory]
    [MemberData(nameof(Misuses))]
    public void AMisusedAttributeIsNamed(Func<object?> read, bool level, string message)
    {
        var blueprint = TestCatalog.Blueprint("x");
        // The default argument leaves the level without a base entry, which the CustomFromBase row
        // relies on.
        var result = level
            ? Parsers.ParseProgressionEntry(TestCatalog.Instance, 1, default, blueprint, (_, _, _) => read()!)
            : Parsers.Parse(TestCatalog.Instance, blueprint, _ => read()!);
        Assert.EndsWith(message, Assert.Single(result.Errors).ErrorMessage);
    }

    [Fact]
    public void ModelsCanBeNested()
    {
        var inner = TestCatalog.Blueprint("inner");
        var outer = TestCatalog.Blueprint("outer", new DetachedBundle { ["x"] = 4 });
        // The inner parse fails on its missing 'x'. The outer one must then go on with its own
        // blueprint and without the inner error, so the current parse has to be restored after a
        // nested one.
        var result = Parsers.Parse(TestCatalog.Instance, outer, _ =>
        {
            var nested = Parsers.Parse(TestCatalog.Instance, inner, _ => (int)Attributes.Int("x"));
            Assert.Single(nested.Errors);
            return (int)Attributes.Int("x");
        });
        Assert.Equal(4, result.Value);
        // An exception from a model's constructor becomes an error named after the type; it does
        // not escape.
        Assert.Equal("Thrower.ctor", Assert.Single(Parsers.Parse<Thrower>(TestCatalog.Instance, inner).Errors).PropertyName);
        // With no parse running there is no blueprint to read from.
        Assert.Throws<InvalidOperationException>(() => (int)Attributes.Int("x"));
    }

    /// <summary>
    /// Each value is stored as attribute 'x' of blueprint 'b' and read by the given helper. An
    /// expected text is usually a fault in the form 'property: message'. Fractions are cut, so 2.7
    /// reads as 2, but a number beyond int is a fault, not an overflow. A blank loot box id is
    /// refused before the lookup, and 'CHEST' finds the chest in any letter case.
    /// </summary>
    public static TheoryData<BundleValue, Func<ItemBlueprint, object?>, object?> Reads => new()
    {
        { 2.7, item => Read(Validate.ShouldHasIntAttr(item, "x")), 2 },
        { 3_000_000_000, item => Read(Validate.ShouldHasIntAttr(item, "x")), "attr/x: Attribute 'x' must be Int32, but Int64 was found." },
        { "12", item => Read(Validate.ShouldHasIntAttr(item, "x", "Number!")), "attr/x: Number!" },
        { 3, item => Read(Validate.ShouldHasDoubleAttr(item, "x")), 3.0 },
        { 0, item => Read(Validate.ShouldHasPositiveDoubleAttr(item, "x")), "x: 'x' should be positive value (>= 0)" },
        { "YES", item => Read(Validate.ShouldHasBoolAttr(item, "x", false)), true },
        { "1h 30m", ReadTime, Option.Some(TimeSpan.FromMinutes(90)) },
        { "soon", ReadTime, "attr/x: Attribute 'x' must be TimeSpan, but String was found." },
        { "   ", ReadLootBox, "X: Loot box ID can't be null or whitespace." },
        { "Box", ReadLootBox, "X: Loot box with ID 'box' not found." },
        { "CHEST", ReadLootBox, TestCatalog.Chest },
        { 1, item => Read(Validate.ShouldHasTag(item, "t")), "tag: Blueprint with id 'b' should be marked with 't' tag." },
    };

    [Theory]
    [MemberData(nameof(Reads))]
    public void AnAttributeIsReadOrItsFaultNamed(BundleValue value, Func<ItemBlueprint, object?> read, object? expected) =>
        Assert.Equal(expected, read(TestCatalog.Blueprint("b", new DetachedBundle { ["x"] = value })));

    private static object? ReadTime(ItemBlueprint item) => Read(Validate.ShouldHasOptTimeSpanAttr(item.Attributes, "x", item));

    private static object? ReadLootBox(ItemBlueprint item) => Read(Validate.ShouldHasLootBoxId(item, TestCatalog.Instance, "X"));

    /// <summary>
    /// Turns a result into something Assert.Equal can compare: the value itself, or all faults
    /// joined into one text.
    /// </summary>
    private static object? Read<T>(Validated<T> result) =>
        result.IsSuccess ? result.Value : string.Join(";", result.Errors.Select(error => $"{error.PropertyName}: {error.ErrorMessage}"));

    private static ItemBlueprint Weapon(string id, IMutableBundle attributes) => TestCatalog.Blueprint(id, attributes, "weapon", "item");

    /// <summary>
    /// Tags match in any letter case: the blueprints carry 'weapon'.
    /// </summary>
    [Tags("Weapon", "item")]
    private sealed class WeaponModel
    {
        /// <summary>
        /// These initializers run inside the parse, in this order, which is also the order of the
        /// reported faults.
        /// </summary>
        public readonly string Name = Attributes.String("name");
        public readonly int Damage = Attributes.Int("damage").Positive();
        public readonly Rarity Rarity = Attributes.Enum<Rarity>("rarity");
        public readonly bool Hidden = Attributes.Bool("hidden");
        public readonly int Parts = Attributes.Custom(ParseParts);
        public readonly double Range = Attributes.Double("range", 2.5).NonNegative();
        public readonly Option<string> Skin = Attributes.StringOpt("skin");

        /// <summary>
        /// A missing or mistyped attribute keeps its own fault, because FlatMap runs the check only
        /// on success. From 3 upwards the part is unknown.
        /// </summary>
        private static Validated<int> ParseParts(ItemBlueprint blueprint) => Validate.ShouldHasIntAttr(blueprint, "parts").FlatMap(
            parts => parts < 3 ? Validated.Success(parts) : Validated.Fail<int>("parts", $"Part {parts} is unknown.", blueprint));
    }

    [Tags("armor")]
    private sealed class ArmorLevel
    {
        private readonly int _weight = Attributes.Int("weight");
        private readonly int _strength = Attributes.Int("strength");
        /// <summary>
        /// Reads the base's value even where the level sets its own.
        /// </summary>
        private readonly int _baseStrength = Attributes.Int("strength").FromBase();
        /// <summary>
        /// The function gets the level's blueprint, not the base's, hence 'armor_1' and not
        /// 'armor_base'.
        /// </summary>
        private readonly string _id = Attributes.CustomFromLevel(blueprint => blueprint.Id.Value);

        public override string ToString() => $"{_weight} {_strength} {_baseStrength} {_id}";
    }

    private sealed class Thrower
    {
        public Thrower() => throw new FormatException("no");
    }
}
