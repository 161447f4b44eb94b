using Engine;

namespace ReactiveBindings;

/// <summary>
/// Base of view models whose only property is made of others. It watches every property that one of its fields binds, while it is
/// switched on, and tells of its result only when that changed. "_alias" names the result.
/// </summary>
public abstract class Adapter : ViewModelBase, IReactive, ISubscriber, ISchema, IHoldsBindings
{
    private readonly DisposableCollection _lifetime = new();
    private readonly Dispatcher _dispatcher = new();
    private readonly PropertyType _resultType;
    private Binding[]? _sources;
    private PropertyKey? _key;

    [Authored]
    private string _alias = "Result";

    private protected Adapter(PropertyType resultType) => _resultType = resultType;

    public PropertyKey Key => _key ??= new PropertyKey(_alias, _resultType);

    public override ISchema Schema => this;

    protected ILifetime Lifetime => _lifetime;

    public override IReactive? LookupProperty(PropertyKey key) => key == Key ? this : null;

    public IDisposable Subscribe(ISubscriber subscriber) => _dispatcher.Subscribe(subscriber);

    public void OnChanged()
    {
        if (CheckChanges()) _dispatcher.Dispatch();
    }

    public void GetProperties(List<PropertyKey> properties) => properties.Add(Key);

    public virtual ISchema? GetNestedSchema(PropertyKey key) => null;

    /// <summary>Works the result out anew; true when it is another one.</summary>
    protected abstract bool CheckChanges();

    protected virtual void Bind()
    {
        foreach (var source in _sources ??= [.. PartSearch<Binding>.In(this).Select(found => found.Part)])
            _lifetime.Retain(source.LookupProperty(), this);
    }

    protected override void OnEnabled()
    {
        Bind();
        CheckChanges();
        // Who was switched on before it has seen no result yet.
        _dispatcher.Dispatch();
    }

    protected override void OnDisabled() => _lifetime.Release();

    protected override void OnDestroyed() => _dispatcher.Release(this);
}

/// <summary>Base of adapters whose result is a value.</summary>
public abstract class PropertyAdapter<T>() : Adapter(PropertyTypeOf<T>.Value), IProperty<T?>
{
    private static readonly IEqualityComparer<T?> Comparer = Comparison.Of<T?>();

    public T? Value { get; private set; }

    protected abstract T? Evaluate();

    protected override bool CheckChanges()
    {
        var value = Evaluate();
        if (Comparer.Equals(value, Value)) return false;
        Value = value;
        return true;
    }
}
