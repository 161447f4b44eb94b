namespace Tharnfall.Tests.Home;

/// <summary>What can be pressed in each sight, and where it has led: finds the way to what was never pressed.</summary>
internal sealed class PressMap(Random random)
{
    private const string Gone = "";

    /// <summary>By sight and button. Null for what was never pressed.</summary>
    private readonly Dictionary<string, Dictionary<string, string?>> _leadsTo = [];

    /// <summary>How often a button was missed where it had been seen.</summary>
    private readonly Dictionary<(string Sight, string Button), int> _missed = [];

    public int Pressed => _leadsTo.Values.Sum(static ways => ways.Values.Count(static way => way is not null));

    public int Sights => _leadsTo.Count;

    /// <summary>Something new, or the first step towards it; now and then anything, for orders that nobody thinks of.</summary>
    /// <returns>Null where nothing new is left to be reached.</returns>
    public string? Choose(string sight, ICollection<string> buttons)
    {
        if (!_leadsTo.TryGetValue(sight, out var ways)) _leadsTo[sight] = ways = [];
        foreach (var button in buttons) ways.TryAdd(button, null);
        foreach (var button in ways.Keys.Where(known => ways[known] is null && !buttons.Contains(known)).ToArray())
        {
            // A card that was there need not come back.
            if ((_missed[(sight, button)] = _missed.GetValueOrDefault((sight, button)) + 1) > 2) ways[button] = Gone;
        }

        if (buttons.Count > 0 && random.Next(8) == 0) return buttons.ElementAt(random.Next(buttons.Count));
        return buttons.FirstOrDefault(button => ways[button] is null) ?? FindWay(sight, buttons);
    }

    /// <returns>True for the first time.</returns>
    public bool Learn(string sight, string button, string nextSight)
    {
        var isNew = _leadsTo[sight][button] is null;
        _leadsTo[sight][button] = nextSight;
        return isNew;
    }

    private string? FindWay(string from, IEnumerable<string> buttons)
    {
        var (seen, queue) = (new HashSet<string> { from }, new Queue<(string Sight, string First)>());
        foreach (var button in buttons)
        {
            if (_leadsTo[from][button] is { } to && seen.Add(to)) queue.Enqueue((to, button));
        }

        while (queue.TryDequeue(out var at))
        {
            if (!_leadsTo.TryGetValue(at.Sight, out var ways)) continue;
            if (ways.ContainsValue(null)) return at.First;
            foreach (var to in ways.Values)
            {
                if (seen.Add(to!)) queue.Enqueue((to!, at.First));
            }
        }

        return null;
    }
}
