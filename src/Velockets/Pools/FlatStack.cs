using System.Diagnostics.CodeAnalysis;

namespace Velockets.Pools;

/// <summary>A stack over a growable list.</summary>
public sealed class FlatStack<T>
{
    private readonly List<T> _items = [];

    public void Push(T item) => _items.Add(item);

    public bool TryPop([MaybeNullWhen(false)] out T result)
    {
        var last = _items.Count - 1;
        if (last < 0)
        {
            result = default;
            return false;
        }

        result = _items[last];
        _items.RemoveAt(last);
        return true;
    }
}
