/*
 * Pins down how bundle paths are normalised and how bundle values convert, compare, print and
 * copy. Values enter through implicit conversions and leave through typed reads that refuse a
 * wrong kind with an exception. On top of these, the bundle tests show that a key keeps its kind
 * of value, and that a merged view equals a plain bundle with the same content.
 */
using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;

namespace Nexarch.Tests.Domain;

public class BundleTests
{
    [Fact]
    public void PathsIgnoreCaseAndOuterSlashes()
    {
        BundlePath path = "compensation/amount";
        Assert.All(new BundlePath[] { "Compensation/Amount", "/compensation/amount//", (BundlePath)"compensation" + "/amount/" }, other =>
        {
            Assert.True(path == other);
            Assert.Equal(path.GetHashCode(), other.GetHashCode());
        });
        Assert.Equal("compensation", ((BundlePath)"compensation" + "/").Value);
        // Only outer slashes are dropped; a doubled slash inside stays and makes another path.
        Assert.True(path != "compensation//amount");
        // Unsafe skips the normalising, so the capitals remain and the paths differ.
        Assert.True(path != BundlePath.Unsafe("Compensation/Amount"));
        // Equal texts give the same instance, not just equal ones.
        Assert.Same((BundlePath)"x/y", (BundlePath)"x/y");
    }

    /// <summary>
    /// Each row holds a value and one expectation per read. Null means a refusal with
    /// NexarchException, a Type means that exception, and anything else is the result. The row with
    /// an offset of one hour reads as long 0, because 36,000,000,000 ticks are one hour and UTC
    /// ticks are counted.
    /// </summary>
    public static TheoryData<BundleValue, object?[]> Reads => new()
    {
        // int, long, double, time span, date-time, text; null where the read is refused
        { 3, [3, 3L, 3.0, TimeSpan.FromTicks(3), null, null] },
        { 3_000_000_000L, [typeof(OverflowException), 3_000_000_000L, 3e9, TimeSpan.FromTicks(3_000_000_000),
            new DateTimeOffset(3_000_000_000, TimeSpan.Zero), null] },
        { 2.9, [2, 2L, 2.9, TimeSpan.FromTicks(2), null, null] },
        { TimeSpan.FromTicks(7), [null, 7L, 7.0, TimeSpan.FromTicks(7), null, null] },
        { new DateTimeOffset(36_000_000_000, TimeSpan.FromHours(1)),
            [null, 0L, null, null, new DateTimeOffset(36_000_000_000, TimeSpan.FromHours(1)), null] },
        { "5", [null, null, null, null, null, "5"] },
        { true, [null, null, null, null, null, null] },
    };

    [Theory]
    [MemberData(nameof(Reads))]
    public void AValueIsReadOnlyAsWhatItCanBe(BundleValue value, object?[] expected)
    {
        // The order must match the columns of Reads. The value types need lambdas to be boxed; a
        // method group works only for the string.
        Func<object>[] reads =
        [
            () => value.AsInt(), () => value.AsLong(), () => value.AsDouble(),
            () => value.AsTimeSpan(), () => value.AsDateTime(), value.AsString,
        ];
        foreach (var (read, result) in reads.Zip(expected))
        {
            switch (result)
            {
                case null:
                    Assert.StartsWith($"Can't convert '{value.UnderlyingType.Name}' to '", Assert.Throws<NexarchException>(read).Message);
                    break;
                case Type error:
                    Assert.Throws(error, read);
                    break;
                default:
                    Assert.Equal(result, read());
                    break;
            }
        }
    }

    [Fact]
    public void EqualityAndTextFollowTheKind()
    {
        // Doubles are equal within a small tolerance: a difference of 0.00000005 passes, 0.0000002
        // does not. Arrays of doubles follow the same rule, but an integer never equals a double
        // here.
        BundleValue tenth = 0.1;
        Assert.True(tenth == 0.10000005);
        Assert.False(tenth == 0.1000002);
        Assert.False((BundleValue)5 == 5.0);
        Assert.True((BundleValue)new[] { 0.1, 2 } == new[] { 0.10000005, 2 });
        Assert.Equal("2.5000", ((BundleValue)2.5).ToString());
        Assert.Equal("[1,2]", ((BundleValue)new[] { 1, 2 }).ToString());
        Assert.Equal("0A-FF", ((BundleValue)new byte[] { 10, 255 }).ToString());
        var noon = new DateTimeOffset(2024, 2, 1, 12, 0, 0, TimeSpan.Zero);
        // Equality compares the instant, while the text shows the clock time of the value's own
        // offset: noon UTC prints as 14:00 at +2.
        Assert.True((BundleValue)noon == noon.ToOffset(TimeSpan.FromHours(2)));
        Assert.Equal("01.02.2024 14:00:00", ((BundleValue)noon.ToOffset(TimeSpan.FromHours(2))).ToString());
    }

    [Fact]
    public void ArraysAreCopiedOnTheWayInAndOut()
    {
        // 4294967297 is 2^32 + 1, so reading it as an int array keeps the low 32 bits, which are
        // 1. A single long that is too large throws instead.
        long[] numbers = [4294967297, 2];
        BundleValue value = numbers;
        numbers[1] = 9;
        value.AsLongArray()[1] = 9;
        Assert.Equal([4294967297, 2], value.AsLongArray());
        Assert.Equal([1, 2], value.AsIntArray());
        Assert.Equal("Can't convert 'Int64[]' to 'String[]'.", Assert.Throws<NexarchException>(value.AsStringArray).Message);
    }

    [Fact]
    public void AValueNeverChangesItsType()
    {
        var bundle = new DetachedBundle { ["count"] = 1 };
        // A long and a date-time may replace an integer under the same key, but a text may not.
        // The refused write leaves the 2 in place.
        bundle.Set("count", 5_000_000_000).Set("count", DateTimeOffset.UnixEpoch).Set("count", 2);
        Assert.Throws<ArgumentException>(() => bundle["count"] = "two");
        Assert.Equal(2, bundle.GetInt("Count/", 7));
        Assert.Equal(7, bundle.GetInt("missing", 7));
        // The default stands in for a missing key only, not for a value of the wrong kind.
        Assert.Throws<NexarchException>(() => bundle.GetString("count", "default"));
        Assert.Contains("'missing' not found", Assert.Throws<NexarchException>(() => bundle["missing"]).Message);
    }

    [Fact]
    public void AnOverrideShowsThrough()
    {
        var merged = new MergedAttributes(
            new DetachedBundle { ["a"] = 1, ["b"] = 1 }.ToReadonly(), new DetachedBundle { ["b"] = 2, ["c"] = 2 }.ToReadonly());
        var expected = new DetachedBundle { ["c"] = 2, ["a"] = 1, ["b"] = 2 }.ToReadonly();
        // Checked from both sides, since the two operands are different implementations. The order
        // of keys does not matter, and the second bundle wins for 'b'.
        Assert.True(expected.Equals(merged));
        Assert.True(merged.Equals(expected));
        Assert.Equal((1, 2), (merged["a"].AsInt(), merged["b"].AsInt()));
        Assert.False(expected.Equals(new DetachedBundle { ["a"] = 1 }.ToReadonly()));
    }
}
