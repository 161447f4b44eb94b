/*
 * Each kind of healing colours and starts the arrows and then lights the vignette in the same
 * style. Damage touches the vignette alone, and Regen the arrows alone.
 */
using Client.View;
using Engine;
using Tharn.Common.Logger;

namespace Client.Battle;

/// <summary>Shows over the player's own health what heals it, and that its protection is gone.</summary>
public sealed class RegenControllerAnimation : Component
{
    [Authored]
    private VignetteWidget _gradient = null!;

    [Authored]
    private VignetteWidget? _mainGradient = null;

    [Authored]
    private RegenAnimation[] _regen = [];

    [Authored]
    private ColorStyleComponent[] _color = [];

    public void RegenHp() => Heal(HUDGradientColor.Health);

    public void RegenCarapace() => Heal(HUDGradientColor.Carapace);

    public void RegenForceProtection()
    {
        Heal(HUDGradientColor.ForceProtection);
        // The main vignette is optional; without it the arrows and the other vignette have already
        // played.
        if (_mainGradient is null) Log.Error("Can't find vignette for force protection regen effect!");
        else _mainGradient.SetData(HUDGradientColor.ForceProtection, 1, 1, false);
    }

    public void Damage() => _gradient.SetData(HUDGradientColor.BigDebuff, 1, 1, false);

    public void Regen(HUDGradientColor style)
    {
        // The enum's number picks the style, so its order must match the styles set up in the
        // components. Arrows still rising change colour too, but do not start again.
        foreach (var color in _color) color.ApplyStyle((int)style);
        foreach (var arrow in _regen) arrow.Regen();
    }

    private void Heal(HUDGradientColor style)
    {
        Regen(style);
        _gradient.SetData(style, 1, 2, false);
    }
}
