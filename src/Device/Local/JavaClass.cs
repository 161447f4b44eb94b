using System.Collections;

namespace VX.NativeServices;

/// <summary>
/// A local class that answers for one of the device's: its methods by their names, in a collection initializer. Whoever asks for another
/// gets an error, as from the device.
/// </summary>
public sealed class JavaClass : IJavaObject, IEnumerable
{
    private readonly Dictionary<string, Func<object?[], object?>> _methods = [];

    public Dictionary<string, object?> Fields { get; init; } = [];

    public void Add(string method, Func<object?[], object?> run) => _methods.Add(method, run);

    public void Add(string method, Action<object?[]> run) => _methods.Add(method, arguments =>
    {
        run(arguments);
        return null;
    });

    /// <summary>For a method that needs the object itself.</summary>
    public void Add(string method, Action<JavaClass, object?[]> run) => Add(method, arguments => run(this, arguments));

    public object? Call(string method, params object?[] arguments) => _methods.TryGetValue(method, out var run)
        ? run(arguments)
        : throw new MissingMethodException($"The device has no method \"{method}\".");

    public object? Get(string field) => Fields[field];

    public void Set(string field, object? value) => Fields[field] = value;

    public IEnumerator GetEnumerator() => _methods.Keys.GetEnumerator();

    public void Dispose()
    {
    }
}
