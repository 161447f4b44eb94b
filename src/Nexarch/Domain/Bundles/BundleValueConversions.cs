/*
 * Reads attributes leniently, taking text where a flag or a duration is wanted. The Get methods
 * fall back to the default only for a missing attribute; text that can't be read throws. Flags and
 * durations go through AttributeErrors.Read, which notes the path in the exception, and then
 * through the As methods, which accept the proper type or parse a string with the TryConvert
 * methods.
 */
using System.Text.RegularExpressions;
using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;

namespace Nexarch.Domain;

/// <summary>Reads catalog attributes that designers may have typed as text: a flag as "Y" or "true", a duration as "1h 30m".</summary>
public static partial class BundleValueConversions
{
    /// <summary>
    /// Case doesn't matter, so "M" is a minute just as "m" is.
    /// </summary>
    private static readonly Dictionary<string, TimeSpan> TimeUnits = new(StringComparer.OrdinalIgnoreCase)
    {
        ["d"] = TimeSpan.FromDays(1),
        ["h"] = TimeSpan.FromHours(1),
        ["m"] = TimeSpan.FromMinutes(1),
        ["s"] = TimeSpan.FromSeconds(1),
        ["ms"] = TimeSpan.FromMilliseconds(1),
    };

    /// <summary>
    /// Uses GetOptional and not Read because printing works for every kind, so there is no wrong
    /// type to report.
    /// </summary>
    public static string? GetStringWithConversion(this IBundleAttributeProvider bundle, BundlePath path, string? defaultValue) =>
        bundle.GetOptional(path).Map(AsStringWithConversion).GetOrElse(defaultValue);

    /// <summary>
    /// The text is the printed form: true gives "True", and a double is rounded to four decimals.
    /// </summary>
    public static string AsStringWithConversion(this BundleValue value) => value.ToString()!;

    public static bool GetBoolWithConversion(this IBundleAttributeProvider bundle, BundlePath path, bool defaultValue) =>
        bundle.Read(path, value => value.AsBoolWithConversion()).GetOrElse(defaultValue);

    /// <summary>The path is only named in the error.</summary>
    public static bool AsBoolWithConversion(this BundleValue value, Option<BundlePath> path = default)
    {
        if (value.UnderlyingType == typeof(bool)) return value.AsBool();

        return value.UnderlyingType == typeof(string) && TryConvertStringToBool(value.AsString(), out var result)
            ? result
            : throw Inconvertible(value, path, nameof(Boolean));
    }

    public static TimeSpan GetTimeSpanWithConversion(this IBundleAttributeProvider bundle, BundlePath path, TimeSpan defaultValue) =>
        bundle.Read(path, value => value.AsTimeSpanWithConversion()).GetOrElse(defaultValue);

    public static TimeSpan AsTimeSpanWithConversion(this BundleValue value, Option<BundlePath> path = default)
    {
        // Numbers are refused here, although AsTimeSpan would read them as ticks.
        if (value.UnderlyingType == typeof(TimeSpan)) return value.AsTimeSpan();

        return value.UnderlyingType == typeof(string) && TryConvertStringToTimeSpan(value.AsString(), out var result)
            ? result
            : throw Inconvertible(value, path, nameof(TimeSpan));
    }

    /// <summary>
    /// The return value tells whether the text was understood, the result what it means: "n" gives
    /// true and false, "no" gives false and false. Spaces are not trimmed.
    /// </summary>
    public static bool TryConvertStringToBool(string text, out bool result)
    {
        result = text.ToUpperInvariant() is "Y" or "T" or "TRUE";
        return result || text.ToUpperInvariant() is "N" or "F" or "FALSE";
    }

    /// <summary>Reads a sum of whole numbers, each with its unit right behind it: "1h30m", "1d 12h", "500ms".</summary>
    public static bool TryConvertStringToTimeSpan(string text, out TimeSpan result)
    {
        result = default;
        var match = Duration().Match(text);
        if (!match.Success) return false;

        var ticks = 0L;
        // Each repetition of the pattern captures one number and one unit, so the two lists pair
        // up in order: "1h 30m" gives (1, h) and (30, m).
        foreach (var (number, unit) in match.Groups["number"].Captures.Zip(match.Groups["unit"].Captures))
        {
            // Dividing the room that is left avoids an overflow in the test itself. Numbers above
            // the int range and unknown units such as "3w" are refused too.
            if (!int.TryParse(number.Value, out var count)
                || !TimeUnits.TryGetValue(unit.Value, out var length)
                || count > (long.MaxValue - ticks) / length.Ticks)
            {
                return false;
            }

            // For "1h 30m" this adds 36000000000 and then 18000000000 ticks. A unit may occur
            // twice, and "1h 1h" is two hours.
            ticks += count * length.Ticks;
        }

        result = new TimeSpan(ticks);
        return true;
    }

    /// <summary>
    /// Needs at least one pair, so empty text fails, as do "1 h", "-1h" and "1.5h".
    /// </summary>
    [GeneratedRegex(@"^\s*((?<number>[0-9]+)(?<unit>\p{L}+)(?=[0-9]|\s|\z)\s*)+\z")]
    private static partial Regex Duration();

    /// <summary>
    /// Without a path the message leaves out the "value of" part.
    /// </summary>
    private static NexarchException Inconvertible(BundleValue value, Option<BundlePath> path, string target) =>
        new($"Can't convert {path.Map(name => $"value of '{name}' from ").GetOrElse("")}'{value.UnderlyingType.Name}' to '{target}'.");
}

/// <summary>Well-known counters among a player's attributes.</summary>
public static class Counters
{
    public static readonly BundlePath GamesStarted = "__games_started";
}
