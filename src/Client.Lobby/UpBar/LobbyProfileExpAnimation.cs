using System.Numerics;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The bar of the player's own level, and how it grows after a match.</summary>
public sealed class LobbyProfileExpAnimation : UiAnimation
{
    private const float AtRest = 0.75f;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _glare = null!;

    /// <summary>Around the level.</summary>
    [Authored]
    private CanvasGroup _levelCanvas = null!;

    [Authored]
    private Image _bottomGlow = null!;

    [Authored]
    private Slider _exp = null!;

    /// <summary>What was gained.</summary>
    [Authored]
    private Slider _delta = null!;

    [Authored]
    private Image _deltaImage = null!;

    /// <summary>How far to either side the light runs.</summary>
    [Authored]
    private float _glareWay = 310;

    public bool IsExpAnimationPlaying => _sequence.IsPlaying;

    public void SetExp(float exp)
    {
        _bottomGlow.Alpha = 0;
        _levelCanvas.Alpha = exp >= 1 ? 1 : AtRest;
        _delta.Value = _exp.Value = exp;
    }

    public void SetExpWithAnimation(float from, float to)
    {
        (_deltaImage.Alpha, _delta.Value, _exp.Value) = (0, to, from);
        (_glare.Rect!.AnchoredPosition, _glare.Color) = (new Vector2(-_glareWay, 0), new Color(1, 1, 1, 0));
        Restart(_sequence).Wait(0.3f)
            .X(_glare.Rect, _glareWay, 1).With.Alpha(_glare, 1, 0.3f).With.Value(_exp, to, 1).Ease(EaseKind.InOutQuint)
            .With.Alpha(_deltaImage, 0, 0.7f).Ease(EaseKind.InQuad).With.Alpha(_bottomGlow, 0.15f, 1).Ease(Ease.Flash(2))
            .With.Alpha(_levelCanvas, 1, 0.8f).Ease(Ease.Flash(2))
            .At(0.7f).Alpha(_glare, 0, 0.3f);
    }

    protected override void OnEnabled() => _deltaImage.Alpha = _glare.Alpha = 0;
}
