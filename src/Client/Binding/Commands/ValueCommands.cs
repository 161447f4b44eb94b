using Engine;

namespace ReactiveBindings;

/// <summary>Copies one property into another of the same type, when something that a template wires to it happens.</summary>
public sealed class RedirectValueCommand : Component, IHoldsBindings
{
    [Authored]
    private Binding _source = new();

    [Authored]
    private Binding _target = new();

    public void Set()
    {
        var (source, target) = (_source.LookupProperty(), _target.LookupProperty());
        _ = Copy<bool>(source, target) || Copy<int>(source, target) || Copy<float>(source, target) || Copy<string>(source, target);
    }

    private static bool Copy<T>(IReactive? source, IReactive? target)
    {
        if (source is not IProperty<T> from) return false;
        if (target is IMutableProperty<T> to) to.Value = from.Value;
        return true;
    }
}

/// <summary>Sets a property to what a template's event brings, or to its "argument".</summary>
public sealed class SetValueCommand : Component, IHoldsBindings
{
    [Authored]
    private Binding _target = new();

    public void SetBoolean(bool value) => SetValue(value);

    public void SetInteger(int value) => SetValue(value);

    public void SetFloat(float value) => SetValue(value);

    public void SetString(string value) => SetValue(value);

    private void SetValue<T>(T value)
    {
        if (_target.LookupProperty() is IMutableProperty<T> target) target.Value = value;
    }
}
