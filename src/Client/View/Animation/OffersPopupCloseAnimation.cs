using System.Numerics;
using Engine;

namespace Client.View;

/// <summary>
/// Shrinks a popup before it goes. A template has it on its root; <see cref="BaseWindow{T}"/> plays it whenever the popup closes. What is
/// still on its way out takes no more clicks.
/// </summary>
public sealed class OffersPopupCloseAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    /// <summary>Of what shrinks.</summary>
    [Authored]
    private CanvasGroup? _group;

    /// <param name="hidden">It is time to switch the popup off.</param>
    public void Hide(Action? hidden = null)
    {
        _group?.Interactable = false;
        // The popup may lie over a match that stands still.
        Restart(_sequence).Unscaled().Scale(_rect, 0.5f, 0.15f).Ease(EaseKind.InBack).Call(() => hidden?.Invoke());
    }

    /// <summary>Who comes back before he has gone is whole again, and keeps what he has been filled with for that.</summary>
    protected override void OnHidden()
    {
        KillAll();
        _rect.LocalScale = Vector3.One;
        _group?.Interactable = true;
    }
}
