/*
 * Plays the on or off animation for the state it is given; a click on Toggle by itself changes
 * nothing here.
 */
using Client.View;
using Engine;

namespace Client.Tutorials;

/// <summary>The switch for all hints.</summary>
public sealed class TutorialToggleWidget : Component
{
    public Button Toggle = null!;

    [Authored]
    private TutorialToggleAnimation _animation = null!;

    public void TutorialSwitch(bool tutorialIsEnabled)
    {
        if (tutorialIsEnabled) _animation.ToggleOn();
        else _animation.ToggleOff();
    }
}
