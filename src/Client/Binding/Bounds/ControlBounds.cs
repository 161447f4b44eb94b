using Engine;

namespace ReactiveBindings;

/// <summary>A field that a person types into. It writes when the edit ends, or with "_changeOnEdit" at every key.</summary>
public sealed class InputFieldBound : ValueBound<string, StringBinding>
{
    [Authored]
    private bool _changeOnEdit;

    [Authored]
    private InputField? _inputField;

    private InputField? Field => _inputField ??= GetComponent<InputField>();

    protected override void Apply(string value) => Field?.SetValueWithoutNotify(value);

    protected override IDisposable? Listen() => (_changeOnEdit ? Field?.Changed : Field?.Ended)?.Subscribe(Submit);
}

public sealed class SliderBound : ValueBound<float, FloatBinding>
{
    private Slider? _slider;

    private Slider? Slider => _slider ??= GetComponent<Slider>();

    protected override void Apply(float value) => Slider?.SetValueWithoutNotify(value);

    protected override IDisposable? Listen() => Slider?.Changed.Subscribe(Submit);
}

public sealed class ToggleBound : ValueBound<bool, BooleanBinding>
{
    [Authored]
    private bool _inverse;

    private Toggle? _toggle;

    private Toggle? Toggle => _toggle ??= GetComponent<Toggle>();

    protected override void Apply(bool value) => Toggle?.SetIsOnWithoutNotify(value != _inverse);

    protected override IDisposable? Listen() => Toggle?.Changed.Subscribe(isOn => Submit(isOn != _inverse));
}
