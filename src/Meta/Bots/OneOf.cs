using System.Collections;

namespace Tharn.Meta;

/// <summary>A choice by weight: the more weight a value has, the more often it is drawn. Reads as the list of its values.</summary>
public sealed class OneOf<T> : IEnumerable<T>
{
    private readonly List<Entry> _entries = [];
    private double _total;

    public int Count => _entries.Count;

    public void Add(double weight, T value)
    {
        _entries.Add(new Entry(weight, value));
        _total += weight;
    }

    /// <summary>Nothing only where nothing was added.</summary>
    public Option<T> Get()
    {
        if (_entries.Count == 0) return default;
        var threshold = Random.Shared.NextDouble() * _total;
        var sum = 0.0;
        foreach (var entry in _entries)
        {
            sum += entry.Weight;
            if (sum >= threshold) return Option.Some(entry.Value);
        }

        return Option.Some(_entries[^1].Value);
    }

    public IEnumerator<T> GetEnumerator() => _entries.Select(entry => entry.Value).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private readonly record struct Entry(double Weight, T Value);
}
