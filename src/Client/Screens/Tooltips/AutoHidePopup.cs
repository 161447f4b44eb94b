using Engine;

namespace Client.Screens;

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
        var pressed = Runtime.Pointers.HitTest(Runtime.Input.MousePosition)?.SceneObject;
        if (pressed is null || !_hideExcludes.Contains(pressed)) OnHide();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Select();
        var closed = _animation.Closed();
        Transform.LocalScale = closed;
        var sequence = _sequence.Restart().Unscaled().Scale(Transform, 1, 0.2f).Ease(EaseKind.OutBack);
        if (_duration > 0) sequence.Wait(_duration).Scale(Transform, closed, 0.15f).Ease(EaseKind.InBack).Call(OnHide);
    }

    protected override void OnDestroyed() => _sequence.Kill();

    private void OnHide()
    {
        if (!SceneObject.Active) return;
        Hide?.Invoke();
        SceneObject.Active = false;
    }
}
