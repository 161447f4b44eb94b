namespace Engine;

/// <summary>
/// Plain objects that are made ahead, lent and given back. The one that has rested longest goes out first, as it came back.
/// </summary>
public sealed class Spares<T> where T : class
{
    private readonly Queue<T> _resting;
    private readonly Func<T> _make;

    public Spares(int count, Func<T> make)
    {
        (_resting, _make) = (new Queue<T>(count), make);
        while (_resting.Count < count) _resting.Enqueue(make());
    }

    /// <summary>A new one where none is left.</summary>
    public T Take() => _resting.TryDequeue(out var spare) ? spare : _make();

    public void Return(T spare) => _resting.Enqueue(spare);
}
