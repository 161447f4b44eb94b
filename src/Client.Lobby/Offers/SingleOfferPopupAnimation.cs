using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>
/// Lets an offer pop in a moment later than it was called. It can be pressed only then, so nobody buys what he has not seen.
/// </summary>
public sealed class SingleOfferPopupAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private CanvasGroup _bgCanvas = null!;

    protected override void OnEnabled()
    {
        (_bgCanvas.Alpha, _bgCanvas.Interactable, _rect.LocalScale) = (0, false, new Vector3(0.9f));
        Restart(_sequence).Unscaled().Wait(0.4f).Scale(_rect, 1, 0.2f).Ease(EaseKind.OutBack).With.Alpha(_bgCanvas, 1, 0.2f).Wait(0.2f)
            .Call(_bgCanvas, static group => group.Interactable = true);
    }
}
