/*
 * Turns a joined-up name into spaced words by looking at the neighbours of each capital; null
 * gives an empty string.
 */
using System.Text;

namespace VX.Common.Extensions;

public static class EnumExtensions
{
    /// <summary>Splits a name such as "UIWindow" into words: "UI Window".</summary>
    public static string ToHumanReadableFormat(this string? source)
    {
        var result = new StringBuilder();
        for (var i = 0; i < source?.Length; i++)
        {
            if (i > 0 && char.IsUpper(source[i]))
            {
                var previous = source[i - 1];
                // In a run of capitals only the last, before a non-capital, starts a word:
                // "PlayerID" gives "Player ID", "UIWindow" splits at W.
                var startsWord = char.IsUpper(previous)
                    ? i < source.Length - 1 && !char.IsUpper(source[i + 1])
                    : previous != ' ';
                if (startsWord) result.Append(' ');
            }

            result.Append(source[i]);
        }

        return result.ToString();
    }
}
