using System.Globalization;

namespace Client.Texts;

/// <summary>Amounts as the interface writes them: from 10 000 on with a space between the thousands.</summary>
public static class NumericFormatExtension
{
    private const int GroupedFrom = 10000;

    private static readonly NumberFormatInfo Spaced = CustomFormat();

    public static string Format(int value) => value.ToString(value < GroupedFrom ? "0" : "#,0", Spaced);

    public static string Format(float value) => value.ToString(value < GroupedFrom ? "0.##" : "#,0.##", Spaced);

    public static string Format(double value) => value.ToString(value < GroupedFrom ? "0.##" : "#,0.##", Spaced);

    /// <param name="precision">Decimals of large amounts at most.</param>
    public static string Format(double value, int precision) =>
        value.ToString(value < GroupedFrom ? "0.##" : "#,0." + new string('#', precision), Spaced);

    public static NumberFormatInfo CustomFormat()
    {
        var format = (NumberFormatInfo)CultureInfo.InvariantCulture.NumberFormat.Clone();
        format.NumberGroupSeparator = " ";
        return format;
    }
}
