using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>A message of the match's end takes the place of the other events for a while.</summary>
public sealed class MatchEndMessageAnimation : UiAnimation
{
    private static readonly Vector3 Folded = Vector3.UnitY;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private Text _text = null!;

    [Authored]
    private CanvasGroup _eventContainerCanvas = null!;

    protected override void OnEnabled()
    {
        _text.Alpha = 0;
        _rect.LocalScale = Folded;
        Restart(_sequence)
            .Alpha(_eventContainerCanvas, 0, 0.1f)
            .Scale(_rect, 1, 0.3f).Ease(EaseKind.OutBack).With.Alpha(_text, 1, 0.3f)
            .Wait(3)
            .Scale(_rect, Folded, 0.2f).With.Alpha(_text, 0, 0.15f)
            .Alpha(_eventContainerCanvas, 1, 0.1f)
            .Hide(_rect.SceneObject);
    }
}
