using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>Builds up one team's score in the result.</summary>
public sealed class ResultScoreAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    [Authored]
    private RectTransform _icon = null!;

    /// <summary>The bar that extends.</summary>
    [Authored]
    private RectTransform _arrow = null!;

    [Authored]
    private CanvasGroup _textCanvas = null!;

    protected override void OnEnabled()
    {
        _icon.LocalScale = new Vector3(3, 3, 0);
        _arrow.SizeDelta = new Vector2(0, 154);
        _textCanvas.Alpha = _canvasGroup.Alpha = 0;
        Restart(_sequence).Unscaled()
            .Wait(0.95f)
            .Scale(_icon, 1, 0.2f).Ease(EaseKind.OutBack).With.Alpha(_canvasGroup, 1, 0.3f)
            .Size(_arrow, new Vector2(707, 154), 0.2f)
            .Alpha(_textCanvas, 1, 0.1f).Ease(EaseKind.OutQuint);
    }
}
