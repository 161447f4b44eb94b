using Engine;

namespace Client.Texts;

/// <summary>Keeps the text element on its object in step with a key: in templates for what never changes, or by code.</summary>
public class LocalizedText : Component
{
    [Authored, Names(Named.Text)]
    private string? _key;

    private object?[] _parameters = [];
    private bool _isChosen;
    private (int Value, string? Format)? _number;
    private Text? _text;

    public string? CurrentKey => _key;

    public void SetKey(string? key, params object?[] parameters)
    {
        ChangeKey(key, parameters);
        Initialize();
    }

    /// <summary>For one of several keys: its text takes the values that it has places for.</summary>
    public void SetChosenKey(string? key, object?[] offered)
    {
        ChangeKey(key, offered);
        _isChosen = true;
        Initialize();
    }

    /// <summary>For a key whose only place is "{0}". Makes no garbage, so it suits numbers that run.</summary>
    public void SetNumber(string key, int number, string? format = null)
    {
        (_key, _parameters, _number) = (key, [], (number, format));
        Initialize();
    }

    /// <summary>The text follows later. Without a key it says that one is missing.</summary>
    public void ChangeKey(string? key, params object?[] parameters) =>
        (_key, _parameters, _isChosen, _number) = (key ?? "", parameters, false, null);

    /// <summary>Whatever the element shows stays as it is, also in another language.</summary>
    public void ForgetKey() => (_key, _parameters, _number) = (null, [], null);

    /// <summary>Finds the text element and writes it.</summary>
    public void Initialize()
    {
        _text ??= GetComponent<Text>();
        Localize();
    }

    public void Localize()
    {
        if (_text is null || _key is null) return;
        var pattern = LocalizationWrapper.FindPattern(_key);
        if (_number is var (number, format))
        {
            _text.WriteNumbers(pattern, [number], format);
            return;
        }

        var count = _isChosen ? Math.Min(NumberPattern.CountPlaces(pattern), _parameters.Length) : _parameters.Length;
        _text.Value = LocalizationWrapper.Localize(_key, _parameters.AsSpan(0, count));
    }

    protected override void OnCreated()
    {
        LocalizationWrapper.Shown.Add(this);
        Initialize();
    }

    protected override void OnDestroyed() => LocalizationWrapper.Shown.Remove(this);
}

/// <summary>For texts that name something of the device's own system. The client acts as on the first family of devices.</summary>
public sealed class LocalizedTextByOs : LocalizedText
{
    [Names(Named.Text)] public string AndroidKey = "";
    public string IosKey = "";

    protected override void OnCreated()
    {
        ChangeKey(AndroidKey);
        base.OnCreated();
    }
}
