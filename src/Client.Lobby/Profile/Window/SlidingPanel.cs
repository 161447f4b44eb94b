using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>A part of a screen that comes in from one side and leaves there. Its place stays: only what is inside moves.</summary>
public sealed class SlidingPanel : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    /// <summary>All that moves. It fills this object.</summary>
    [Authored]
    private CanvasGroup _inside = null!;

    /// <summary>From its place to where it comes from.</summary>
    [Authored]
    private Vector2 _way;

    /// <summary>Seconds that it leaves to what goes first.</summary>
    [Authored]
    private float _delay;

    /// <summary>It comes and goes with its screen too.</summary>
    [Authored]
    private bool _isShown;

    public void SetShown(bool isShown)
    {
        if (isShown) Show();
        else Hide();
    }

    public void Show()
    {
        (_isShown, _inside.SceneObject.Active, _inside.Interactable, _inside.Alpha, _inside.Rect!.AnchoredPosition) = (true, true, true, 0,
            _way);
        Restart(_sequence).Wait(_delay).Position(_inside.Rect!, Vector2.Zero, 0.3f).Ease(EaseKind.OutQuad).With.Alpha(_inside, 1, 0.3f);
    }

    public void Hide()
    {
        if (!_isShown) return;
        (_isShown, _inside.Interactable) = (false, false);
        Restart(_sequence).Position(_inside.Rect!, _way, 0.2f).Ease(EaseKind.InQuad).With.Alpha(_inside, 0, 0.2f).Hide(_inside.SceneObject);
    }

    protected override void OnEnabled()
    {
        if (_isShown) Show();
    }
}
