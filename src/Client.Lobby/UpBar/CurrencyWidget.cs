using System.Globalization;
using System.Numerics;
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>A balance along the top. It counts to each new amount.</summary>
public sealed class CurrencyWidget : UiAnimation
{
    private const float AtRest = 0.85f;
    private const int Million = 1_000_000;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Text _amount = null!;

    [Authored]
    private Image _glare = null!;

    [Authored]
    private Image _highlight = null!;

    [Authored]
    private RectTransform _icon = null!;

    [Authored]
    private SceneObject? _tooltip;

    [Authored]
    private Button? _tooltipButton;

    /// <summary>The button opens the tooltip.</summary>
    [Authored]
    private bool _showTooltip;

    [Authored]
    private Vector2 _glareStart = new(-40, 40);

    private int _value = -1;
    private double _offset;
    private bool _isInitialized;

    public Button? Button => _tooltipButton;

    public int Value
    {
        set
        {
            if (value == _value) return;
            (_offset, _value) = (_value - value, value);
            if (_isInitialized) CountTo();
            else Write(value);
            _isInitialized = true;
        }
    }

    /// <summary>After the window has got another size.</summary>
    public void Fit()
    {
        if (_isInitialized && !_sequence.IsPlaying) Write(_value);
    }

    protected override void OnCreated()
    {
        if (_showTooltip && _tooltip is { } tooltip) _tooltipButton?.Clicked.AddListener(() => tooltip.Active = true);
    }

    private void CountTo()
    {
        _glare.Rect!.AnchoredPosition = _glareStart;
        _glare.SceneObject.Active = _highlight.SceneObject.Active = true;
        Restart(_sequence)
            .Scale(_amount.Transform, 1.1f, 0.2f).With.Scale(_icon, 1.1f, 0.2f).With.Alpha(_amount, 1, 0.2f)
            .With.Number(() => _offset, SetOffset, 0, 1)
            .At(0).Alpha(_highlight, 0.25f, 0.6f).With.Position(_glare.Rect, -_glareStart, 1.2f)
            .At(0.6f).Alpha(_highlight, 0, 0.5f)
            .At(1).Scale(_amount.Transform, 1, 0.2f).With.Scale(_icon, 1, 0.2f).With.Alpha(_amount, AtRest, 0.2f)
            .At(1.2f).Call(this, static self => self._glare.SceneObject.Active = self._highlight.SceneObject.Active = false);
    }

    private void SetOffset(double offset)
    {
        _offset = offset;
        Write((int)Math.Round(_value + offset));
    }

    /// <summary>In a small window a fortune would lie over the tabs beside it.</summary>
    private void Write(int amount)
    {
        if (amount < Million || GetComponentInParent<Canvas>() is not { Tightness.X: > 0.3f }) _amount.WriteAmount(amount);
        else _amount.Write(amount, "0,,.00 M", CultureInfo.InvariantCulture);
    }
}
