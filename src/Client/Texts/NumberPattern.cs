using Engine;

namespace Client.Texts;

/// <summary>Fills the places of a text, such as "{0:00}:{1:00}", with numbers that run. It makes no garbage.</summary>
public static class NumberPattern
{
    private const int LongestNumber = 32;

    /// <summary>How many values a text needs: two for "{1} s", because the first place is "{0}".</summary>
    public static int CountPlaces(ReadOnlySpan<char> pattern)
    {
        var count = 0;
        for (var at = pattern.IndexOf('{'); at >= 0 && at + 1 < pattern.Length; at = pattern.IndexOf('{'))
        {
            pattern = pattern[(at + 1)..];
            if (char.IsAsciiDigit(pattern[0])) count = Math.Max(count, pattern[0] - '0' + 1);
        }

        return count;
    }

    /// <param name="text">Shows the result.</param>
    /// <param name="pattern">Braces that name none of the numbers stay as they are.</param>
    /// <param name="numbers">Ten at most.</param>
    /// <param name="format">For the places that have none of their own.</param>
    public static void WriteNumbers(this Text text, ReadOnlySpan<char> pattern, ReadOnlySpan<int> numbers, string? format = null)
    {
        Span<char> line = stackalloc char[pattern.Length + (pattern.Count('{') * LongestNumber)];
        var length = 0;
        while (!pattern.IsEmpty)
        {
            if (pattern is ['{', var digit, '}' or ':', ..] && (uint)(digit - '0') < numbers.Length
                && pattern.IndexOf('}') is > 0 and var end)
            {
                numbers[digit - '0'].TryFormat(
                    line[length..], out var written, end > 2 ? pattern[3..end] : format, LocalizationWrapper.CurrentCultureInfo);
                length += written;
                pattern = pattern[(end + 1)..];
            }
            else
            {
                line[length++] = pattern[0];
                pattern = pattern[1..];
            }
        }

        text.Write(line[..length]);
    }
}
