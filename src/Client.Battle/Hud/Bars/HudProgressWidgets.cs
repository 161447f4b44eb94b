/*
 * Turns the changes found by ChangedProgressBarBaseWidget into numbers, colours and pop-ups on the
 * player's own bars. The first value after enabling arrives in OnProgressInitialized, which sets
 * the look without announcing a change. Later changes arrive in OnProgressUpdated, after
 * OnProgressIncreased if the value rose. By then the lerp bar already holds the new ratio, so the
 * hooks can ask it for percentage and direction.
 */
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>What the player's own bars with a number and heal pop-ups share.</summary>
public abstract class NumberedProgressWidget : ChangedProgressBarBaseWidget
{
    [Authored]
    private protected HpColorsWidget _colors = null!;

    [Authored]
    private protected HpTextWidget _currentText = null!;

    private HealPopUps? _healPopUps;

    private protected abstract HealWidget PopUpTemplate { get; }

    /// <summary>
    /// The pool is filled here from the template, so a subclass that overrides this must call the
    /// base or no heal is shown.
    /// </summary>
    protected override void OnCreated() => _healPopUps = new HealPopUps(PopUpTemplate);

    protected override void OnProgressInitialized(int value, int valueMax)
    {
        _currentText.SetNumber(value);
        _currentText.SetColor(_colors.White);
    }

    protected override void OnProgressUpdated(int oldValue, int newValue, int valueMax)
    {
        _currentText.SetNumber(newValue);
        // A change during a running flash does not alter its colours, because PlayColorAnimation
        // returns while a sequence is current.
        _currentText.PlayColorAnimation(Increased ? _colors.GreenLight : _colors.RedLight, _colors.White);
    }

    protected override void OnProgressIncreased(int delta) => _healPopUps?.Show(delta);
}

/// <summary>The player's own health.</summary>
public sealed class HpProgressWidget : NumberedProgressWidget
{
    /// <summary>
    /// Both limits are inclusive and refer to the whole bar. With a carapace that is more than the
    /// health: 300 of 1000 health beside a carapace maximum of 500 is 20 percent, so yellow.
    /// </summary>
    private const float YellowPercent = 25;
    private const float RedPercent = 10;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private HealWidget _healWidget = null!;

    [Authored]
    private ColorStyleComponent? _healColorStyle = null;

    [Authored]
    private RisksTextureGenerator? _risksHpBar = null;

    private protected override HealWidget PopUpTemplate => _healWidget;

    private Image? Bar => _progressBar.ProgressBar?.GetComponent<Image>();

    private Image? UnderBar => _progressBar.UnderProgressBar?.GetComponent<Image>();

    protected override void OnProgressInitialized(int value, int valueMax)
    {
        _healColorStyle?.ApplyStyle(0);
        // The marks follow the maximum, not the value, so losing health does not redraw them.
        _risksHpBar?.SetHealth(valueMax);
        // Comes before the Kill below, which brings this sequence to its end as well: the new
        // colour is there at once instead of fading in.
        SetHpBarProgressColor();
        // The colour was that of the life before.
        _sequence.Kill(complete: true);
        base.OnProgressInitialized(value, valueMax);
    }

    protected override void OnProgressUpdated(int oldValue, int newValue, int valueMax)
    {
        base.OnProgressUpdated(oldValue, newValue, valueMax);
        SetHpBarProgressColor();
    }

    protected override void OnDestroyed() => _sequence.Kill();

    private void SetHpBarProgressColor()
    {
        if (Bar is not { } bar || UnderBar is not { } under) return;
        // Increasing compares the new ratio with the trailing layer, not with the last value.
        // After a drop from 100 to 50 and a quick heal to 60, Increased is true, but the layer
        // still stands near 100, so this is false.
        var (percent, isRising) = (_progressBar.CurrentRatioPercent, _progressBar.Increasing);
        var (color, light) = percent <= RedPercent ? (_colors.Red, _colors.RedLight)
            : percent <= YellowPercent ? (_colors.Yellow, _colors.YellowLight) : (_colors.Green, _colors.GreenLight);
        var sequence = _sequence.Restart().Color(bar, color, 0.05f).With.Color(under, isRising ? light : _colors.White, 0.05f);
        // The blinking loops in the same slot as the colours, so the next change replaces it. A
        // rise that stays in the red does not start it.
        if (percent <= RedPercent && !isRising) sequence.OnComplete(this, static self => self.Blink());
    }

    /// <summary>Nearly dead: it blinks until the next change.</summary>
    private void Blink() => _sequence.Restart().Alpha(Bar!, 0.5f, 1).With.Alpha(UnderBar!, 0.5f, 1).Loop(-1, true);
}

/// <summary>The player's own armor.</summary>
public sealed class ArmorProgressWidget : ChangedProgressBarBaseWidget
{
    [Authored]
    private HpTextWidget? _currentText = null;

    /// <summary>
    /// Armor has neither flash nor pop-up, so the number is simply written, the first one included.
    /// </summary>
    protected override void OnProgressInitialized(int value, int valueMax) => _currentText?.SetNumber(value);

    protected override void OnProgressUpdated(int oldValue, int newValue, int valueMax) => _currentText?.SetNumber(newValue);
}

/// <summary>The player's own carapace, which lies on top of the health.</summary>
public sealed class CarapaceProgressWidget : NumberedProgressWidget
{
    [Authored]
    private ColorStyleComponent? _deltaStyle = null;

    [Authored]
    private HealWidget _healWidget = null!;

    [Authored]
    private ColorStyleComponent? _healColorStyle = null;

    private protected override HealWidget PopUpTemplate => _healWidget;

    protected override void OnProgressInitialized(int value, int valueMax)
    {
        _healColorStyle?.ApplyStyle(1);
        base.OnProgressInitialized(value, valueMax);
    }

    protected override void OnProgressUpdated(int oldValue, int newValue, int valueMax)
    {
        base.OnProgressUpdated(oldValue, newValue, valueMax);
        _deltaStyle?.ApplyStyle(_progressBar.Increasing ? 1 : 0);
    }
}

/// <summary>The player's own force protection.</summary>
public sealed class ForceProtectionProgressWidget : NumberedProgressWidget
{
    [Authored]
    private PowerShieldRegenAnimation? _shieldRegenAnimation = null;

    [Authored]
    private ColorStyleComponent? _shieldDeltaStyle = null;

    [Authored]
    private HealWidget _shieldWidget = null!;

    private protected override HealWidget PopUpTemplate => _shieldWidget;

    protected override void OnProgressUpdated(int oldValue, int newValue, int valueMax)
    {
        base.OnProgressUpdated(oldValue, newValue, valueMax);
        // Must come before UpdateImmediately, which sets the trailing layer to the new ratio and
        // so makes Increasing false.
        _shieldDeltaStyle?.ApplyStyle(_progressBar.Increasing ? 1 : 0);
        // Reached only on a change, so a shield that stays full does not play this again. A first
        // value that is already full does not play it either.
        if (newValue != valueMax) return;
        _shieldRegenAnimation?.Regen();
        _progressBar.UpdateImmediately();
    }
}
