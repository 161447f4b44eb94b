using System.Globalization;
using Engine;

namespace Client.Texts;

/// <summary>Amounts as the interface writes them: from 10 000 on with a space between the thousands.</summary>
public static class NumericFormatExtension
{
    private const int GroupedFrom = 10000;

    private static readonly NumberFormatInfo Spaced = CustomFormat();

    public static string Format(int value) => value.ToString(WholeFormat(value), Spaced);

    /// <summary>Shows what <see cref="Format(int)"/> gives, without making a string of it.</summary>
    public static void WriteAmount(this Text text, int value) => text.Write(value, WholeFormat(value), Spaced);

    public static string Format(float value) => value.ToString(value < GroupedFrom ? "0.##" : "#,0.##", Spaced);

    public static string Format(double value) => value.ToString(value < GroupedFrom ? "0.##" : "#,0.##", Spaced);

    /// <summary>0.07 as 7, without what its last digits are off.</summary>
    public static double ToPercent(double share) => Math.Round(share * 100, 2);

    /// <param name="precision">Decimals of large amounts at most.</param>
    public static string Format(double value, int precision) =>
        value.ToString(value < GroupedFrom ? "0.##" : "#,0." + new string('#', precision), Spaced);

    public static NumberFormatInfo CustomFormat()
    {
        var format = (NumberFormatInfo)CultureInfo.InvariantCulture.NumberFormat.Clone();
        format.NumberGroupSeparator = " ";
        return format;
    }

    private static string WholeFormat(int value) => value < GroupedFrom ? "0" : "#,0";
}
