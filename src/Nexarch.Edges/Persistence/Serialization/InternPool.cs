namespace Nexarch.Serialization;

/// <summary>Numbers distinct elements in the order of their first appearance, so that each need be stored only once.</summary>
internal sealed class InternPool<T>
    where T : notnull
{
    private readonly Dictionary<T, int> _indexOfItem = [];
    private readonly List<T> _pool = [];

    public int Intern(T value)
    {
        if (!_indexOfItem.TryGetValue(value, out var index))
        {
            index = _pool.Count;
            _indexOfItem.Add(value, index);
            _pool.Add(value);
        }

        return index;
    }

    public IReadOnlyList<T> GetValues() => _pool;
}
