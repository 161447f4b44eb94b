/*
 * SetRageActive compares the new state with the last one and plays the outbreak, a quiet return or
 * the end. The current state is forgotten on each enabling, while a second flag outlives it and
 * tells a fresh rage from one that was already running. All three share one slot, so the newest
 * wins.
 */
using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The outbreak of the player's rage, and its end.</summary>
public sealed class RageAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private VignetteWidget _vinjette = null!;

    [Authored]
    private CanvasGroup _glow = null!;

    [Authored]
    private Text _text = null!;

    [Authored]
    private UIRadialFillElement _progress = null!;

    [Authored]
    private Color _activeColor = Color.White;

    [Authored]
    private Color _inactiveColor = Color.White;

    /// <summary>Null until it is told for the first time since the object was switched on.</summary>
    private bool? _isActive;
    /// <summary>
    /// Not reset in OnEnabled, unlike the state above.
    /// </summary>
    private bool _wasActive;

    public void SetRageActive(bool active)
    {
        if (_isActive == active) return;
        // Rage on, object off and on again, then told true: the state is null and this flag is
        // true, so only the quiet return plays.
        if (active && _isActive is null && _wasActive) RageReturn();
        else if (active) RageActivation();
        else RageDeactivation();
        _isActive = _wasActive = active;
    }

    protected override void OnEnabled()
    {
        _isActive = null;
        // The look goes back to inactive, so the return has to set the active colour again.
        _progress.SetBaseColor(_inactiveColor);
        _text.Alpha = _glow.Alpha = 0;
        _text.Transform.LocalScale = Vector3.Zero;
    }

    private void RageActivation()
    {
        _progress.SetBaseColor(_activeColor);
        _text.Transform.LocalScale = Vector3.Zero;
        _vinjette.SetData(HUDGradientColor.Rage, 0.75f, 4, true);
        // The text swells to double size and is gone by 0.8, while the glow settles at 0.35 and
        // stays there until the rage ends.
        Restart(_sequence)
            .Alpha(_glow, 0.55f, 0.1f)
            .At(0).Alpha(_text, 1, 0.2f)
            .At(0).Scale(_text.Transform, 2, 0.2f).Ease(EaseKind.OutBack)
            .At(0.7f).Alpha(_text, 0, 0.1f)
            .At(0.7f).Alpha(_glow, 0.35f, 0.1f)
            .Wait(0.3f);
    }

    /// <summary>The player has looked at another screen meanwhile.</summary>
    private void RageReturn()
    {
        _progress.SetBaseColor(_activeColor);
        _vinjette.SetData(HUDGradientColor.Rage, 0.25f, 0.4f, true);
        Restart(_sequence).Alpha(_glow, 0.35f, 0.1f);
    }

    private void RageDeactivation()
    {
        _vinjette.SetData(HUDGradientColor.Default, 0.25f, 0.4f, false);
        Restart(_sequence).Call(this, static self => self._progress.SetBaseColor(self._inactiveColor)).Alpha(_glow, 0, 0.1f);
    }
}
