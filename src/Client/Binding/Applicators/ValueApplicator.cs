using Engine;

namespace ReactiveBindings;

/// <summary>
/// Base of what carries a property into an element: once when it is switched on and then with every change, unless "_once". It finds
/// its property when it is switched on.
/// </summary>
public abstract class Applicator<TBinding> : Component, ISubscriber, IHoldsBindings where TBinding : Binding, new()
{
    [Authored]
    private bool _once;

    [Authored]
    private TBinding _source = new();

    private Subscription _subscription;

    protected TBinding Source => _source;

    public abstract void OnChanged();

    protected override void OnEnabled() => Connect();

    protected override void OnDisabled() => Disconnect();

    protected void Connect()
    {
        _subscription.Release();
        if (_source.LookupProperty() is not { } property) return;
        OnChanged();
        if (!_once) _subscription.Retain(property.Subscribe(this));
    }

    protected void Disconnect() => _subscription.Release();
}

public abstract class ValueApplicator<T, TBinding> : Applicator<TBinding> where TBinding : ValueBinding<T>, new()
{
    public sealed override void OnChanged()
    {
        if (Source.BoundProperty is { } property) Apply(property.Value);
    }

    protected abstract void Apply(T value);
}

public abstract class IntegerApplicator : ValueApplicator<int, IntegerBinding>;

public abstract class FloatApplicator : ValueApplicator<float, FloatBinding>;

public abstract class StringApplicator : ValueApplicator<string, StringBinding>;

public abstract class BooleanApplicator : ValueApplicator<bool, BooleanBinding>
{
    [Authored]
    private bool _inverse;

    protected sealed override void Apply(bool value) => Show(value != _inverse);

    protected abstract void Show(bool value);
}

/// <summary>For values of any type, as text.</summary>
public abstract class AnyValueApplicator : Applicator<ValueBinding>
{
    public sealed override void OnChanged() => Apply(Source.Text);

    protected abstract void Apply(string value);
}
