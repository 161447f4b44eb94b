using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>One volume, as a slider whose handle shows when it is silent.</summary>
public sealed class AudioSettingWidget : Component
{
    private const float SilentAlpha = 0.4f;

    [Authored]
    private Slider _slider = null!;

    /// <summary>Audible, silent.</summary>
    [Authored]
    private ColorStyleComponent _handlerColor = null!;

    [Authored]
    private Image _sign = null!;

    /// <summary>In its place while nothing is heard; null if it stays.</summary>
    [Authored]
    private Sprite? _silentSign;

    private Sprite? _audibleSign;

    /// <summary>The volume moves in steps of this size: each change is written to disk.</summary>
    public float Tolerance = 0.05f;

    /// <summary>From 0 to 1.</summary>
    public float CurrentValue { get; private set; }

    /// <param name="changed">Hears of every step that the player makes.</param>
    public void Bind(Action<float> changed) => _slider.Changed.AddListener(value =>
    {
        var before = CurrentValue;
        SetValue(MathF.Round(value / Tolerance) * Tolerance);
        if (CurrentValue != before) changed(CurrentValue);
    });

    public void SetValue(float value)
    {
        CurrentValue = Math.Clamp(value, 0, 1);
        _slider.SetValueWithoutNotify(CurrentValue);
        var isSilent = CurrentValue == 0;
        _handlerColor.ApplyStyle(isSilent ? 1 : 0);
        _audibleSign ??= _sign.Sprite;
        (_sign.Sprite, _sign.Alpha) = isSilent ? (_silentSign ?? _audibleSign, SilentAlpha) : (_audibleSign, 1);
    }
}
