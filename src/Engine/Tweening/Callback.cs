namespace Engine;

/// <summary>
/// An action with what it works on, for callers that would otherwise make a closure each time. The default one does nothing.
/// </summary>
internal readonly struct Callback
{
    private readonly Action<Delegate, object?>? _invoke;
    private readonly Delegate? _action;
    private readonly object? _state;

    private Callback(Action<Delegate, object?> invoke, Delegate action, object? state) =>
        (_invoke, _action, _state) = (invoke, action, state);

    public static Callback Of(Action action) => new(static (action, _) => ((Action)action)(), action, null);

    public static Callback Of<T>(T state, Action<T> action) where T : class =>
        new(static (action, state) => ((Action<T>)action)((T)state!), action, state);

    public void Run() => _invoke?.Invoke(_action!, _state);
}
