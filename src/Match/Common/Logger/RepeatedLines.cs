using System.Runtime.InteropServices;
using System.Text.RegularExpressions;

namespace Tharn.Common.Logger;

/// <summary>
/// Says the same trouble once a minute, and how often it came meanwhile. A full disk fails every request of every player, and strangers
/// cause some lines at will, in words of their own: so no place in the code says more in a minute than anybody reads.
/// </summary>
internal sealed partial class RepeatedLines(TimeProvider time)
{
    /// <summary>In a minute from one place. As many players come to a full server.</summary>
    private const int MostNews = 600;
    private const int MostTroubles = 60;

    private const int MaxKinds = 1000;

    private static readonly TimeSpan Interval = TimeSpan.FromMinutes(1);

    private readonly Lock _lock = new();
    private readonly Dictionary<string, Count> _troubles = [];
    private readonly Dictionary<(string, int), Count> _places = [];

    /// <summary>Whether a line has to be written now.</summary>
    /// <param name="trouble">Each request and each player has a number, and all of them the same trouble. Null for news.</param>
    /// <param name="hidden">How many of its kind were not written since the last one.</param>
    public bool IsDue(string place, int line, string? trouble, out int hidden)
    {
        hidden = 0;
        lock (_lock)
        {
            return (trouble is null || Take(_troubles, Numbers().Replace(trouble, "#"), 1, ref hidden))
                && Take(_places, (place, line), trouble is null ? MostNews : MostTroubles, ref hidden);
        }
    }

    private bool Take<T>(Dictionary<T, Count> counts, T kind, int most, ref int hidden)
        where T : notnull
    {
        if (counts.Count >= MaxKinds && !counts.ContainsKey(kind)) counts.Clear();
        ref var last = ref CollectionsMarshal.GetValueRefOrAddDefault(counts, kind, out var isKnown);
        if (!isKnown || time.GetElapsedTime(last.Since) >= Interval)
        {
            hidden += last.Hidden;
            last = new Count(time.GetTimestamp(), 1, 0);
            return true;
        }

        var isDue = last.Written < most;
        last = isDue ? last with { Written = last.Written + 1 } : last with { Hidden = last.Hidden + hidden + 1 };
        return isDue;
    }

    /// <summary>Addresses, times and ids too, with the room before them.</summary>
    [GeneratedRegex(@"\s*[\w.:@+-]*\d[\w.:@+-]*")]
    private static partial Regex Numbers();

    private readonly record struct Count(long Since, int Written, int Hidden);
}
