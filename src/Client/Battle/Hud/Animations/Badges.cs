using System.Numerics;
using Client.View.Animation;
using Engine;

namespace Client.Battle.Hud;

/// <summary>The badge that offers a reward for a video, and the reward that takes its place.</summary>
public sealed class JockerAnimation : UiAnimation
{
    private static readonly Vector3 Punch = new(0.2f, 0.2f, 0);

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _jockerLayout = null!;

    [Authored]
    private RectTransform _rewardLayout = null!;

    [Authored]
    private RectTransform _iconVideo = null!;

    [Authored]
    private RectTransform _iconGift = null!;

    [Authored]
    private CanvasGroup _jockerCanvasGroup = null!;

    [Authored]
    private CanvasGroup _rewardCanvasGroup = null!;

    public void OnJockerEnable()
    {
        _jockerCanvasGroup.Alpha = 1;
        _jockerLayout.LocalScale = Vector3.One;
        _jockerLayout.AnchoredPosition = Vector2.Zero;
        _jockerCanvasGroup.SceneObject.Active = true;
        _rewardCanvasGroup.SceneObject.Active = false;
        Restart(_sequence)
            .Call(() => ShowIcon(true)).PunchScale(_iconGift, Punch, 0.1f, 5).Wait(1)
            .Call(() => ShowIcon(false)).PunchScale(_iconVideo, Punch, 0.1f, 5).Wait(1)
            .Loop();
    }

    public void OnADWatched()
    {
        _rewardCanvasGroup.Alpha = 0;
        _rewardLayout.LocalScale = new Vector3(1.5f);
        _rewardCanvasGroup.SceneObject.Active = true;
        Restart(_sequence)
            .PunchScale(_jockerLayout, Punch, 0.2f, 5)
            .Scale(_jockerLayout, 1.3f, 0.3f).With.Alpha(_jockerCanvasGroup, 0, 0.4f)
            .At(0.3f).Alpha(_rewardCanvasGroup, 1, 0.1f)
            .At(0.3f).Scale(_rewardLayout, 1, 0.2f).Ease(EaseKind.OutBack)
            .Call(() => _jockerCanvasGroup.SceneObject.Active = false);
    }

    private void ShowIcon(bool isGift)
    {
        _iconGift.SceneObject.Active = isGift;
        _iconVideo.SceneObject.Active = !isGift;
    }
}

/// <summary>Lets the arrows of an offer pulse, whatever the game's time does.</summary>
public sealed class PostCombatADAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _gradient = null!;

    [Authored]
    private Image _bigArrow = null!;

    [Authored]
    private Image _smallArrow = null!;

    protected override void OnEnabled() => Restart(_sequence).Unscaled()
        .Alpha(_smallArrow, 1, 2.1f).Ease(Ease.Flash(2))
        .At(0).Alpha(_bigArrow, 0.2f, 0.6f).Ease(EaseKind.OutQuad)
        .At(0).Alpha(_gradient, 0.15f, 1.2f).Ease(EaseKind.OutQuad)
        .At(0.6f).Alpha(_bigArrow, 1, 0.7f).Ease(EaseKind.OutQuad)
        .At(1.2f).Alpha(_gradient, 0.3f, 0.6f).Ease(EaseKind.OutQuad)
        .At(1.3f).Alpha(_bigArrow, 0.44f, 0.7f).Ease(EaseKind.InQuad)
        .At(1.8f).Alpha(_gradient, 0.24f, 0.2f).Ease(EaseKind.InQuad)
        .Loop();
}

/// <summary>Sweeps a glare over what deserves a look: once over a badge that grows, else again and again.</summary>
public sealed class GlareAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _glare = null!;

    [Authored]
    private Image _glareImage = null!;

    [Authored]
    private Image _highlight = null!;

    [Authored]
    private RectTransform? _badge = null;

    [Authored]
    private Vector2 _startPosition = default;

    [Authored]
    private bool _disableAfter = false;

    [Authored]
    private float _delay = 0;

    [Authored]
    private float _delayAfter = 5;

    [Authored]
    private float _duration = 1;

    [Authored]
    private float _highlightIntensity = 0.5f;

    private float _alphaGlare;

    protected override void OnCreated()
    {
        _glare.SceneObject.Active = true;
        _alphaGlare = _glareImage.Alpha;
    }

    protected override void OnEnabled()
    {
        _glareImage.Alpha = _highlight.Alpha = 0;
        _glare.AnchoredPosition = _startPosition;
        var flash = Ease.Flash(2);
        var sequence = Restart(_sequence).Unscaled().Wait(_delay);
        if (_badge is null)
        {
            sequence
                .Alpha(_highlight, _highlightIntensity, 0.65f * _duration).Ease(flash)
                .With.Position(_glare, -_startPosition, _duration).With.Alpha(_glareImage, _alphaGlare, _duration).Ease(flash)
                .Call(() =>
                {
                    if (_disableAfter) SceneObject.Active = false;
                })
                .Wait(_delayAfter).Loop();
            return;
        }

        sequence
            .Scale(_badge, 1.15f, 0.15f * _duration)
            .With.Alpha(_highlight, _highlightIntensity, 0.65f * _duration).Ease(flash)
            .With.Position(_glare, -_startPosition, 0.8f * _duration).With.Alpha(_glareImage, _alphaGlare, 0.8f * _duration).Ease(flash)
            .At(0.65f * _duration).Scale(_badge, 1, 0.15f * _duration);
    }
}

/// <summary>Shrinks a popup of offers when it closes.</summary>
public sealed class OffersPopupCloseAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private RectTransform _rect = null!;

    public void Hide() => Restart(_sequence).Scale(_rect, 0.5f, 0.15f).Ease(EaseKind.InBack);
}
