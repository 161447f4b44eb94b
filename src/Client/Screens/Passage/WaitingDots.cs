using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>Dots that light up in turn for as long as they are shown.</summary>
public sealed class WaitingDots : UiAnimation
{
    private const float Fade = 0.3f;
    private const float Delay = 0.5f;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private List<Image> _reconnectionIcon = [];

    protected override void OnEnabled()
    {
        var dots = Restart(_sequence).Unscaled();
        for (var index = 0; index < _reconnectionIcon.Count; index++)
            dots.At(index * Delay).Alpha(_reconnectionIcon[index], 1, Fade).Alpha(_reconnectionIcon[index], 0.5f, Fade);
        dots.Loop();
    }
}
