/*
 * Shows whether hints are on, by a toggle and a line of text, either with movement or at once.
 */
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>The switch for all hints, with its state in words.</summary>
public sealed class TutorialSettingWidget : Component
{
    [Authored]
    private Text _subheader = null!;

    [Authored]
    private TutorialToggleAnimation _animation = null!;

    public Button Tutorial = null!;

    public void SwitchTutorial(bool isEnabled)
    {
        SwitchTutorialWithAnimation(isEnabled);
        // The movement has just been started above; finishing it here leaves the same state with
        // nothing to see.
        _animation.Finish();
    }

    public void SwitchTutorialWithAnimation(bool isEnabled)
    {
        if (isEnabled) _animation.ToggleOn();
        else _animation.ToggleOff();
        _subheader.Localize(isEnabled ? LocalizationKeys.SettingsTutorialOn : LocalizationKeys.SettingsTutorialOff);
    }
}
