using System.Runtime.InteropServices;
using System.Text.RegularExpressions;

namespace Tharn.Common.Logger;

/// <summary>
/// Says the same only so often a minute, and how often it came meanwhile. A full disk fails every request of every player, and strangers
/// cause some lines at will: one by one, those would hide all else and fill the disk.
/// </summary>
internal sealed partial class RepeatedLines(TimeProvider time)
{
    private const int MaxKinds = 1000;

    private static readonly TimeSpan Interval = TimeSpan.FromMinutes(1);

    private readonly Dictionary<(string, int), (long Since, int Said, int Hidden)> _kinds = [];

    /// <summary>Each request and each player has a number, and all of them the same trouble.</summary>
    public static string WithoutNumbers(string trouble) => Numbers().Replace(trouble, "#");

    public static string Describe(int hidden) => hidden > 0 ? $" (and {hidden} more since this was last said)" : "";

    /// <summary>Whether one more has to be told now.</summary>
    /// <param name="kind">A text, or a place in the code with its line.</param>
    /// <param name="most">Lines of the kind in a minute.</param>
    /// <param name="hidden">How many of its kind were not told since the last one.</param>
    public bool IsDue((string, int) kind, int most, out int hidden)
    {
        hidden = 0;
        lock (_kinds)
        {
            if (_kinds.Count >= MaxKinds && !_kinds.ContainsKey(kind)) _kinds.Clear();
            ref var last = ref CollectionsMarshal.GetValueRefOrAddDefault(_kinds, kind, out var isKnown);
            if (!isKnown || time.GetElapsedTime(last.Since) >= Interval)
            {
                hidden = last.Hidden;
                last = (time.GetTimestamp(), 1, 0);
                return true;
            }

            if (last.Said >= most)
            {
                last.Hidden++;
                return false;
            }

            last.Said++;
            return true;
        }
    }

    /// <summary>Addresses, times and ids too, with the room before them.</summary>
    [GeneratedRegex(@"\s*[\w.:@+-]*\d[\w.:@+-]*")]
    private static partial Regex Numbers();
}
