using System.Numerics;
using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The warning that a match ends early: it opens sideways and flashes now and then.</summary>
public sealed class MatchEndAlertAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    [Authored]
    private Image _image = null!;

    [Authored]
    private CanvasGroup _canvasGroup = null!;

    [Authored]
    private Vector2 _bigSize = new(1656, 147);

    [Authored]
    private Vector2 _zeroSize = new(0, 147);

    protected override void OnEnabled()
    {
        _image.Alpha = _canvasGroup.Alpha = 0;
        _rect.SizeDelta = _zeroSize;
        Restart(_sequence)
            .Wait(0.1f)
            .Size(_rect, _bigSize, 0.3f).Ease(EaseKind.OutBack)
            .With.Alpha(_canvasGroup, 1, 0.3f).With.Alpha(_image, 1, 0.3f).Ease(Ease.Flash(2))
            .OnComplete(() => Restart(_sequence).Wait(5).Alpha(_image, 0.6f, 0.6f).Ease(Ease.Flash(4)).Loop());
    }
}
