using System.Collections.Concurrent;

namespace Nexarch.Domain.Model;

/// <summary>
/// Shares one object for each text it is made from. Texts can come from outside, so past the limit, and for long texts, objects are made
/// anew and not kept; equality must therefore never depend on identity.
/// </summary>
public sealed class Interner<T>(Func<string, T> create, int limit = Interner<T>.DefaultLimit)
    where T : class
{
    public const int DefaultLimit = 10_000;
    public const int MaxLength = 100;

    private readonly ConcurrentDictionary<string, T> _known = new(StringComparer.Ordinal);
    private int _count;

    public T Get(string text)
    {
        if (text is not null && _known.TryGetValue(text, out var known)) return known;

        var made = create(text!);
        if (text!.Length > MaxLength || Volatile.Read(ref _count) >= limit) return made;

        if (_known.TryAdd(text, made))
        {
            Interlocked.Increment(ref _count);
            return made;
        }

        return _known[text];
    }
}
