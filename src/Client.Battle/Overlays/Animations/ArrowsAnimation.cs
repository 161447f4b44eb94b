using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>Two arrows that take turns in showing the way up.</summary>
public sealed class ArrowsAnimation : UiAnimation
{
    private const float Way = 49;
    private const float Time = 0.6f;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _arrow1 = null!;

    [Authored]
    private Image _arrow2 = null!;

    [Authored]
    private RectTransform _rect1 = null!;

    [Authored]
    private RectTransform _rect2 = null!;

    private (Vector2 First, Vector2 Second) _places;

    protected override void OnEnabled()
    {
        _arrow2.Color = _arrow1.Color.WithAlpha(0);
        _arrow1.Alpha = 1;
        _places = (_rect1.AnchoredPosition, _rect2.AnchoredPosition);
        Restart(_sequence)
            .Alpha(_arrow2, 1, Time).Ease(EaseKind.InOutQuad)
            .With.Alpha(_arrow1, 0, Time).Ease(EaseKind.InOutQuad)
            .With.Y(_rect1, _rect1.AnchoredPosition.Y + Way, Time).Ease(EaseKind.InOutQuad)
            .With.Y(_rect2, _rect2.AnchoredPosition.Y + Way, Time).Ease(EaseKind.InOutQuad)
            .Loop(-1, true);
    }

    /// <summary>Each time they begin where they stand, so they must not stay halfway up.</summary>
    protected override void OnHidden()
    {
        base.OnHidden();
        (_rect1.AnchoredPosition, _rect2.AnchoredPosition) = _places;
    }
}
