namespace Tharn.Meta;

/// <summary>Tells whether any creature of a type has a thing locked or unlocked; with several creatures both can hold.</summary>
public sealed class LuaScriptItemsCollection<T>(
    Func<Tharn, IEnumerable<T>> things, Func<T, string> thingKey, Func<T, (bool IsLocked, bool IsUnlocked)> state)
{
    private readonly Dictionary<string, HashSet<string>> _locked = new(StringComparer.InvariantCultureIgnoreCase);
    private readonly Dictionary<string, HashSet<string>> _unlocked = new(StringComparer.InvariantCultureIgnoreCase);

    public void Register(Tharn tharn)
    {
        foreach (var thing in things(tharn))
        {
            var (isLocked, isUnlocked) = state(thing);
            if (isLocked) Add(_locked, tharn, thing);

            if (isUnlocked) Add(_unlocked, tharn, thing);
        }
    }

    public bool ContainsLocked(string tharn, string thing) => _locked.TryGetValue(tharn, out var known) && known.Contains(thing);

    public bool ContainsUnlocked(string tharn, string thing) => _unlocked.TryGetValue(tharn, out var known) && known.Contains(thing);

    private void Add(Dictionary<string, HashSet<string>> states, Tharn tharn, T thing)
    {
        if (!states.TryGetValue(tharn.BalancePrefix.Value, out var known))
            states.Add(tharn.BalancePrefix.Value, known = new HashSet<string>(StringComparer.InvariantCultureIgnoreCase));

        known.Add(thingKey(thing));
    }
}
