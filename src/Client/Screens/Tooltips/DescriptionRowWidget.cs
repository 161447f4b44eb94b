using Client.Texts;
using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>One number of an item with its name, such as "Health: 7 840".</summary>
public sealed class DescriptionRowWidget : Component
{
    [Authored]
    private Text _stat = null!;

    [Authored]
    private BaseStyleComponent _color = null!;

    /// <param name="key">Its text may have a place for the value.</param>
    public void SetValue(string key, string value, int color = 0)
    {
        _stat.LocalizeChosen(key, value);
        _color.ApplyStyle(color);
    }
}
