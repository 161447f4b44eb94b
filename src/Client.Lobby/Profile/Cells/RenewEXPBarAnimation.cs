/*
 * Loops a pulse of two triangles and a glow from the moment the object is enabled, in a colour
 * chosen at that moment.
 */
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>Marks on a bar of experience pulse: the creature can have its next level, or its next rank.</summary>
public sealed class RenewEXPBarAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    public Color LevelUpColor;
    public Color GradeUpColor;

    /// <summary>Set it before the marks are shown.</summary>
    public bool GradeUp;

    [Authored]
    private Image _bigTriangle = null!;

    [Authored]
    private Image _smallTriangle = null!;

    [Authored]
    private Image _glow = null!;

    protected override void OnEnabled()
    {
        // Read only here, so a later change of GradeUp shows after the next enabling. The alphas
        // set below are the ones the loop starts from.
        var color = GradeUp ? GradeUpColor : LevelUpColor;
        (_smallTriangle.Color, _bigTriangle.Color, _glow.Color) = (color with { A = 0.25f }, color with { A = 0.15f },
            color with { A = 0.55f });
        // One round lasts 1.6: the big triangle rises until 0.8 and falls until 1.6, while the
        // small one peaks at 0.4, sinks until 1.2 and recovers. Each part ends at its starting
        // alpha, so the loop does not jump.
        Restart(_sequence).Unscaled()
            .Alpha(_bigTriangle, 0.6f, 0.8f).Ease(EaseKind.InOutSine).With.Alpha(_smallTriangle, 0.85f, 0.4f).Ease(EaseKind.OutSine)
            .At(0.8f).Alpha(_bigTriangle, 0.15f, 0.8f).Ease(EaseKind.InOutSine)
            .At(0.4f).Alpha(_smallTriangle, 0.15f, 0.8f).Ease(EaseKind.InOutSine)
            .At(1.2f).Alpha(_smallTriangle, 0.25f, 0.4f).Ease(EaseKind.InSine)
            .At(0).Alpha(_glow, 0.8f, 0.25f).Ease(EaseKind.OutSine)
            .At(0.25f).Alpha(_glow, 0.55f, 0.55f).Ease(EaseKind.InSine)
            .Loop();
    }
}
