using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The store's shelves slide in from the left the first time. Later they stand there already.</summary>
public sealed class ShopOpenAnimation : UiAnimation
{
    /// <summary>The width of a whole screen.</summary>
    private const float Way = 1280;

    private readonly SequenceSlot _sequence = new();
    private float _rest;

    [Authored]
    private RectTransform _rect = null!;

    protected override void OnCreated()
    {
        _rest = _rect.AnchoredPosition.X;
        _rect.AnchoredPosition -= new Vector2(Way, 0);
    }

    protected override void OnEnabled() => Restart(_sequence).Unscaled().X(_rect, _rest, 0.3f).Ease(EaseKind.OutBack);
}
