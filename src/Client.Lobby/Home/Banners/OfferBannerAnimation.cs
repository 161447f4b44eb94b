using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Lets a banner slide in, and out again. It sits on the banner's place in the row, which goes with it.</summary>
public sealed class OfferBannerAnimation : UiAnimation
{
    private const float Way = 500;

    private readonly SequenceSlot _sequence = new();

    /// <summary>The part of the banner that slides.</summary>
    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _rectCanvasGroup = null!;

    public void Show(float interval) =>
        Restart(_sequence).Wait(interval).X(_rect, 0, 0.3f).With.Alpha(_rectCanvasGroup, 1, 0.1f).EaseWhole(EaseKind.InOutQuad);

    public void Hide() =>
        Restart(_sequence).X(_rect, _rect.AnchoredPosition.X + Way, 0.3f).With.Alpha(_rectCanvasGroup, 0, 0.3f).Hide(SceneObject)
            .EaseWhole(EaseKind.InOutQuad);
}
