/*
 * Extends AutoHidePopup with a list of styles that get 0 when the panel is enabled and 1 when it
 * is disabled, so they change back whichever way it closes.
 */
using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>A panel whose buttons look pressed while it is open.</summary>
public sealed class AutoHideButtonPopup : AutoHidePopup
{
    [Authored]
    private List<BaseStyleComponent> _buttonColors = [];

    protected override void OnEnabled()
    {
        base.OnEnabled();
        foreach (var style in _buttonColors) style.ApplyStyle(0);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        foreach (var style in _buttonColors) style.ApplyStyle(1);
    }
}
