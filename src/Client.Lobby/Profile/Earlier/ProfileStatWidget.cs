/*
 * Shows one number and, on request, the gain that the next level would bring. SetValue stores both
 * and SetDelta reveals the gain. The next SetValue then either counts up to a changed value or, if
 * the value is the same, takes the gain away again. _deltaSet links these calls: without a
 * revealed gain, a new value is written at once.
 */
using System.Globalization;
using System.Numerics;
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>One number of a creature, and what comes to it. Only templates of the earlier creature room carry it.</summary>
public sealed class ProfileStatWidget : UiAnimation
{
    /// <summary>
    /// Left margin of the gain while it is out of sight; it slides between this and 0.
    /// </summary>
    private const float Away = -36;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Text _currentValue = null!;

    [Authored]
    private Text _deltaValue = null!;

    [Authored]
    private ColorStyleComponent _currentValueColor = null!;

    [Authored]
    private Button _tooltipButton = null!;

    [Authored]
    private RectTransform _tooltip = null!;

    [Authored]
    private Text _tooltipText = null!;

    [Authored]
    private RectTransform _rect = null!;

    [Authored, Names(Named.Text)]
    private string _localization = "";

    [Authored]
    private Vector2 _offset;

    private float _delta;
    /// <summary>
    /// Follows the number on display during a count, so it can differ from the last value passed in
    /// until the count ends.
    /// </summary>
    private float _value;
    private bool _deltaSet;

    public void SetValue(float value, float delta)
    {
        if (delta != _delta)
        {
            _delta = delta;
            // Gives 2.5 as "+2.5", -3 as "-3", and 0 as a single space.
            _deltaValue.Value = MathF.Round(delta, 2).ToString("+0.#;-0.#; ", CultureInfo.InstalledUICulture);
        }

        if (value != _value) LevelUp(value);
        else Cancel();
    }

    /// <summary>Shows what the next level adds, where it adds something.</summary>
    public void SetDelta()
    {
        _deltaValue.SceneObject.Active = _delta > 0;
        // Style 1 marks a number that would grow; a gain of 0 or less keeps style 0 and stays
        // hidden.
        _currentValueColor.ApplyStyle(_delta > 0 ? 1 : 0);
        (_deltaValue.Alpha, _deltaValue.Margins, _deltaSet) = (0, new Vector4(Away, 0, 0, 0), true);
        Restart(_sequence).Margins(_deltaValue, Vector4.Zero, 0.15f).Ease(EaseKind.OutBack).With.Alpha(_deltaValue, 1, 0.15f);
    }

    protected override void OnCreated() => _tooltipButton.Clicked.AddListener(() =>
    {
        // Text and place are set on each click, just before the tooltip is shown beside this
        // number.
        _tooltipText.Localize(_localization);
        (_tooltip.AnchorMin, _tooltip.AnchorMax, _tooltip.AnchoredPosition) = (_rect.AnchorMin, _rect.AnchorMax,
            _rect.AnchoredPosition + _offset);
        _tooltip.SceneObject.Active = true;
    });

    private void LevelUp(float value)
    {
        if (!_deltaSet)
        {
            Write(_value = value);
            return;
        }

        _deltaSet = false;
        _currentValueColor.ApplyStyle(2);
        // With a gain that has no fraction the count goes in whole steps, so no decimals flicker
        // by.
        var isWhole = _delta % 1 == 0;
        var number = _currentValue.Transform;
        var sequence = Restart(_sequence).Margins(_deltaValue, new Vector4(Away, 0, 0, 0), 0.15f)
            .With.Number(() => _value, shown => Write(isWhole ? MathF.Round(_value = shown) : _value = shown), value, 0.3f, this)
            .With.Alpha(_deltaValue, 0, 0.15f).With.Scale(number, 1.1f, 0.5f).Ease(EaseKind.OutQuad)
            .Wait(0.2f).Scale(number, 1, 0.5f).Ease(EaseKind.InQuad);
        // The last call writes the exact value, because whole steps may have rounded it: 10.4
        // would otherwise stay as 10.
        _currentValueColor.To(sequence.With, 0, 0.5f).Hide(_deltaValue.SceneObject).Call(() => Write(_value = value));
    }

    private void Cancel()
    {
        // Nothing was revealed, so there is nothing to fade out.
        if (!_deltaSet) return;
        _deltaSet = false;
        _currentValueColor.ApplyStyle(0);
        Restart(_sequence).Alpha(_deltaValue, 0, 0.1f).Hide(_deltaValue.SceneObject);
    }

    private void Write(float value) => _currentValue.Value = NumericFormatExtension.Format(MathF.Round(value, 2));
}
