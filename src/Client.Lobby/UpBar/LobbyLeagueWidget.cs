using System.Globalization;
using System.Numerics;
using Client.Texts;
using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>The player's league, with his rating and his way through it. After a match it shows what changed.</summary>
public sealed class LobbyLeagueWidget : UiAnimation
{
    private const float HighlightAtRest = 0.75f;

    private readonly SequenceSlot _bar = new();
    private readonly SequenceSlot _points = new();
    private readonly SequenceSlot _counter = new();
    private readonly SequenceSlot _sequencePromotion = new();

    public Button Button = null!;

    [Authored]
    private Slider _rating = null!;

    [Authored]
    private Image _imageLeague = null!;

    /// <summary>Of the bar.</summary>
    [Authored]
    private Image _imageRating = null!;

    [Authored]
    private Text _textValue = null!;

    /// <summary>Marks the part of the bar that changes.</summary>
    [Authored]
    private Image _imageDelta = null!;

    [Authored]
    private Image _imageGradient = null!;

    /// <summary>Behind the points that were won or lost.</summary>
    [Authored]
    private Image _imageAdditive = null!;

    /// <summary>Another league.</summary>
    [Authored]
    private Image _imageGlow = null!;

    [Authored]
    private Image _arrow = null!;

    [Authored]
    private CanvasGroup _additive = null!;

    [Authored]
    private Text _additiveText = null!;

    [Authored]
    private Color _addColor;

    [Authored]
    private Color _removeColor;

    [Authored]
    private Color _textIdleColor;

    [Authored]
    private Color _textAnimColor;

    [Authored]
    private Color _leagueUpColor;

    [Authored]
    private Color _leagueDownColor;

    /// <summary>Where the points that are won begin and those that are lost end; the other end is mirrored.</summary>
    [Authored]
    private Vector2 _lowPoints = new(25, -20);

    [Authored]
    private float _highPoints = 35;

    /// <summary>How far the arrow flies to either side.</summary>
    [Authored]
    private float _arrowWay = 60;

    private double _lerpedDelta;
    private int _value;

    /// <summary>The rating rises. Set before a change is shown.</summary>
    public bool Up { get; set; }

    private Color ChangeColor => Up ? _addColor : _removeColor;

    public void SetDefault(float barValue, int value, Sprite? icon)
    {
        KillAll();
        _imageLeague.Sprite = icon;
        _textValue.Value = value.ToString(CultureInfo.InvariantCulture);
        (_rating.Value, _value, _lerpedDelta) = (barValue, value, 0);
        (_textValue.Color, _textValue.Transform.LocalScale, _imageRating.Alpha) = (_textIdleColor, Vector3.One, HighlightAtRest);
        (_additive.Alpha, _imageGlow.SceneObject.Active) = (0, false);
        _imageGradient.SceneObject.Active = _imageAdditive.SceneObject.Active = _imageDelta.SceneObject.Active = false;
    }

    /// <summary>Within one league.</summary>
    /// <param name="from">From 0 to 1 between the bounds of the league, as <paramref name="to"/>.</param>
    public void RatingUpdate(float from, float to, int value, Sprite? icon)
    {
        _imageLeague.Sprite = icon;
        if (value != _value) ShowPoints(value - _value);
        (_rating.Value, _imageGradient.Color, _imageDelta.Alpha) = (from, ChangeColor with { A = 0 }, 0);
        _imageGradient.SceneObject.Active = _imageDelta.SceneObject.Active = true;
        CountTo(value);
        Restart(_bar)
            .Alpha(_imageRating, 1, 1).Ease(Ease.Flash(2)).With.Value(_rating, to, 0.7f).Ease(EaseKind.InOutQuint)
            .With.Color(_imageGradient, ChangeColor, 1).Ease(Ease.Flash(2)).With.Alpha(_imageDelta, 0.75f, 1).Ease(Ease.Flash(2));
    }

    /// <summary>To the end of the old league, then on from the start of the new one.</summary>
    public void LeagueUpdate(float from, float to, int value, Sprite? icon)
    {
        var (start, end) = Up ? (0f, 1f) : (1f, 0f);
        _imageGlow.Color = (Up ? _leagueUpColor : _leagueDownColor) with { A = 0 };
        _arrow.Color = Up ? _leagueUpColor : _leagueDownColor;
        var arrow = _arrow.Rect!;
        (arrow.AnchoredPosition, arrow.LocalRotation) = Up
            ? (new Vector2(0, -_arrowWay), Quaternion.Identity)
            : (new Vector2(0, _arrowWay), Rotations.FromEuler(new Vector3(0, 0, 180)));
        RatingUpdate(from, end, value, icon);
        _imageGlow.SceneObject.Active = true;
        Restart(_sequencePromotion)
            .Alpha(_imageGlow, 0.75f, 1).Ease(Ease.Flash(2)).With.Y(arrow, -arrow.AnchoredPosition.Y, 1)
            .Wait(0.1f).Call(() =>
            {
                RatingUpdate(start, to, value, icon);
                _imageGlow.SceneObject.Active = false;
            });
    }

    private void ShowPoints(int points)
    {
        var (from, to) = Up ? (_lowPoints.Y, _highPoints) : (_highPoints, _lowPoints.Y);
        var text = _additiveText.Rect!;
        text.AnchoredPosition = _lowPoints with { Y = from };
        (_imageAdditive.Alpha, _imageAdditive.SceneObject.Active, _additive.Alpha) = (0, true, 0);
        _additiveText.Localize(points < 0 ? LocalizationKeys.LeaguesLosePoints : LocalizationKeys.LeaguesGetPoints, Math.Abs(points));
        Restart(_points)
            .Scale(_textValue.Transform, 1.1f, 1).Ease(Ease.Flash(2)).With.Color(_textValue, _textAnimColor, 1).Ease(Ease.Flash(2))
            .With.Alpha(_additive, 1, 1).Ease(Ease.Flash(2)).With.Y(text, to, 0.7f)
            .With.Color(_imageAdditive, ChangeColor, 1).Ease(Ease.Flash(2));
    }

    private void CountTo(int value)
    {
        (_lerpedDelta, _value) = (_value - value, value);
        Restart(_counter).Number(() => _lerpedDelta, SetDelta, 0, 1);
    }

    private void SetDelta(double delta)
    {
        _lerpedDelta = delta;
        _textValue.WriteAmount((int)Math.Round(_value + delta));
    }
}
