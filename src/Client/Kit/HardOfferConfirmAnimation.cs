using System.Numerics;
using Client.View;
using Engine;

namespace Client.Kit;

/// <summary>
/// The frame around a button that asks "Sure?": it springs out from behind, and goes back when the time to answer is over.
/// </summary>
public sealed class HardOfferConfirmAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    /// <summary>By which it stands out.</summary>
    [Authored]
    private Vector2 _size = new(18);

    protected override void OnEnabled()
    {
        (_rect.SizeDelta, _canvasGroup.Alpha) = (Vector2.Zero, 0);
        Restart(_sequence).Unscaled()
            .Size(_rect, _size, 0.3f).Ease(EaseKind.OutBack).With.Alpha(_canvasGroup, 1, 0.2f)
            .Wait(4.2f)
            .Size(_rect, Vector2.Zero, 0.5f).Ease(EaseKind.InOutQuad).With.Alpha(_canvasGroup, 0, 0.3f)
            .Hide(SceneObject);
    }
}
