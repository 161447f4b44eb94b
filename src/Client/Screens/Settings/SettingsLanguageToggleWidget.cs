using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>One language in the list of the settings.</summary>
public sealed class SettingsLanguageToggleWidget : Component
{
    /// <summary>Selected, not selected.</summary>
    [Authored]
    private StateStyleComponent _spriteStyle = null!;

    public Text Text = null!;
    public Button Button = null!;

    public string Id { get; set; } = "";

    public void SetSelected(bool isOn) => _spriteStyle.ApplyStyle(isOn ? 0 : 1);
}
