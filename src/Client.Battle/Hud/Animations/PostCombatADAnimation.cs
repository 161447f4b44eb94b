/*
 * Runs one endless sequence on three images from the moment it is enabled.
 */
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>Lets the arrows of an offer pulse, whatever the game's time does.</summary>
public sealed class PostCombatADAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _gradient = null!;

    [Authored]
    private Image _bigArrow = null!;

    [Authored]
    private Image _smallArrow = null!;

    /// <summary>
    /// The pieces for each image join end to end: the big arrow changes at 0.6 and 1.3, the
    /// gradient at 1.2 and 1.8. The small arrow's 2.1 seconds are the longest and set the length of
    /// a round.
    /// </summary>
    protected override void OnEnabled() => Restart(_sequence).Unscaled()
        .Alpha(_smallArrow, 1, 2.1f).Ease(Ease.Flash(2))
        .At(0).Alpha(_bigArrow, 0.2f, 0.6f).Ease(EaseKind.OutQuad)
        .At(0).Alpha(_gradient, 0.15f, 1.2f).Ease(EaseKind.OutQuad)
        .At(0.6f).Alpha(_bigArrow, 1, 0.7f).Ease(EaseKind.OutQuad)
        .At(1.2f).Alpha(_gradient, 0.3f, 0.6f).Ease(EaseKind.OutQuad)
        .At(1.3f).Alpha(_bigArrow, 0.44f, 0.7f).Ease(EaseKind.InQuad)
        .At(1.8f).Alpha(_gradient, 0.24f, 0.2f).Ease(EaseKind.InQuad)
        .Loop();
}
