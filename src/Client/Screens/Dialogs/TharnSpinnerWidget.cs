using System.Numerics;
using Client.View;
using Engine;

namespace Client.Screens;

/// <summary>A wheel that turns for as long as it is seen.</summary>
public sealed class TharnSpinnerWidget : UiAnimation
{
    private readonly SequenceSlot _turn = new();

    [Authored]
    private RectTransform _wheel = null!;

    protected override void OnEnabled() =>
        Restart(_turn).Unscaled().RotateBy(_wheel, new Vector3(0, 0, -360), 0.9f).Ease(EaseKind.Linear).Loop();
}
