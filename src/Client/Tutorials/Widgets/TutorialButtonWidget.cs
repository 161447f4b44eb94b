using System.Numerics;
using Engine;

namespace Client.Tutorials;

/// <summary>A frame that pulses around what the player should go for next.</summary>
public class TutorialButtonWidget : TutorialFlagWidget
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    /// <summary>The echo that runs outwards.</summary>
    [Authored]
    private RectTransform _frame = null!;

    [Authored]
    private Image _frameImage = null!;

    [Authored]
    private SceneObject? _tooltip;

    protected override void OnEnabled()
    {
        if (_tooltip is not null) _tooltip.Active = true;
        _frameImage.Color = new Color(1, 1, 1, 0);
        _frame.SizeDelta = _rect.SizeDelta = Vector2.Zero;
        _sequence.Restart().Unscaled()
            .Size(_rect, new Vector2(42), 0.75f).Ease(EaseKind.InOutQuad)
            .Size(_rect, Vector2.Zero, 0.55f).Ease(EaseKind.InOutQuad)
            .With.Alpha(_frameImage, 0.4f, 0.15f).With.Size(_frame, new Vector2(60), 0.55f).Ease(EaseKind.InOutQuad)
            .At(0.9f).Alpha(_frameImage, 0, 0.4f).Ease(EaseKind.OutQuart)
            .Loop();
    }

    protected override void OnDisabled() => _sequence.Kill();
}

/// <summary>The same frame with words of its own, for one of several slots. No screen of today carries it.</summary>
public sealed class TutorialSlotFlagWidget : TutorialButtonWidget
{
    public Text Text = null!;
}
