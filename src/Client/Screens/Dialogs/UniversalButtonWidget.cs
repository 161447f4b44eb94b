using Client.Sound;
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>A button with a label, in a look that code chooses by number; it grows and shrinks under the pointer.</summary>
public sealed class UniversalButtonWidget : Button
{
    private readonly SequenceSlot _sequence = new();

    [Authored, Names(Named.Sound)]
    private string _sound = InterfaceSounds.ClickUnlock;

    [Authored]
    private Text? _text;

    [Authored]
    private ButtonStyleComponent? _buttonStyle;

    [Authored]
    private Image? _highlighted;

    [Authored]
    private bool _pressedHighlighted;

    [Authored]
    private float _scaleFactor = 0.875f;

    [Authored]
    private float _scaleFactorHighlight = 1;

    /// <summary>What changes colour with the state besides the shape.</summary>
    [Authored]
    private Graphic? _content;

    [Authored]
    private ControlColors _contentColor = new();

    /// <summary>Content colours for each look, where they differ.</summary>
    [Authored]
    private ButtonStyle? _contentStyle;

    /// <summary>For buttons whose look never changes; others get theirs from <see cref="Init"/>.</summary>
    [Authored]
    private PopupButtonColor? _look;

    /// <summary>What grows and shrinks, where that is not the whole button.</summary>
    [Authored]
    private Transform? _transform;

    /// <summary>What the button is painted for, or on the way to; null where it has to begin anew.</summary>
    private ControlState? _state;

    public bool IsSelected { get; set; }

    private Transform Scaled => _transform ?? Transform;

    public void Init(string textKey, int style)
    {
        _text.Localize(textKey);
        SetLook(style);
    }

    /// <summary>By <see cref="PopupButtonColor"/>.</summary>
    public void SetLook(int style)
    {
        _buttonStyle ??= GetComponent<ButtonStyleComponent>();
        _buttonStyle?.ApplyStyle(style);
        if (_contentStyle is not null && style < _contentStyle.Count && _contentStyle.Values[style] is var color && color != _contentColor)
        {
            _contentColor = color;
            // What still runs would end in the colour of the look before.
            if (_sequence.IsPlaying) _state = null;
        }

        if (TargetGraphic is not null) TargetGraphic.Tint = Colors[State];
        if (_content is not null) _content.Color = _contentColor[State];
    }

    public override void OnPointerClick(PointerEvent pointer)
    {
        AudioWrapper.PlaySound(IsInteractable ? _sound : InterfaceSounds.UiError);
        base.OnPointerClick(pointer);
    }

    protected override void OnCreated()
    {
        if (_look is { } look) SetLook((int)look);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Scaled.LocalScale = System.Numerics.Vector3.One;
        _state = State;
        if (_content is not null) _content.Color = _contentColor[State];
    }

    protected override void OnUpdate()
    {
        var state = State;
        if (state == _state) return;
        _state = state;
        IsSelected = state is ControlState.Pressed or ControlState.Highlighted or ControlState.Selected;
        var (seconds, isLit) = (Colors.FadeTime, state is ControlState.Highlighted or ControlState.Selected);
        var sequence = _sequence.Restart().Unscaled();
        sequence.Scale(Scaled, state == ControlState.Pressed ? _scaleFactor : isLit ? _scaleFactorHighlight : 1, seconds);
        if (_highlighted is not null && !(state == ControlState.Pressed && _pressedHighlighted))
            sequence.With.Alpha(_highlighted, isLit ? 1 : 0, seconds);
        if (_content is not null) sequence.With.Color(_content, _contentColor[state], seconds);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _sequence.Kill();
    }
}
