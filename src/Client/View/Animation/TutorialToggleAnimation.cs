using Engine;

namespace Client.View;

/// <summary>An on-off switch: the knob slides, the ground changes colour.</summary>
public sealed class TutorialToggleAnimation : UiAnimation
{
    private const float Way = 35;
    private const float Time = 0.3f;

    private readonly SequenceSlot _sequence = new();

    /// <summary>The knob.</summary>
    [Authored]
    private RectTransform _rect = null!;

    /// <summary>On, off.</summary>
    [Authored]
    private ColorStyleComponent _color = null!;

    /// <summary>The same for the knob.</summary>
    [Authored]
    private ColorStyleComponent _knobColor = null!;

    public void ToggleOn() => Toggle(Way, 0);

    public void ToggleOff() => Toggle(-Way, 1);

    /// <summary>Jumps to where it is going.</summary>
    public void Finish() => FinishAll();

    private void Toggle(float x, int style)
    {
        var slide = Restart(_sequence).Unscaled().X(_rect, x, Time).Ease(EaseKind.InOutQuad);
        _knobColor.To(_color.To(slide.With, style, Time).With, style, Time);
    }
}
