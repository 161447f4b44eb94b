namespace ReactiveBindings;

/// <summary>
/// Something that is worked out from properties, which it watches only while somebody watches it. For code that watches such a thing by
/// itself; the game itself uses the adapters, which watch what their conditions are about.
/// </summary>
public abstract class Expression : IReactive, ISubscriber, IDispatcherMonitor
{
    private readonly Dispatcher _dispatcher = new();
    private readonly DisposableCollection _lifetime = new();
    private bool _bound;

    protected Expression() => _dispatcher.SetMonitor(this);

    /// <summary>Ends when the last watcher leaves.</summary>
    protected ILifetime Lifetime => _lifetime;

    public virtual IDisposable Subscribe(ISubscriber subscriber) => _dispatcher.Subscribe(subscriber);

    void ISubscriber.OnChanged() => _dispatcher.Dispatch();

    void IDispatcherMonitor.OnUpdated(int subscribersCount)
    {
        if (subscribersCount > 0 == _bound) return;
        if (_bound) _lifetime.Release();
        else Bind();
        _bound = !_bound;
    }

    /// <summary>Watches the sources, with tokens that <see cref="Lifetime"/> keeps.</summary>
    protected abstract void Bind();
}

/// <summary>One whose result is a value, worked out whenever it is read.</summary>
public abstract class ValueExpression<T> : Expression, IProperty<T>
{
    public abstract T Value { get; }
}
