using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Opens the leagues from top to bottom, and swipes from the chests of one to those of the next.</summary>
public sealed class LeaguesPopupAnimation : UiAnimation
{
    private const float Away = 900;

    private readonly SequenceSlot _sequence = new();
    private readonly SequenceSlot _sliderSequence = new();

    [Authored]
    private RectTransform _headerRect = null!;

    [Authored]
    private CanvasGroup _headerCanvas = null!;

    /// <summary>What belongs to one league.</summary>
    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _rectCanvasGroup = null!;

    private Vector2 _headerPos;
    private Vector2 _rectPos;

    /// <param name="toNext">Else to a lower league, which comes from the left.</param>
    public void Swipe(bool toNext)
    {
        var way = toNext ? -Away : Away;
        _rect.AnchoredPosition = _rectPos;
        Restart(_sliderSequence)
            .X(_rect, _rectPos.X + way, 0.1f).Ease(EaseKind.InOutQuad).With.Alpha(_rectCanvasGroup, 0, 0.1f).Ease(EaseKind.InOutQuad)
            .Call(() => _rect.AnchoredPosition = _rectPos with { X = _rectPos.X - way })
            .X(_rect, _rectPos.X, 0.1f).Ease(EaseKind.InOutQuad).With.Alpha(_rectCanvasGroup, 1, 0.1f).Ease(EaseKind.InOutQuad);
    }

    protected override void OnCreated() => (_headerPos, _rectPos) = (_headerRect.AnchoredPosition, _rect.AnchoredPosition);

    protected override void OnEnabled()
    {
        _headerRect.AnchoredPosition = _headerPos + new Vector2(0, 54);
        _rect.AnchoredPosition = _rectPos;
        _headerCanvas.Alpha = _rectCanvasGroup.Alpha = 0;
        Restart(_sequence)
            .Y(_headerRect, _headerPos.Y, 0.2f).With.Alpha(_headerCanvas, 1, 0.1f).At(0.15f).Alpha(_rectCanvasGroup, 1, 0.2f);
    }
}
