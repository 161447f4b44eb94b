/*
 * Shows health, carapace and force protection over a creature, with colours for the direction of a
 * change but no numbers or pop-ups. The base class compares values and calls OnProgressUpdated
 * only when value or maximum changed. The first value after enabling bypasses that hook, so it
 * sets no change style and plays no shield animation.
 */
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The health in the bar over a creature.</summary>
public sealed class HpProgressPlayerInfoWidget : ChangedProgressBarBaseWidget
{
    [Authored]
    private Image _hpBarImage = null!;

    [Authored]
    private ColorStyleComponent? _deltaStyle = null;

    [Authored]
    private ColorStyleComponent? _deltaOverTimeStyle = null;

    [Authored]
    private RisksTextureGenerator? _risksHpBar = null;

    private bool _isAllyTeam;

    public void SetHpBarColor(Color color) => _hpBarImage.Color = color;

    public void UpdateProgress(int value, int maxValue, bool isAllyTeam)
    {
        // Stored first, because the update below calls OnProgressUpdated, which reads it.
        _isAllyTeam = isAllyTeam;
        UpdateProgress(value, maxValue);
    }

    protected override void OnProgressInitialized(int value, int valueMax) => _risksHpBar?.SetHealth(valueMax);

    protected override void OnProgressUpdated(int oldValue, int newValue, int valueMax)
    {
        // Style 0 is left for a loss, whichever side the creature is on; a gain takes 1 for allies
        // and 2 for others.
        var side = _isAllyTeam ? 1 : 2;
        _deltaOverTimeStyle?.ApplyStyle(side);
        _deltaStyle?.ApplyStyle(_progressBar.Increasing ? side : 0);
    }
}

/// <summary>The carapace in the bar over a creature.</summary>
public sealed class CarapaceProgressPlayerInfoWidget : ChangedProgressBarBaseWidget
{
    [Authored]
    private ColorStyleComponent? _deltaStyle = null;

    protected override void OnProgressUpdated(int oldValue, int newValue, int valueMax) =>
        _deltaStyle?.ApplyStyle(_progressBar.Increasing ? 1 : 0);
}

/// <summary>The force protection in the bar over a creature.</summary>
public sealed class ForceProtectionProgressPlayerInfoWidget : ChangedProgressBarBaseWidget
{
    [Authored]
    private PowerShieldRegenAnimation? _shieldRegenAnimation = null;

    [Authored]
    private ColorStyleComponent? _deltaStyle = null;

    /// <summary>
    /// Stays until set again, and must be set before the update that brings the shield to zero.
    /// </summary>
    private bool _skip;

    /// <summary>Somebody else broke it, so the player is not told.</summary>
    public void SkipBrokenAnimation(bool skip) => _skip = skip;

    protected override void OnProgressUpdated(int oldValue, int newValue, int valueMax)
    {
        _deltaStyle?.ApplyStyle(_progressBar.Increasing ? 1 : 0);
        if (newValue == 0 && !_skip) _shieldRegenAnimation?.Broken();
        if (newValue != valueMax) return;
        _shieldRegenAnimation?.Regen();
        // Ends the trailing at full, so both layers stand there at once. The style above has to be
        // chosen earlier, as Increasing is false from here on.
        _progressBar.UpdateImmediately();
    }
}
