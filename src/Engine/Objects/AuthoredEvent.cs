using System.Buffers;
using System.Reflection;

namespace Engine;

/// <summary>
/// Something that happened, for listeners added in code or named in a template: <c>"Clicked": [{ "target": "#door", "method":
/// "Open" }]</c>. The named method takes no argument, or the text, number or truth value given as "argument".
/// </summary>
public sealed class AuthoredEvent : IReadsContent
{
    private readonly List<Action> _listeners = [];

    [Authored]
    private List<AuthoredCall> _calls = [];

    /// <summary>Somebody hears of it.</summary>
    public bool HasListeners => _listeners.Count + _calls.Count > 0;

    public void AddListener(Action listener) => _listeners.Add(listener);

    public void RemoveListener(Action listener) => _listeners.Remove(listener);

    /// <summary>Drops the listeners added in code; those of the template stay.</summary>
    public void RemoveAllListeners() => _listeners.Clear();

    public void Invoke()
    {
        foreach (var call in _calls) call.Invoke(null);
        Listeners.Call(_listeners, 0, static (listener, _) => listener());
    }

    void IReadsContent.Read(ContentNode node, ContentReader reader) => _calls = reader.Read<List<AuthoredCall>>(node) ?? [];
}

/// <summary>Like <see cref="AuthoredEvent"/>, with a value. A method named in the template may take the value or nothing.</summary>
public sealed class AuthoredEvent<T> : IReadsContent
{
    private readonly List<Action<T>> _listeners = [];

    [Authored]
    private List<AuthoredCall> _calls = [];

    public void AddListener(Action<T> listener) => _listeners.Add(listener);

    public void RemoveListener(Action<T> listener) => _listeners.Remove(listener);

    public void Invoke(T value)
    {
        foreach (var call in _calls) call.Invoke(value);
        Listeners.Call(_listeners, value, static (listener, value) => listener(value));
    }

    void IReadsContent.Read(ContentNode node, ContentReader reader) => _calls = reader.Read<List<AuthoredCall>>(node) ?? [];
}

/// <summary>A call that a template asks for.</summary>
public sealed class AuthoredCall
{
    public Component? Target;
    public string Method = "";
    public ContentNode? Argument;

    private MethodInfo? _method;

    internal void Invoke(object? value)
    {
        if (Target.IsGone()) return;
        try
        {
            _method ??= Target.GetType().GetMethods(BindingFlags.Instance | BindingFlags.Public)
                .Where(method => method.Name == Method && method.GetParameters().Length <= 1)
                .MaxBy(method => method.GetParameters().Length == (value is null && Argument is null ? 0 : 1))
                ?? throw new MissingMethodException(Target.GetType().Name, Method);
            var parameters = _method.GetParameters();
            if (parameters.Length == 0) _method.Invoke(Target, null);
            else _method.Invoke(Target, [Argument is null ? value : Convert.ChangeType(Argument.Text, parameters[0].ParameterType, null)]);
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception is TargetInvocationException { InnerException: { } inner } ? inner : exception);
        }
    }
}

internal static class Listeners
{
    /// <summary>Calls a copy of the list, so that a listener may take itself off.</summary>
    public static void Call<T, TValue>(List<T> listeners, TValue value, Action<T, TValue> call)
    {
        if (listeners.Count == 0) return;
        var copy = ArrayPool<T>.Shared.Rent(listeners.Count);
        listeners.CopyTo(copy);
        foreach (var listener in copy.AsSpan(0, listeners.Count))
        {
            try
            {
                call(listener, value);
            }
            catch (Exception exception)
            {
                EngineLog.Report(exception);
            }
        }

        ArrayPool<T>.Shared.Return(copy, clearArray: true);
    }
}
