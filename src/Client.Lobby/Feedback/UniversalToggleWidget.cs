using Engine;

namespace Client.Lobby;

/// <summary>
/// A button that can stay chosen: it shrinks under a press and grows while the pointer is over it or it is chosen. The cards of
/// <see cref="FeedbackCardsSlideWidget"/> move by themselves, so no screen of today carries it.
/// </summary>
public sealed class UniversalToggleWidget : Button
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Graphic? _background;

    [Authored]
    private ControlColors _backgroundColors = new();

    [Authored]
    private Graphic? _content;

    [Authored]
    private ControlColors _contentColors = new();

    /// <summary>While it is pressed.</summary>
    [Authored]
    private float _scaleFactor = 0.875f;

    [Authored]
    private float _scaleFactorHighlight = 1.14f;

    /// <summary>Seconds of each change.</summary>
    [Authored]
    private float _duration = 0.15f;

    /// <summary>Of its growth.</summary>
    [Authored]
    private EaseKind _ease = EaseKind.OutBack;

    private bool _isOver;

    /// <summary>It was chosen, and stays so until <see cref="Deselect"/>.</summary>
    private bool _isPressed;

    /// <summary>Shows it as the chosen one. That has nothing to do with who hears the keys.</summary>
    public new void Select()
    {
        _isPressed = true;
        PlaySelect();
    }

    public void Deselect()
    {
        _isPressed = false;
        PlayDeselect();
    }

    public void PlaySelect() => Play(_scaleFactorHighlight, ControlState.Highlighted, _ease);

    public void PlayDeselect() => Play(1, Interactable ? ControlState.Normal : ControlState.Disabled, EaseKind.OutQuad);

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        Play(_scaleFactor, ControlState.Pressed, EaseKind.OutQuad);
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        base.OnPointerUp(pointer);
        if (!_isOver) Settle();
    }

    public override void OnPointerEnter(PointerEvent pointer)
    {
        base.OnPointerEnter(pointer);
        _isOver = true;
        PlaySelect();
    }

    public override void OnPointerExit(PointerEvent pointer)
    {
        base.OnPointerExit(pointer);
        _isOver = false;
        if (!_isPressed) PlayDeselect();
    }

    /// <summary>A pointer that was over it when it was switched off has left unheard.</summary>
    protected override void OnEnabled()
    {
        _isOver = false;
        Settle();
    }

    /// <summary>Its own colours take the place of a tint.</summary>
    protected override void OnLateUpdate()
    {
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _sequence.Kill();
    }

    private void Settle()
    {
        if (_isPressed) PlaySelect();
        else PlayDeselect();
    }

    private void Play(float scale, ControlState state, EaseKind ease)
    {
        var sequence = _sequence.Restart().Unscaled().Scale(Transform, scale, _duration).Ease(ease);
        if (_content is not null) sequence.With.Color(_content, _contentColors[state], _duration);
        if (_background is not null) sequence.With.Color(_background, _backgroundColors[state], _duration);
    }
}
