namespace ReactiveBindings;

/// <summary>Base of the properties in a table.</summary>
internal abstract class TableProperty(TableNode node) : IReactive
{
    private Dispatcher? _dispatcher = new();
    private bool _isHeldBack;

    protected bool IsTelling => _dispatcher is { IsBusy: true };

    public IDisposable Subscribe(ISubscriber subscriber) =>
        (_dispatcher ?? throw new InvalidOperationException("Dispatcher already disposed")).Subscribe(subscriber);

    public void Open() => _dispatcher ??= new Dispatcher();

    public virtual void Close(object owner)
    {
        _dispatcher?.Release(owner);
        _dispatcher = null;
    }

    /// <summary>A change of this property while it is told is not told again.</summary>
    public void TellHeldBack()
    {
        if (!_isHeldBack) return;
        try
        {
            Tell();
        }
        finally
        {
            _isHeldBack = false;
        }
    }

    protected void Changed()
    {
        if (node.IsLocked) _isHeldBack = true;
        else Tell();
    }

    protected virtual void Tell() => _dispatcher?.Dispatch();
}

internal sealed class TableEvent(TableNode node) : TableProperty(node), IEvent
{
    public void Dispatch() => Changed();
}

internal sealed class TableValue<T>(TableNode node, object? start) : TableProperty(node), IMutableProperty<T>
{
    private static readonly IEqualityComparer<T> Comparer = Comparison.Of<T>();

    private T _value = start is T value ? value : default!;

    public T Value
    {
        get => _value;
        set
        {
            if (Comparer.Equals(_value, value)) return;
            _value = value;
            Changed();
        }
    }
}
