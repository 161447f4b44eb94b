using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>Shrinks a popup of offers when it closes.</summary>
public sealed class OffersPopupCloseAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    public void Hide() => Restart(_sequence).Scale(_rect, 0.5f, 0.15f).Ease(EaseKind.InBack);
}
