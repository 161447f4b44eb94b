namespace Backend.Matches;

/// <summary>
/// Remembers who has left matches without anybody in them. It happens to everybody; but each has cost a server's room, so whoever makes a
/// habit of it waits longer each time.
/// </summary>
internal sealed class Deserters
{
    /// <summary>So many cost nothing.</summary>
    private const int Forgiven = 2;

    private static readonly TimeSpan FirstWait = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan LongestWait = TimeSpan.FromMinutes(5);
    private static readonly TimeSpan Memory = TimeSpan.FromMinutes(10);

    private readonly Dictionary<string, (int Times, DateTime Last)> _known = [];

    public void Note(string playerId, DateTime now)
    {
        foreach (var (known, (_, last)) in _known)
        {
            if (now - last > Memory) _known.Remove(known);
        }

        _known[playerId] = (_known.GetValueOrDefault(playerId).Times + 1, now);
    }

    /// <summary>Until then the player gets no match. What is forgiven has ended before it began: he may be noted while he asks.</summary>
    public DateTime FindEnd(string playerId)
    {
        var (times, last) = _known.GetValueOrDefault(playerId);
        if (times <= Forgiven) return default;
        // After some forty times the doubled one would be longer than any time there is.
        var doubled = FirstWait.TotalSeconds * Math.Pow(2, times - Forgiven - 1);
        return last.AddSeconds(Math.Min(doubled, LongestWait.TotalSeconds));
    }
}
