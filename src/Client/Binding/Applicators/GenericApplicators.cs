using Engine;

namespace ReactiveBindings;

/// <summary>Calls what the template names under "_onChanged", with the value.</summary>
public sealed class GenericBooleanApplicator : BooleanApplicator
{
    [Authored]
    private AuthoredEvent<bool> _onChanged = new();

    protected override void Show(bool value) => _onChanged.Invoke(value);
}

/// <inheritdoc cref="GenericBooleanApplicator"/>
public sealed class GenericIntegerApplicator : IntegerApplicator
{
    [Authored]
    private AuthoredEvent<int> _onChanged = new();

    protected override void Apply(int value) => _onChanged.Invoke(value);
}

/// <inheritdoc cref="GenericBooleanApplicator"/>
public sealed class GenericFloatApplicator : FloatApplicator
{
    [Authored]
    private AuthoredEvent<float> _onChanged = new();

    protected override void Apply(float value) => _onChanged.Invoke(value);
}

/// <summary>Calls what the template names under "_onChanged", with a value of any type as text.</summary>
public sealed class GenericStringApplicator : AnyValueApplicator
{
    [Authored]
    private AuthoredEvent<string> _onChanged = new();

    protected override void Apply(string value) => _onChanged.Invoke(value);
}
