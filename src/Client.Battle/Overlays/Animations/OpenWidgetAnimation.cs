using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>Lets its object grow to its size whenever it opens.</summary>
public sealed class OpenWidgetAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    protected override void OnEnabled()
    {
        Transform.LocalScale = Vector3.Zero;
        Restart(_sequence).Unscaled().Scale(Transform, 1, 0.2f).Ease(EaseKind.OutBack);
    }
}
