using System.Globalization;
using Engine;

namespace Client.Tools;

/// <summary>A number to drag. It reports its value once as it is made, and then each change of it.</summary>
public sealed class DSlider : DElement
{
    private readonly Slider _slider;
    private readonly Text? _label;
    private readonly Text? _value;
    private float _step = -1;
    private float _snap = -1;
    private float _lastValue;
    private Action<float>? _action;

    public DSlider(SceneObject parent, string label, float value, float min, float max, Action<float> action)
        : base(Prefabs.sliderPrefab, parent)
    {
        (_slider, _label, _value) = (GetChild<Slider>(Self, "Slider")!, GetChild<Text>(Self, "Label"), GetChild<Text>(Self, "Value"));
        (_lastValue, _action) = (value + 100, action);
        SetMinMax(min, max).SetText(label).SetValue(value);
        _slider.Changed.AddListener(moved => SetValue(moved));
    }

    public DSlider SetMinMax(float min, float max)
    {
        (_slider.Min, _slider.Max) = (min, max);
        return this;
    }

    public DSlider SetText(string text)
    {
        if (_label is not null) _label.Value = text;
        return this;
    }

    public DSlider SetAction(Action<float>? action)
    {
        _action = action;
        return this;
    }

    /// <summary>Values lie so far apart, counted from the least. 0 or less for any.</summary>
    public DSlider StepValue(float step)
    {
        _step = step;
        return this;
    }

    /// <summary>Values are multiples of this, but for the ends. 0 or less for any.</summary>
    public DSlider SnapValue(float snap)
    {
        _snap = snap;
        return this;
    }

    public DSlider SetValue(float value)
    {
        var (min, max) = (_slider.Min, _slider.Max);
        if (_step > 0) value = min + (_step * MathF.Round((value - min) / _step));
        if (_snap > 0) value = _snap * MathF.Round((value - min) / _snap);
        value = Math.Clamp(value, min, max);
        if (MathF.Abs(value - _lastValue) >= Math.Max(1e-6f * Math.Max(MathF.Abs(value), MathF.Abs(_lastValue)), 8 * float.Epsilon))
        {
            _lastValue = value;
            if (_value is not null) _value.Value = value.ToString("F1", CultureInfo.InvariantCulture);
            _action?.Invoke(value);
        }

        _slider.SetValueWithoutNotify(value);
        return this;
    }
}
