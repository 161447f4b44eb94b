/*
 * Opens small panels with a scale animation when they are enabled and closes them without help
 * from their owner. The two popups select themselves on opening, because losing that selection is
 * what tells them that the player has turned to something else; a timer in the same animation
 * closes them otherwise. The tooltip has no selection and ends only by its timer or by being
 * disabled. All raise Hide before they deactivate their object, and enabling the object again
 * starts the whole course anew.
 */
using System.Numerics;
using Client.Screens;
using Client.View.Styles;
using Engine;

namespace Client.Battle.Overlays;

/// <summary>Along which way a small panel opens.</summary>
public enum AutoHidePopupAnimation
{
    XYScale = 0,
    XScale = 1,
    YScale = 2,
}

internal static class AutoHideScales
{
    /// <summary>
    /// The scale a panel starts from and shrinks back to. XScale gives (0, 1, 1), so the height is
    /// full from the start and only the width grows; an unlisted value shrinks to nothing on all
    /// axes, like XYScale.
    /// </summary>
    public static Vector3 Closed(this AutoHidePopupAnimation animation) => animation switch
    {
        AutoHidePopupAnimation.XScale => new Vector3(0, 1, 1),
        AutoHidePopupAnimation.YScale => new Vector3(1, 0, 1),
        _ => Vector3.Zero,
    };
}

/// <summary>A small panel that closes by itself: after a while, or as soon as the player presses something else.</summary>
public class AutoHidePopup : Control
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private AutoHidePopupAnimation _animation = AutoHidePopupAnimation.XYScale;

    /// <summary>Seconds; it stays at 0.</summary>
    [Authored]
    private float _duration = 5;

    /// <summary>Pressing one of these keeps it open.</summary>
    [Authored]
    private List<SceneObject> _hideExcludes = [];

    /// <summary>It has closed by itself.</summary>
    public event Action? Hide;

    public override void OnDeselect()
    {
        base.OnDeselect();
        // The selection is already gone here, so what the player pressed is looked up under the
        // pointer. Only an exact entry of the list counts: pressing a child of a listed object
        // still closes the panel.
        var pressed = Runtime.Pointers.HitTest(Runtime.Input.MousePosition)?.SceneObject;
        if (pressed is null || !_hideExcludes.Contains(pressed)) OnHide();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Without this selection OnDeselect would have nothing to react to, and only the timer
        // could close the panel.
        Select();
        var closed = _animation.Closed();
        Transform.LocalScale = closed;
        var sequence = _sequence.Restart().Unscaled().Scale(Transform, 1, 0.2f).Ease(EaseKind.OutBack);
        // With a duration of 5 the panel is gone after 0.2 + 5 + 0.15 = 5.35 seconds. At 0 no
        // closing steps are added, and only a deselection closes it.
        if (_duration > 0) sequence.Wait(_duration).Scale(Transform, closed, 0.15f).Ease(EaseKind.InBack).Call(OnHide);
    }

    protected override void OnDestroyed() => _sequence.Kill();

    private void OnHide()
    {
        // Both the timer and a deselection lead here. Once the object is inactive a further call
        // does nothing, so Hide is not raised again.
        if (!SceneObject.Active) return;
        Hide?.Invoke();
        SceneObject.Active = false;
    }
}

/// <summary>A panel whose buttons look pressed while it is open.</summary>
public sealed class AutoHideButtonPopup : AutoHidePopup
{
    [Authored]
    private List<BaseStyleComponent> _buttonColors = [];

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // Style 0 is the pressed look and style 1, set on closing, the normal one; each style
        // component in the list needs both.
        foreach (var style in _buttonColors) style.ApplyStyle(0);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        foreach (var style in _buttonColors) style.ApplyStyle(1);
    }
}

/// <summary>A panel of buttons: it stays open while one of them is the selected one.</summary>
public sealed class AutoHideMultiButtonPopup : Control
{
    private const float Change = 0.25f;

    private readonly SequenceSlot _sequence = new();
    private bool _isSelected;
    /// <summary>
    /// Set one update after the panel has lost the selection. The delay gives a button of the panel
    /// time to become the selected one before OnUpdate looks for it.
    /// </summary>
    private bool _needClose;

    public List<UniversalButtonWidget> Buttons = [];

    [Authored]
    private AutoHidePopupAnimation _animation = AutoHidePopupAnimation.XYScale;

    [Authored]
    private float _duration = 5;

    public event Action? Hide;

    public override void OnDeselect()
    {
        base.OnDeselect();
        _isSelected = false;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Select();
        (_isSelected, _needClose) = (true, false);
        var closed = _animation.Closed();
        Transform.LocalScale = closed;
        var sequence = _sequence.Restart().Unscaled().Scale(Transform, 1, Change).Ease(EaseKind.OutBack);
        if (_duration > 0) sequence.Wait(_duration).Scale(Transform, closed, Change).Ease(EaseKind.InBack).Call(OnHide);
    }

    protected override void OnUpdate()
    {
        if (_needClose)
        {
            foreach (var button in Buttons)
            {
                // Returning leaves _needClose set, so the buttons are checked again in each update
                // and the panel closes as soon as none of them is selected.
                if (button.IsSelected) return;
            }

            OnHide();
        }

        _needClose = !_isSelected;
    }

    protected override void OnDestroyed() => _sequence.Kill();

    private void OnHide()
    {
        Hide?.Invoke();
        SceneObject.Active = false;
    }
}

/// <summary>A few words that unfold, stay a while and fold again.</summary>
public sealed class AutoHideTooltip : Component
{
    private const float TextWay = 56;
    private const float HeaderWay = -36;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private Text _header = null!;

    [Authored]
    private Text? _text = null;

    [Authored]
    private float _duration = 5;

    [Authored]
    private float _delay = 0;

    /// <summary>
    /// The resting place, read once before OnEnabled moves the text away. Read at each opening
    /// instead, it would take over the shifted place of a run that was cut short.
    /// </summary>
    private Vector2 _textPos;

    public event Action? Hide;

    protected override void OnCreated() => _textPos = _text?.Rect?.AnchoredPosition ?? default;

    protected override void OnEnabled()
    {
        _rect.LocalScale = Vector3.Zero;
        _header.Alpha = 0;
        _header.Margins = new Vector4(0, HeaderWay, 0, 0);
        var text = _text?.Rect;
        if (_text is not null && text is not null)
        {
            _text.Alpha = 0;
            text.AnchoredPosition = _textPos + new Vector2(0, TextWay);
        }

        // The panel first unfolds as a strip a fifth of its width, then widens, and only then do
        // the words appear. With a text, no delay and a duration of 5, Hide comes after 0.6 + 5 +
        // 0.2 = 5.8 seconds.
        var sequence = _sequence.Restart()
            .Wait(_delay)
            .ScaleY(_rect, 1, 0.1f).Ease(EaseKind.OutBack).With.ScaleX(_rect, 0.2f, 0.1f).Ease(EaseKind.OutBack)
            .ScaleX(_rect, 1, 0.2f).Ease(EaseKind.OutBack)
            .Alpha(_header, 1, 0.2f).With.Margins(_header, Vector4.Zero, 0.2f);
        if (_text is not null && text is not null) sequence.Alpha(_text, 0.5f, 0.1f).With.Y(text, _textPos.Y, 0.1f);
        sequence.Wait(_duration).ScaleX(_rect, 0, 0.2f).Ease(EaseKind.InQuart).With.Alpha(_header, 0, 0.1f);
        if (_text is not null) sequence.With.Alpha(_text, 0, 0.1f);
        sequence.OnComplete(() =>
        {
            Hide?.Invoke();
            SceneObject.Active = false;
        });
    }

    protected override void OnDisabled() => _sequence.Kill();
}
