/*
 * Opens a panel with a scale animation and closes it on either of two grounds: its time is up, or
 * the selection has left both it and its buttons. OnDeselect only notes the loss, and OnUpdate
 * acts on it later. Both ways end in OnHide, which tells listeners before it switches the panel
 * off.
 */
using Engine;

namespace Client.Screens;

/// <summary>A panel of buttons: it stays open while one of them is the selected one.</summary>
public sealed class AutoHideMultiButtonPopup : Control
{
    private const float Change = 0.25f;

    private readonly SequenceSlot _sequence = new();
    private bool _isSelected;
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
        // The check comes one update after the loss was noted, so a pressed button has time to
        // become the selected one. While one is, the early return keeps _needClose true and the
        // check repeats.
        if (_needClose)
        {
            foreach (var button in Buttons)
            {
                if (button.IsSelected) return;
            }

            OnHide();
        }

        _needClose = !_isSelected;
    }

    protected override void OnDestroyed() => _sequence.Kill();

    private void OnHide()
    {
        // The timer may still call this after the other way has closed the panel; Hide must not be
        // raised twice.
        if (!SceneObject.Active) return;
        Hide?.Invoke();
        SceneObject.Active = false;
    }
}
