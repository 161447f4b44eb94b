using Engine;

namespace ReactiveBindings;

/// <summary>
/// Shows a property in a control and writes back what a person does there. With "_readOnly" the control goes back to the property.
/// </summary>
public abstract class ValueBound<T, TBinding> : Component, ISubscriber, IHoldsBindings where TBinding : ValueBinding<T>, new()
{
    private readonly DisposableCollection _lifetime = new();

    [Authored]
    private TBinding _source = new();

    [Authored]
    private bool _readOnly;

    private IMutableProperty<T>? _property;

    public void OnChanged() => Apply(_property!.Value);

    protected abstract void Apply(T value);

    /// <summary>Listens to the control, which calls <see cref="Submit"/>; null without one.</summary>
    protected abstract IDisposable? Listen();

    protected void Submit(T value)
    {
        if (_property is null) return;
        if (_readOnly) OnChanged();
        else _property.Value = value;
    }

    protected override void OnEnabled()
    {
        _property = _source.BoundProperty as IMutableProperty<T>;
        if (_property is null) return;
        OnChanged();
        _lifetime.Retain(_property, this).Retain(Listen());
    }

    protected override void OnDisabled() => _lifetime.Release();
}
