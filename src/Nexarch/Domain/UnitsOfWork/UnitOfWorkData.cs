using Nexarch.Common;

namespace Nexarch.Infrastructure;

/// <summary>What happened in an operation without changing the player. Hooks that rest run for it all the same.</summary>
public interface IHookNews
{
    bool IsEmpty { get; }
}

/// <summary>Values that the handlers and hooks of one operation leave for each other.</summary>
public sealed class UnitOfWorkData
{
    private readonly Dictionary<string, object> _data = new(StringComparer.Ordinal);

    /// <summary>Something is left here that hooks must hear of, though no event tells of it.</summary>
    public bool HasNews => _data.Values.Any(value => value is IHookNews { IsEmpty: false });

    public bool ContainsKey(string key) => _data.ContainsKey(key);

    public void Set(string key, object value) => _data[key] = Ensure.NotNull(value, nameof(value));

    public void Remove(string key) => _data.Remove(key);

    public void Clear() => _data.Clear();

    public Option<object> GetOptional(string key) => _data.GetOptional(key);

    public Option<T> GetOptional<T>(string key) => GetOptional(key).Map(value => (T)value);

    public object Get(string key) =>
        GetOptional(key).GetOrThrow(() => new NexarchException($"Key '{key}' does not found in Unit Of Work data."));

    public T Get<T>(string key) => (T)Get(key);
}
