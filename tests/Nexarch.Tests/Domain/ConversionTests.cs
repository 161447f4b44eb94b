/*
 * Checks the lenient reads of bundle values, which accept a typed value or a text that spells it.
 * Durations are parsed from numbers with units, and a failed parse reports false with a zero
 * result.
 */
using Nexarch.Common;
using Nexarch.Domain;
using Nexarch.Domain.Model.Bundles;

namespace Nexarch.Tests.Domain;

public class ConversionTests
{
    /// <summary>
    /// Units may repeat, so '1m1m250ms' is 60,000 + 60,000 + 250 = 120,250. Blanks may separate
    /// parts, but not a number from its unit. Two billion days fit an int but not a TimeSpan, and
    /// must fail without throwing.
    /// </summary>
    [Theory]
    [InlineData("1h30m", 5400_000)]
    [InlineData(" 1d  2h ", 93600_000)]
    [InlineData("2D", 172800_000)]
    [InlineData("1m1m250ms", 120_250)]
    [InlineData("", null)]
    [InlineData("   ", null)]
    [InlineData("90", null)]
    [InlineData("1 h", null)]
    [InlineData("1.5h", null)]
    [InlineData("5min", null)]
    [InlineData("-5m", null)]
    [InlineData("1h,", null)]
    [InlineData("h1", null)]
    [InlineData("99999999999d", null)]
    [InlineData("2000000000d", null)]
    public void DurationsAreSumsOfNumbersWithUnits(string text, int? milliseconds)
    {
        Assert.Equal(milliseconds is not null, BundleValueConversions.TryConvertStringToTimeSpan(text, out var result));
        Assert.Equal(milliseconds ?? 0, result.TotalMilliseconds);
    }

    [Fact]
    public void TypedValuesAndTextsAreReadAlike()
    {
        var bundle = new DetachedBundle { ["yes"] = "Y", ["no"] = false, ["time"] = "2s", ["number"] = 1 };
        Assert.True(bundle.GetBoolWithConversion("yes", false));
        Assert.False(bundle.GetBoolWithConversion("no", true));
        Assert.Equal(TimeSpan.FromSeconds(2), bundle.GetTimeSpanWithConversion("time", default));
        Assert.Equal("1", bundle.GetStringWithConversion("number", null));
        // The optional path only serves the message, to name the value.
        var error = Assert.Throws<NexarchException>(() => bundle["time"].AsBoolWithConversion(Option.Some<BundlePath>("a.b")));
        Assert.Equal("Can't convert value of 'a.b' from 'String' to 'Boolean'.", error.Message);
        // A number converts to text but not to a bool.
        Assert.Throws<NexarchException>(() => bundle.GetBoolWithConversion("number", true));
    }
}
