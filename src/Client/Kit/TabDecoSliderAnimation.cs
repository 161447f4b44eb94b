using Client.View;
using Engine;

namespace Client.Kit;

/// <summary>A marker that slides to the chosen tab, for tabs that are no <see cref="TabBar"/>. The game has none today.</summary>
public sealed class TabDecoSliderAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _deco = null!;

    public void MoveToButton(RectTransform rect, bool instant)
    {
        var x = rect.AnchoredPosition.X;
        _sequence.Kill();
        if (instant) _deco.AnchoredPosition = _deco.AnchoredPosition with { X = x };
        else Restart(_sequence).X(_deco, x, 0.2f).EaseWhole(EaseKind.InOutQuad);
    }
}
