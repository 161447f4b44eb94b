using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Lets the strip of levels come in from the right when the player's own screen opens.</summary>
public sealed class PlayerProfileAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rewards = null!;

    [Authored]
    private CanvasGroup _rewardsCanvasGroup = null!;

    private Vector2? _rewardsPos;

    protected override void OnEnabled()
    {
        var rest = _rewardsPos ??= _rewards.AnchoredPosition;
        (_rewards.AnchoredPosition, _rewardsCanvasGroup.Alpha) = (rest + new Vector2(100, 0), 0);
        Restart(_sequence).X(_rewards, rest.X, 0.3f).Ease(EaseKind.OutQuad).With.Alpha(_rewardsCanvasGroup, 1, 0.3f);
    }
}
