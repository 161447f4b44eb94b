using System.Collections;

namespace Tharn.Meta;

/// <summary>
/// Base of the catalog's collections: the descriptions of one kind, in the catalog's order and by key. Take <see cref="Find"/> when a
/// missing one is normal, <see cref="Get"/> when it is a fault, and <see cref="GetValidated"/> while the catalog is checked.
/// </summary>
public abstract class DescriptionIndex<TKey, T>(IEnumerable<T> descriptions, Func<T, TKey> keyOf, string property) : IReadOnlyCollection<T>
    where TKey : notnull
{
    private readonly OrderedDictionary<TKey, T> _byKey = new(descriptions.Select(description =>
        KeyValuePair.Create(keyOf(description), description)));

    public int Count => _byKey.Count;

    public Option<T> Find(TKey key) => _byKey.TryGetValue(key, out var description) ? Option.Some(description) : default;

    public T Get(TKey key) => _byKey.TryGetValue(key, out var description) ? description : throw new TharnException(NotFound(key));

    public Validated<T> GetValidated(TKey key, IErrorLocation location) => Find(key).TryGetValue(out var description)
        ? Validated.Success(description)
        : Validated.Fail<T>(property, NotFound(key), location);

    public IEnumerator<T> GetEnumerator() => _byKey.Values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    protected abstract string NotFound(TKey key);
}
