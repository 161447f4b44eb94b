/*
 * Checks how validation reads item attributes and gathers errors. Most tests build one item
 * through Item, hand it to a reader and compare either the value or the names of the properties
 * that failed, which Errors extracts.
 */
namespace Tharn.Meta.Tests;

public sealed class ValidationTests
{
    private static readonly Validated<int> Bad = Validated<int>.Fail("a", "is bad"), Worse = Validated<int>.Fail("b", "is worse");

    [Fact]
    public void AParserGathersAllErrorsAndAnExceptionCountsOnlyAlone()
    {
        // Strip must let the parser run on after a failure, or "b" would be missing. In the next
        // line the division by the failed value throws, but only "a" is reported, because an
        // exception counts only when no error was gathered before it.
        Assert.Equal(["a", "b"], Errors(Protected.Result(protector => protector.Strip(Bad) + protector.Strip(Worse))));
        Assert.Equal(["a"], Errors(Protected.Result(protector => 1 / protector.Strip(Bad))));
        var alone = Assert.Single(Protected.Result<TimeSpan>(_ => throw new InvalidOperationException("broken")).Errors);
        Assert.Equal("TimeSpan.ctor", alone.PropertyName);
        Assert.Contains("broken", alone.ErrorMessage);

        Assert.Equal(["a", "b"], Errors(new[] { Validated<int>.Success(1), Bad, Worse }.ReadAll(result => result)));
        // Each error has a line of its own and the report ends with a line break, hence the empty
        // last text.
        var report = Assert.Throws<InvalidOperationException>(() =>
            new[] { Bad, Worse }.ReadAll(result => result).Strip("Catalog")).Message;
        Assert.Equal(["Can't get Catalog value:", "- a: is bad ((none))", "- b: is worse ((none))", ""], report.Split(Environment.NewLine));
    }

    [Theory]
    [InlineData("31-12-2024 23:59:59", "2024-12-31T23:59:59Z")]
    [InlineData("31-12-2024", "2024-12-31T00:00:00Z")]
    [InlineData("2024-12-31", null)]
    public void DatesAreUtc(string text, string? expected)
    {
        // The texts carry no zone, so they must be read as UTC whatever the zone of the machine. A
        // null expectation marks a text that has to be refused.
        var read = ValidationUtils.ShouldHasDateTimeOptAttr(Item(("at", text)), "at");
        if (expected is not null)
        {
            Assert.Equal(DateTimeOffset.Parse(expected), read.Value.Value);
            return;
        }

        Assert.Equal(
            $"Unexpected date time value format. Expected 'dd-MM-yyyy HH:mm:ss' or 'dd-MM-yyyy', but '{text}' was found.",
            Assert.Single(read.Errors).ErrorMessage);
    }

    [Fact]
    public void ASpanOfDatesEndsAfterItsStart()
    {
        // With both dates missing only "from" is reported. Equal dates are refused too, under the
        // joined name "from/to".
        Assert.Equal(["from"], Errors(ValidationUtils.ShouldHasDateRangeAttrs(Item(), "from", "to")));
        Assert.Equal(["from/to"],
            Errors(ValidationUtils.ShouldHasDateRangeAttrs(Item(("from", "01-01-2030"), ("to", "01-01-2030")), "from", "to")));
    }

    [Fact]
    public void ListsOfNumbersAreTexts()
    {
        // Empty entries are skipped, but a wholly empty text gives the fallback [7] and not an
        // empty array. A bare number is no list.
        Assert.Equal([1, 2, 3], Read("1,2,,3").Value);
        Assert.Equal([5], Read("5,").Value);
        Assert.Equal([7], Read("").Value);
        Assert.Equal("'x' is not an integer value", Read("1,x").Errors.Single().ErrorMessage);
        Assert.StartsWith("Should be a string representation of array", Read(5).Errors.Single().ErrorMessage);

        static Validated<int[]> Read(BundleValue value)
        {
            var item = Item(("list", value));
            return ValidationUtils.GetArrayOfInt(item.Attributes, "list", item, [7]);
        }
    }

    [Fact]
    public void AnExperimentChangesAValueForItsGroups()
    {
        // Group A has its own value; group B and a player without a group fall back to the plain
        // "hide".
        var hidden = Item(("hide", false), ("hide/A", true)).ShouldHasOptAbTestedBoolAttr("hide").Value.Value;
        Assert.Equal([true, false, false],
            new[] { Option.Some(ExperimentGroup.A), Option.Some(ExperimentGroup.B), default }.Select(hidden.Resolve));
        // A group's value needs the plain one beside it, while a group's value of the wrong kind
        // is reported under its own path.
        Assert.Equal(["hide"], Errors(Item(("hide/a", true)).ShouldHasOptAbTestedBoolAttr("hide")));
        Assert.Equal(["hide/c"], Errors(Item(("hide", 1), ("hide/c", "no flag")).ShouldHasOptAbTestedBoolAttr("hide")));
        Assert.True(Item().ShouldHasOptAbTestedBoolAttr("hide").Value.IsEmpty);
    }

    private static IEnumerable<string> Errors<T>(Validated<T> validated) => validated.Errors.Select(error => error.PropertyName);

    /// <summary>
    /// Single holds only because the catalog starts without the least content.
    /// </summary>
    private static ItemBlueprint Item(params (BundlePath, BundleValue)[] attributes) =>
        new TestCatalog(playable: false).Item("thing", "", attributes).Raw().ItemBlueprints.Single();
}
