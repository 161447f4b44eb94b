using System.Text.RegularExpressions;

namespace Tharn.Common.Logger;

/// <summary>
/// Says the same trouble once a minute, and how often it came meanwhile. A full disk fails every request of every player: line by line,
/// that would hide all else and fill the disk anew.
/// </summary>
internal sealed partial class RepeatedErrors(TimeProvider time)
{
    private const int MaxKinds = 1000;

    private static readonly TimeSpan Interval = TimeSpan.FromMinutes(1);

    private readonly Dictionary<string, (long SaidAt, int Hidden)> _kinds = [];

    /// <summary>Whether trouble has to be told now. Each request and each player has a number, and all of them the same trouble.</summary>
    /// <param name="hidden">How many of its kind were not told since the last one.</param>
    public bool IsDue(string trouble, out int hidden)
    {
        var kind = Numbers().Replace(trouble, "#");
        lock (_kinds)
        {
            var isKnown = _kinds.TryGetValue(kind, out var last);
            hidden = last.Hidden;
            if (isKnown && time.GetElapsedTime(last.SaidAt) < Interval)
            {
                _kinds[kind] = last with { Hidden = hidden + 1 };
                return false;
            }

            if (_kinds.Count >= MaxKinds) _kinds.Clear();
            _kinds[kind] = (time.GetTimestamp(), 0);
            return true;
        }
    }

    /// <summary>Addresses, times and ids too, with the room before them.</summary>
    [GeneratedRegex(@"\s*[\w.:@+-]*\d[\w.:@+-]*")]
    private static partial Regex Numbers();
}
