using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Slides all that there is to know of a creature in beside it, and out again.</summary>
public sealed class TharnInfoWidgetAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    /// <summary>Where it rests.</summary>
    [Authored]
    private Vector2 _rectPos = new(-700, -79);

    /// <summary>Where it comes from, beside that.</summary>
    [Authored]
    private float _hiddenX = -100;

    public void Show()
    {
        (_rect.AnchoredPosition, _canvasGroup.Alpha) = (_rectPos with { X = _hiddenX }, 0);
        SceneObject.Active = true;
        Restart(_sequence).Wait(0.2f).X(_rect, _rectPos.X, 0.3f).Ease(EaseKind.OutQuad).With.Alpha(_canvasGroup, 1, 0.3f);
    }

    public void Hide()
    {
        (_rect.AnchoredPosition, _canvasGroup.Alpha) = (_rectPos, 1);
        Restart(_sequence).X(_rect, _hiddenX, 0.2f).Ease(EaseKind.InQuad).With.Alpha(_canvasGroup, 0, 0.2f).Hide(SceneObject);
    }
}
