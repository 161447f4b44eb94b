using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Lets the grid swipe to the next slot's things, and grow where there is no row of slots below it.</summary>
public sealed class InventoryContentAnimation : UiAnimation
{
    private readonly SequenceSlot _swipe = new();
    private readonly SequenceSlot _growth = new();

    /// <summary>The cells. It hangs from its upper edge.</summary>
    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _rectCanvasGroup = null!;

    /// <summary>Both lines above the cells.</summary>
    [Authored]
    private RectTransform _headers = null!;

    [Authored]
    private CanvasGroup _headersCanvasGroup = null!;

    /// <summary>What the row of slots takes of the grid's height.</summary>
    [Authored]
    private float _slotsHeight = 100;

    private bool _isBigger;

    /// <summary>With the row of slots below it.</summary>
    private float? _heightAtRest;

    /// <param name="direction">1 to the right, -1 to the left.</param>
    /// <param name="movesCells">Other things are shown; otherwise only the words change.</param>
    public void Swipe(int direction, bool movesCells)
    {
        (_headersCanvasGroup.Alpha, _headers.AnchoredPosition) = (0, _headers.AnchoredPosition with { X = 30 * direction });
        var sequence = Restart(_swipe).X(_headers, 0, 0.2f).Ease(EaseKind.InQuad).With.Alpha(_headersCanvasGroup, 1, 0.2f)
            .Ease(EaseKind.InQuad);
        if (movesCells) (_rectCanvasGroup.Alpha, _rect.AnchoredPosition) = (0, _rect.AnchoredPosition with { X = 50 * direction });
        sequence.With.X(_rect, 0, 0.2f).Ease(EaseKind.InQuad).With.Alpha(_rectCanvasGroup, 1, 0.2f).Ease(EaseKind.InQuad);
    }

    public void SetFullSize(bool isBigger)
    {
        if (isBigger == _isBigger) return;
        _isBigger = isBigger;
        _heightAtRest ??= _rect.SizeDelta.Y;
        Restart(_growth).Size(_rect, _rect.SizeDelta with { Y = _heightAtRest.Value + (isBigger ? _slotsHeight : 0) }, 0.2f);
    }
}
