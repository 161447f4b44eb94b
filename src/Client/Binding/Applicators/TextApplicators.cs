using Client.Texts;
using Engine;

namespace ReactiveBindings;

/// <summary>Writes a value of any type as it is: what looks like a key or a tag in it means nothing.</summary>
public class TextApplicator : AnyValueApplicator
{
    [Authored]
    private Text? _text;

    protected override void Apply(string value) => (_text ??= GetComponent<Text>())?.WriteTyped(value);
}

/// <summary>
/// Writes the text of a bound key, with bound values in its places. Texts among them stand for themselves, unless "_keysInParams"
/// says that one that begins with "@" is a key.
/// </summary>
public sealed class LocalizationApplicator : Component, ISubscriber, IHoldsBindings
{
    private readonly DisposableCollection _subscriptions = new();

    [Authored]
    private bool _once;

    [Authored]
    private Text? _text;

    [Authored]
    private StringBinding _key = new();

    [Authored]
    private ValueBinding[] _params = [];

    [Authored]
    private bool _keysInParams;

    public void OnChanged()
    {
        if (_key.BoundProperty is { } key) (_text ??= GetComponent<Text>()).LocalizeChosen(key.Value, Array.ConvertAll(_params, Argument));
    }

    protected override void OnEnabled()
    {
        OnChanged();
        if (_once) return;
        foreach (var parameter in _params) _subscriptions.Retain(parameter.LookupProperty(), this);
        _subscriptions.Retain(_key.LookupProperty(), this);
    }

    protected override void OnDisabled() => _subscriptions.Release();

    private object? Argument(ValueBinding binding) => binding.BoxedValue switch
    {
        null => new Typed(""),
        string text when !_keysInParams => new Typed(text),
        int and >= 10_000 and var amount => NumericFormatExtension.Format(amount),
        var value => value,
    };
}
