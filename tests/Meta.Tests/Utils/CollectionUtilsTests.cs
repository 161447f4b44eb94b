/*
 * Checks two collection helpers: shifting a list of numbers in place, and counting in a
 * dictionary.
 */
namespace Tharn.Meta.Tests;

public sealed class CollectionUtilsTests
{
    [Theory]
    [InlineData(0, "1 2 3 4")]
    [InlineData(1, "0 1 2 3")]
    [InlineData(2, "0 0 1 2")]
    [InlineData(9, "0 0 0 0")]
    public void NumbersShiftToTheRight(int shift, string expected)
    {
        // Zeros fill the front, and a shift beyond the length leaves only zeros.
        List<double> numbers = [1, 2, 3, 4];
        numbers.ShiftRight(shift);
        Assert.Equal(expected, string.Join(" ", numbers));
    }

    [Fact]
    public void CountsNeverFallBelowZero()
    {
        var counts = new Dictionary<string, int>();
        // Lowering an absent key must not add it.
        counts.Dec("a");
        Assert.Empty(counts);
        counts.Inc("a");
        counts.Dec("a");
        counts.Dec("a");
        Assert.Equal(0, counts["a"]);
    }
}
