using Engine;

namespace Client.Tools;

public sealed class DLabel(SceneObject parent) : DElement(Prefabs.labelPrefab, parent)
{
    private Text Words => GetChild<Text>(Self, "Text")!;

    public DLabel SetText(string text)
    {
        Words.Value = text;
        return this;
    }

    public DLabel SetSize(float width, float height)
    {
        SetSize(Words.Rect!, width, height);
        return this;
    }
}

public sealed class DToggle : DElement
{
    private readonly Toggle _toggle;
    private readonly Text? _label;

    public DToggle(SceneObject parent, string label, bool initialValue, Action<bool> action) : base(Prefabs.togglePrefab, parent)
    {
        (_toggle, _label) = (Self.GetComponent<Toggle>()!, GetChild<Text>(Self, "Label"));
        SetText(label);
        _toggle.SetIsOnWithoutNotify(initialValue);
        _toggle.Changed.AddListener(action);
    }

    public DToggle SetText(string text)
    {
        if (_label is not null) _label.Value = text;
        return this;
    }

    public DToggle SetValue(bool value)
    {
        _toggle.IsOn = value;
        return this;
    }

    public DToggle SetSize(float width, float height)
    {
        SetSize(_toggle.Rect!, width, height);
        return this;
    }
}

public sealed class DButton(SceneObject parent) : DElement(Prefabs.buttonPrefab, parent)
{
    public DButton SetText(string? text)
    {
        if (Self.GetComponentInChildren<Text>() is { } words) words.Value = text ?? "";
        return this;
    }

    /// <summary>In addition to what it does already.</summary>
    public DButton SetAction(Action? action)
    {
        if (action is not null) Self.GetComponent<Button>()!.Clicked.AddListener(action);
        return this;
    }

    public DButton SetSize(float width, float height)
    {
        SetSize(Self.Rect!, width, height);
        return this;
    }
}

/// <summary>A named value of a table.</summary>
public sealed class DTableValue(SceneObject parent) : DElement(Prefabs.tableValuePrefab, parent)
{
    public DTableValue SetValue(string text, string value) => SetText(text).SetValue(value);

    public DTableValue SetText(string text) => Write("Key", text);

    public DTableValue SetValue(string value) => Write("Value", value);

    public DTableValue SetSize(float width, float height)
    {
        SetSize(Self.Rect!, width, height);
        return this;
    }

    private DTableValue Write(string part, string text)
    {
        if (GetChild<Text>(Self, part) is { } words) words.Value = text;
        return this;
    }
}
