using System.Globalization;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>A number that can be dragged or typed. What is typed may have units of its own.</summary>
public sealed class VideoProdSlider : Component
{
    private string _shown = "";

    [Authored]
    private Slider _slider = null!;

    [Authored]
    private InputField _field = null!;

    /// <summary>The field shows the slider's value times this, plus the offset.</summary>
    [Authored]
    private float _factor = 1;

    [Authored]
    private float _offset = 0;

    /// <summary>With the slider's value.</summary>
    public UIMessage<float> Changed { get; } = new();

    public void Show(float value)
    {
        _slider.SetValueWithoutNotify(value);
        if (!_field.IsEditing) _field.SetValueWithoutNotify(_shown = $"{(value * _factor) + _offset:0.0}");
    }

    protected override void OnCreated()
    {
        _slider.Changed.AddListener(value =>
        {
            Show(value);
            Changed.Set(value);
        });
        KeyStep.Add(SceneObject, ReadField);
    }

    /// <summary>A field takes its letters too late in the frame for a message.</summary>
    private void ReadField()
    {
        if (_field.Value == _shown) return;
        _shown = _field.Value;
        var isNumber = float.TryParse(_shown, CultureInfo.InvariantCulture, out var typed) && float.IsFinite(typed);
        _slider.Value = ((isNumber ? typed : 0) - _offset) / _factor;
    }
}
