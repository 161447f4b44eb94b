using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>What has just been shown swells once, so that it is seen.</summary>
public sealed class PulseAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    protected override void OnEnabled() => Restart(_sequence).Scale(_rect, 1.1f, 0.2f).Ease(Ease.Flash(2));
}
