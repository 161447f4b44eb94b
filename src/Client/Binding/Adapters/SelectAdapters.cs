namespace ReactiveBindings;

/// <summary>Base of adapters that show one of two properties.</summary>
public abstract class SelectAdapter<T, TBinding> : PropertyAdapter<T> where TBinding : ValueBinding<T>, new()
{
    public BooleanBinding condition = new();
    public TBinding whenTrue = new();
    public TBinding whenFalse = new();

    protected override T? Evaluate() => (condition.GetValueOrDefault() ? whenTrue : whenFalse).GetValueOrDefault();
}

public sealed class SelectIntegerAdapter : SelectAdapter<int, IntegerBinding>;

public sealed class SelectFloatAdapter : SelectAdapter<float, FloatBinding>;

public sealed class SelectStringAdapter : SelectAdapter<string, StringBinding>;
