using Client.Kit;
using Client.View;
using Engine;

namespace Client.Sheets;

/// <summary>One choice of a <see cref="DeviceSheet"/>.</summary>
public sealed class SheetToggle : Component
{
    [Authored]
    private Text _text = null!;

    [Authored]
    private Button _switch = null!;

    public bool IsOn { get; private set; }

    public void Show(string text, bool isOn)
    {
        _text.Value = text;
        _switch.Does(() => Set(!IsOn));
        Set(isOn);
        _switch.GetComponent<TutorialToggleAnimation>()!.Finish();
    }

    private void Set(bool isOn)
    {
        IsOn = isOn;
        var animation = _switch.GetComponent<TutorialToggleAnimation>()!;
        if (isOn) animation.ToggleOn();
        else animation.ToggleOff();
    }
}
