/*
 * Animates what is shown around the end of a match: the buttons below the results, the picture
 * behind them, the warning, the closing message and the team scores. Apart from the buttons, which
 * change when PlayToRewards or PlayToStatistic is called, each animation starts when its object is
 * enabled. It first sets its start values by hand and then runs a sequence from them, so that
 * enabling it again does not begin from wherever the last run stopped. Steps joined by With run
 * beside the step before them; the others follow one another.
 */
using System.Numerics;
using Client.View.Animation;
using Engine;

namespace Client.Battle.Overlays;

/// <summary>The two wide buttons under the results, which trade places when the page turns.</summary>
public sealed class PostСombatButtonsAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Button _resultButton = null!;

    [Authored]
    private Button _statButton = null!;

    [Authored]
    private Button _exitButton = null!;

    [Authored]
    private LayoutElement _layoutStat = null!;

    [Authored]
    private Text _textStat = null!;

    [Authored]
    private Image _iconResult = null!;

    [Authored]
    private LayoutElement _layoutExit = null!;

    [Authored]
    private Text _textExit = null!;

    [Authored]
    private Image _iconExit = null!;

    [Authored]
    private float _thinValue = 140;

    [Authored]
    private float _wideValue = 490;

    public void PlayToRewards() => Play(false);

    public void PlayToStatistic() => Play(true);

    /// <summary>Hidden in the middle of a change, the buttons must not stay dead.</summary>
    protected override void OnHidden() => KillAll(true);

    /// <summary>
    /// Both directions share one sequence and differ only in which button grows. Towards the
    /// statistics, the statistic button goes to _wideValue and the exit button to _thinValue; its
    /// icon then stands in for its text.
    /// </summary>
    private void Play(bool toStatistic)
    {
        // The old run is stopped before the states are set, so nothing of it can come afterwards
        // and switch the buttons back.
        _sequence.Kill();
        _resultButton.SceneObject.Active = false;
        _statButton.SceneObject.Active = true;
        // No button takes a press while the widths change; the end of the sequence gives all three
        // back together.
        SetInteractable(false);
        var (wide, thin) = toStatistic ? (_layoutStat, _layoutExit) : (_layoutExit, _layoutStat);
        Restart(_sequence).Unscaled()
            .MinWidth(thin, _thinValue, 0.3f).With.MinWidth(wide, _wideValue, 0.3f)
            .With.Alpha(_iconExit, toStatistic ? 1 : 0, 0.1f)
            .With.Alpha(_textExit, toStatistic ? 0 : 1, 0.2f)
            .With.Alpha(_textStat, toStatistic ? 1 : 0, 0.1f)
            .With.Alpha(_iconResult, toStatistic ? 0 : 1, 0.2f)
            .OnComplete(() =>
            {
                SetInteractable(true);
                // The result button takes the statistic button's place only on the rewards page,
                // and only when the movement is over. Towards the statistics, the states set at
                // the start already fit.
                if (toStatistic) return;
                _resultButton.SceneObject.Active = true;
                _statButton.SceneObject.Active = false;
            });
    }

    private void SetInteractable(bool value) => _exitButton.Interactable = _resultButton.Interactable = _statButton.Interactable = value;
}

/// <summary>A picture behind the results that breathes slowly.</summary>
public sealed class PostCombatAfterADAnimation : UiAnimation
{
    private readonly SequenceSlot _sequence = new();

    [Authored]
    private Image _image = null!;

    protected override void OnEnabled()
    {
        _image.Alpha = 0;
        // The picture starts invisible and never gets beyond a faint 0.35. The loop has no end of
        // its own.
        Restart(_sequence).Unscaled().Alpha(_image, 0.35f, 3.9f).Ease(Ease.Flash(2)).Loop(-1, true);
    }
}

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

    /// <summary>
    /// Shares its height with _zeroSize, which is why the warning opens only in width. Change both
    /// heights together.
    /// </summary>
    [Authored]
    private Vector2 _bigSize = new(1656, 147);

    [Authored]
    private Vector2 _zeroSize = new(0, 147);

    protected override void OnEnabled()
    {
        _image.Alpha = _canvasGroup.Alpha = 0;
        _rect.SizeDelta = _zeroSize;
        // The opening runs once and only then hands the same slot to the repeating part, which
        // waits 5 seconds before each flash. In one looped sequence the warning would open again
        // each time.
        Restart(_sequence)
            .Wait(0.1f)
            .Size(_rect, _bigSize, 0.3f).Ease(EaseKind.OutBack)
            .With.Alpha(_canvasGroup, 1, 0.3f).With.Alpha(_image, 1, 0.3f).Ease(Ease.Flash(2))
            .OnComplete(() => Restart(_sequence).Wait(5).Alpha(_image, 0.6f, 0.6f).Ease(Ease.Flash(4)).Loop());
    }
}

/// <summary>A message of the match's end takes the place of the other events for a while.</summary>
public sealed class MatchEndMessageAnimation : UiAnimation
{
    /// <summary>
    /// Full height but no width: the message unfolds from a vertical line and folds back into it.
    /// </summary>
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
        // The other events fade out first and return last, so they do not overlap with the
        // message. The whole takes 0.1 + 0.3 + 3 + 0.2 + 0.1 = 3.7 seconds.
        Restart(_sequence)
            .Alpha(_eventContainerCanvas, 0, 0.1f)
            .Scale(_rect, 1, 0.3f).Ease(EaseKind.OutBack).With.Alpha(_text, 1, 0.3f)
            .Wait(3)
            .Scale(_rect, Folded, 0.2f).With.Alpha(_text, 0, 0.15f)
            .Alpha(_eventContainerCanvas, 1, 0.1f)
            .Call(() => _rect.SceneObject.Active = false);
    }

    /// <summary>Cut short, it must not keep the other events away.</summary>
    protected override void OnHidden()
    {
        base.OnHidden();
        // The sequence brings the events back only near its end, so a message hidden earlier has
        // to do it here.
        _eventContainerCanvas.Alpha = 1;
    }
}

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
        // The icon drops from three times its size after 0.95 seconds, then the bar extends to
        // 707, and the number comes last. Until then both groups are invisible, which hides the
        // oversized icon during the wait.
        Restart(_sequence).Unscaled()
            .Wait(0.95f)
            .Scale(_icon, 1, 0.2f).Ease(EaseKind.OutBack).With.Alpha(_canvasGroup, 1, 0.3f)
            .Size(_arrow, new Vector2(707, 154), 0.2f)
            .Alpha(_textCanvas, 1, 0.1f).Ease(EaseKind.OutQuint);
    }
}
