using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>A picture behind the results that breathes slowly.</summary>
public sealed class PostCombatAfterADAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _image = null!;

    protected override void OnEnabled()
    {
        _image.Alpha = 0;
        Restart(_sequence).Unscaled().Alpha(_image, 0.35f, 3.9f).Ease(Ease.Flash(2)).Loop(-1, true);
    }
}
