/*
 * Plays one of two short movements when an item is equipped, both through a single sequence slot.
 */
using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>A slot hops, or a check mark flashes, as something is put in.</summary>
public sealed class ProfileEntityEquipAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rectSlot = null!;

    /// <summary>
    /// Optional: without it, equipping outside a slot plays nothing.
    /// </summary>
    [Authored]
    private RectTransform? _rectCheckMark;

    public void OnEquip(bool isSlot)
    {
        if (!isSlot)
        {
            if (_rectCheckMark is not null) Restart(_sequence).Scale(_rectCheckMark, 2, 0.3f).Ease(Ease.Flash(2));
            return;
        }

        // Put at rest first, so that a hop begun during another one does not start from halfway
        // up.
        _rectSlot.AnchoredPosition = Vector2.Zero;
        Restart(_sequence).Wait(0.2f).Y(_rectSlot, 28, 0.1f).Ease(EaseKind.InQuad).Y(_rectSlot, 0, 0.2f).Ease(EaseKind.OutBack);
    }
}
