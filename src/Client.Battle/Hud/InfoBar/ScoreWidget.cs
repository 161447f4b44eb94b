using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>One team's points: a number and how near they are to victory.</summary>
public sealed class ScoreWidget : Component
{
    private readonly SequenceSlot _killSequence = new();
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Text _score = null!;

    [Authored]
    private SlicedImageFiller _slider = null!;

    [Authored]
    private Image _animationImage = null!;

    [Authored]
    private Image _animationGlow = null!;

    [Authored]
    private Image? _layoutRomb = null;

    [Authored]
    private RectTransform? _leadershipArrow = null;

    [Authored]
    private float _duration = 0.6f;

    [Authored]
    private Text? _killPointsValue = null;

    [Authored]
    private Color _sliderColorOnPlay = Color.White;

    [Authored]
    private Color _sliderColor = Color.White;

    private Image _sliderImage = null!;
    private Vector2 _killValuePos;

    public void SetScore(int score, int maxScore)
    {
        _score.Write(score);
        _slider.Fill(maxScore > 0 ? Math.Clamp((float)score / maxScore, 0, 1) : 0);
        PlayScoreUp();
    }

    public void SetLeadership(bool isLeader)
    {
        if (_leadershipArrow is not null) _leadershipArrow.LocalRotation = Rotations.FromEuler(0, 0, isLeader ? 180 : 0);
    }

    /// <summary>Points for a kill, on their way into the score.</summary>
    public void SetKillPoints(int scorePoints)
    {
        if (_killPointsValue?.Rect is not { } rect) return;
        _killPointsValue.Write(scorePoints, "+0");
        _killPointsValue.Alpha = 0;
        rect.LocalScale = new Vector3(3);
        rect.AnchoredPosition = _killValuePos;
        _sliderImage.Color = _sliderColor;
        _killSequence.Restart()
            .Scale(rect, 1, _duration * 0.25f).Ease(EaseKind.OutQuad)
            .With.Alpha(_killPointsValue, 1, _duration * 0.25f).Ease(EaseKind.OutQuad)
            .Wait(_duration * 0.5f)
            .Y(rect, 0, _duration * 0.25f).Ease(EaseKind.InQuad).With.Alpha(_killPointsValue, 0, _duration * 0.25f)
            .At(0).Color(_sliderImage, _sliderColorOnPlay, _duration).Ease(Ease.Flash(2));
    }

    protected override void OnCreated()
    {
        _sliderImage = _slider.GetComponent<Image>()!;
        _animationImage.Alpha = 0;
        _score.Write(0);
        _slider.Fill(0);
        SetLeadership(false);
        _killValuePos = _killPointsValue?.Rect?.AnchoredPosition ?? default;
    }

    /// <summary>Plays to its end before it starts again.</summary>
    private void PlayScoreUp()
    {
        if (_sequence.IsPlaying) return;
        var flash = Ease.Flash(2);
        _animationImage.Alpha = 1;
        _animationGlow.Alpha = 0;
        var sweep = _animationImage.Rect!;
        sweep.SizeDelta = sweep.SizeDelta with { X = 0 };
        _sliderImage.Color = _sliderColor;
        var sequence = _sequence.Restart()
            .Alpha(_animationGlow, 1, _duration).Ease(flash)
            .At(0).Color(_sliderImage, _sliderColorOnPlay, _duration).Ease(flash)
            .At(0).Size(sweep, new Vector2(_sliderImage.Rect!.Width, sweep.SizeDelta.Y), _duration).Ease(EaseKind.OutQuad)
            .At(_duration * 0.75f).Alpha(_animationImage, 0, _duration * 0.25f);
        if (_layoutRomb is null) return;
        _layoutRomb.Color = _sliderColor;
        sequence
            .At(0).Color(_layoutRomb, _sliderColorOnPlay, _duration).Ease(flash)
            .At(0).Scale(_layoutRomb.Transform, 1.1f, _duration * 0.5f).Ease(flash);
    }
}
