namespace Tharn.Meta;

/// <summary>
/// How scripts count time: a text such as "3d" is a span, and says by its last letter in which unit the answer is wanted.
/// </summary>
public static class LuaScriptTime
{
    public static readonly IReadOnlyList<KeyValuePair<string, Func<TimeSpan, double>>> TimeConversion =
    [
        new("d", span => span.TotalDays),
        new("h", span => span.TotalHours),
        new("m", span => span.TotalMinutes),
    ];

    public static Func<TimeSpan, double> ConvertTime(string text) =>
        TimeConversion.FirstOrDefault(unit => text.EndsWith(unit.Key, StringComparison.Ordinal)).Value ?? throw Unsupported(text);

    /// <summary>Throws what an author should read about a bad span.</summary>
    public static void CheckTimeSpan(string timeSpanValue)
    {
        if (!TimeConversion.Any(unit => timeSpanValue.EndsWith(unit.Key, StringComparison.Ordinal)))
        {
            throw new ArgumentException(
                $"Bad TimeSpan value '{timeSpanValue}'. Supported units are {string.Join(", ", TimeConversion.Select(unit => unit.Key))}");
        }

        if (!BundleValueConversions.TryConvertStringToTimeSpan(timeSpanValue, out _))
            throw new ArgumentException($"Bad TimeSpan value '{timeSpanValue}'");
    }

    internal static TharnException Unsupported(string text) => new($"Unsupported timeSpan format '{text}'");
}
