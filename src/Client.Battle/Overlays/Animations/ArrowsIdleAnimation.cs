using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>Four arrows over which a light runs.</summary>
public sealed class ArrowsIdleAnimation : UiAnimation
{
    private const float Time = 0.3f;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _arrow1 = null!;

    [Authored]
    private Image _arrow2 = null!;

    [Authored]
    private Image _arrow3 = null!;

    [Authored]
    private Image _arrow4 = null!;

    protected override void OnEnabled()
    {
        var color = _arrow1.Color;
        _arrow1.Color = _arrow2.Color = color.WithAlpha(0);
        _arrow3.Color = _arrow4.Color = color.WithAlpha(1);
        Restart(_sequence)
            .Alpha(_arrow3, 0, Time)
            .At(0.15f).Alpha(_arrow4, 0, Time).At(0.15f).Alpha(_arrow2, 1, Time)
            .At(0.3f).Alpha(_arrow1, 1, Time)
            .At(0.6f).Alpha(_arrow2, 0, Time)
            .At(0.75f).Alpha(_arrow3, 1, Time).At(0.75f).Alpha(_arrow1, 0, Time)
            .At(0.9f).Alpha(_arrow4, 1, Time)
            .Loop();
    }
}
