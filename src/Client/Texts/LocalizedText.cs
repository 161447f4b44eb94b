using Engine;

namespace Client.Texts;

/// <summary>Keeps the text element on its object in step with a key: in templates for what never changes, or by code.</summary>
public class LocalizedText : Component
{
    [Authored]
    private string? _key;

    private object?[] _parameters = [];
    private Text? _text;

    public string? CurrentKey => _key;

    public void SetKey(string? key, params object?[] parameters)
    {
        ChangeKey(key, parameters);
        Localize();
    }

    /// <summary>The text follows later.</summary>
    public void ChangeKey(string? key, params object?[] parameters) => (_key, _parameters) = (key, parameters);

    public void Localize()
    {
        _text ??= GetComponent<Text>();
        if (_text is not null && _key is not null) _text.Value = LocalizationWrapper.Localize(_key, _parameters);
    }

    protected override void OnCreated()
    {
        LocalizationWrapper.Shown.Add(this);
        Localize();
    }

    protected override void OnDestroyed() => LocalizationWrapper.Shown.Remove(this);
}

/// <summary>For texts that name something of the device's own system. The client acts as on the first family of devices.</summary>
public sealed class LocalizedTextByOs : LocalizedText
{
    public string AndroidKey = "";
    public string IosKey = "";

    protected override void OnCreated()
    {
        ChangeKey(AndroidKey);
        base.OnCreated();
    }
}
