using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>A place in the bar over a creature for something that works on it.</summary>
public sealed class StatusIndicatorWidget : Component
{
    private readonly SequenceSlot _sequence = new();

    public BaseStyleComponent Color = null!;
    public BaseStyleComponent Icon = null!;
    public BaseStyleComponent Frame = null!;
    public BaseStyleComponent? Glow;

    [Authored]
    private CanvasGroup _frame = null!;

    [Authored]
    private CanvasGroup _iconGroup = null!;

    private bool _isActive;

    public StatusType Type { get; private set; } = StatusType.None;

    /// <summary>The look stays while the kind does.</summary>
    public void SetStatus(StatusInfo status)
    {
        if (status.Type == Type) return;
        Type = status.Type;
        Icon.ApplyStyle((int)status.Type);
        Color.ApplyStyle((int)status.Color);
        Frame.ApplyStyle((int)status.Color);
        Glow?.ApplyStyle((int)status.Color + 2);
    }

    public void SetWidgetActive(bool active)
    {
        if (active == _isActive) return;
        _isActive = active;
        if (active)
        {
            _iconGroup.Alpha = _frame.Alpha = 1;
            _sequence.Restart().Wait(0.3f).Show(_frame.SceneObject).Wait(0.1f).Show(SceneObject);
            return;
        }

        _sequence.Restart()
            .Alpha(_iconGroup, 0.4f, 1).Ease(Ease.Flash(8)).With.Alpha(_frame, 0, 1).Ease(EaseKind.InQuad)
            .Hide(_frame.SceneObject).Hide(SceneObject);
    }

    /// <summary>At once: the bar serves another creature now.</summary>
    public void Clear()
    {
        _isActive = false;
        _sequence.Kill();
        _frame.SceneObject.Active = SceneObject.Active = false;
    }
}

/// <summary>The player's mark on a creature.</summary>
public sealed class MarkWidget : Component
{
    [Authored]
    private MarkAnimation _animation = null!;

    [Authored]
    private Image _progress = null!;

    private bool? _isActive;

    /// <param name="isEnabled">There is a mark, or one is on its way.</param>
    /// <param name="isActive">It works.</param>
    /// <param name="isEffective">The creature feels it.</param>
    /// <param name="progress">From 0 to 1.</param>
    public void SetData(bool isEnabled, bool isActive, bool isEffective, float progress)
    {
        _animation.SetEnabled(isEnabled);
        if (!isEnabled) return;
        if (isActive != _isActive)
        {
            _isActive = isActive;
            if (isActive) _animation.MarkApplied();
        }

        _progress.FillAmount = progress;
        _animation.SetEffective(isEffective);
    }
}
