using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The store's row of tabs rises into its place.</summary>
public sealed class ShopBottomTabAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    private Vector2 _rectPos;

    protected override void OnCreated() => _rectPos = _rect.AnchoredPosition;

    protected override void OnEnabled()
    {
        (_rect.AnchoredPosition, _canvasGroup.Alpha) = (_rectPos - new Vector2(0, 100), 0);
        Restart(_sequence).Unscaled().Y(_rect, _rectPos.Y, 0.3f).Ease(EaseKind.OutQuad).With.Alpha(_canvasGroup, 1, 0.3f);
    }
}
