namespace Tharnfall.Tests.Home;

/// <summary>What can be pressed in each sight, and where it has led: finds the way to what was never pressed.</summary>
internal sealed class PressMap(Random random)
{
    /// <summary>By sight and button. Null for what was never pressed.</summary>
    private readonly Dictionary<string, Dictionary<string, string?>> _leadsTo = [];

    /// <summary>How often a button was missed where it had been seen, since it was seen last.</summary>
    private readonly Dictionary<(string Sight, string Button), int> _missed = [];

    public int Pressed => _leadsTo.Values.Sum(static ways => ways.Values.Count(static way => way is not null));

    public int Sights => _leadsTo.Count;

    /// <summary>Something new, or the first step towards it; now and then anything, for orders that nobody thinks of.</summary>
    /// <returns>Null where nothing new is left to be reached.</returns>
    public string? Choose(string sight, ICollection<string> buttons)
    {
        if (!_leadsTo.TryGetValue(sight, out var ways)) _leadsTo[sight] = ways = [];
        foreach (var button in buttons) ways.TryAdd(button, null);
        foreach (var button in ways.Keys)
            _missed[(sight, button)] = buttons.Contains(button) ? 0 : _missed.GetValueOrDefault((sight, button)) + 1;
        if (buttons.Count > 0 && random.Next(8) == 0) return buttons.ElementAt(random.Next(buttons.Count));
        // What has just come up may be gone after the next press.
        return ways.Keys.LastOrDefault(button => ways[button] is null && buttons.Contains(button)) ?? FindWay(sight, buttons);
    }

    /// <summary>Something was never there before, in a sight that he knows.</summary>
    public bool HasNews(string sight, IEnumerable<string> buttons) =>
        _leadsTo.TryGetValue(sight, out var ways) && !buttons.All(ways.ContainsKey);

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
            if (!_leadsTo.TryGetValue(at.Sight, out var ways)) return at.First;
            // A card that was there need not come back.
            foreach (var (_, to) in ways.Where(way => _missed[(at.Sight, way.Key)] <= 2))
            {
                if (to is null) return at.First;
                if (seen.Add(to)) queue.Enqueue((to, at.First));
            }
        }

        return null;
    }
}
