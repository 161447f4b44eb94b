/*
 * Pins the exact texts and units that numbers and time spans turn into, from grouped amounts to
 * Roman numerals and countdowns.
 */
using System.Globalization;
using Client.Texts;

namespace Client.Tests.Texts;

public sealed class NumberTextTests
{
    /// <summary>
    /// Grouping is decided before rounding: 9999.999 is still below ten thousand and reads "10000"
    /// without a gap. Whole values go through the int overload.
    /// </summary>
    [Theory]
    [InlineData(9999, "9999")]
    [InlineData(1234567, "1 234 567")]
    [InlineData(-3, "-3")]
    [InlineData(12.5, "12.5")]
    [InlineData(9999.999, "10000")]
    [InlineData(10000.456, "10 000.46")]
    public void ThousandsStandApartFromTenThousandOn(double value, string text) =>
        Assert.Equal(text, value == (int)value ? NumericFormatExtension.Format((int)value) : NumericFormatExtension.Format(value));

    /// <summary>
    /// The precision has no effect on 12.3456, which keeps two decimals although 3 is asked for.
    /// </summary>
    [Fact]
    public void PrecisionIsForLargeAmounts() =>
        Assert.Equal(("12 345.679", "12.35", "12 346"), (
            NumericFormatExtension.Format(12345.6789, 3), NumericFormatExtension.Format(12.3456, 3),
            NumericFormatExtension.Format(12345.6789, 0)));

    /// <summary>
    /// In double, 0.07 * 100 gives 7.000000000000001, so a bare multiplication would not pass.
    /// </summary>
    [Theory]
    [InlineData(0.07, "7")]
    [InlineData(0.125, "12.5")]
    public void AShareReadsAsPercent(double share, string text) =>
        Assert.Equal(text, NumericFormatExtension.ToPercent(share).ToString(CultureInfo.InvariantCulture));

    /// <summary>
    /// Only the ones are written by subtraction: 49 is XXXXIX, not XLIX.
    /// </summary>
    [Theory]
    [InlineData(0, "")]
    [InlineData(4, "IV")]
    [InlineData(9, "IX")]
    [InlineData(14, "XIV")]
    [InlineData(49, "XXXXIX")]
    public void PlacesHaveRomanNumerals(int number, string name) => Assert.Equal(name, new SlotNumber(number).Name);

    /// <summary>
    /// Smaller units are cut off, not rounded: a day and 59 minutes gives 1 and 0.
    /// </summary>
    [Theory]
    [InlineData("1.00:59:00", TimerType.DayHour, 1, 0)]
    [InlineData("01:00:00", TimerType.HourMinute, 1, 0)]
    [InlineData("00:59:59", TimerType.MinuteSecond, 59, 59)]
    [InlineData("-00:00:30", TimerType.MinuteSecond, 0, -30)]
    public void ACountdownHasItsTwoLargestUnits(string span, TimerType type, int first, int second) =>
        Assert.Equal((type, first, second), (TimeSpan.Parse(span).TimeSpanToTimer(out var larger, out var smaller), larger, smaller));
}
