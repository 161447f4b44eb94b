using Engine;

namespace Client.Battle;

/// <summary>
/// A bar that shows a change before it follows it: what is lost stays on a second layer for a moment and then runs out, what comes in is
/// announced there and then filled up.
/// </summary>
public sealed class LerpProgressBarWidget : Component
{
    private const float LerpSpeed = 3;
    private const float LerpDelta = 0.001f;
    private const float WaitingChanges = 0.3f;

    public SlicedImageFiller? ProgressBar;
    public SlicedImageFiller? UnderProgressBar;
    public SlicedImageFiller? ProgressOverTime;

    /// <summary>Hides the part that only stands for the offset, where it would show through what the bar on top has lost.</summary>
    public SlicedImageFiller? OffsetCover;

    private bool _lerpUnder;
    private double _timer;
    private float _lerpRatio;
    private int _oldValue;
    private int _oldMaxValue;

    public float CurrentRatio { get; private set; } = 1;

    public float CurrentRatioPercent => CurrentRatio * 100;

    public float DeltaRatio => CurrentRatio - _lerpRatio;

    public bool Increasing => DeltaRatio > 0;

    public int OldValue => _oldValue;

    /// <param name="value">Of <paramref name="maxValue"/>.</param>
    /// <param name="maxValue">A full bar, without the offset.</param>
    /// <param name="delta">Added to both.</param>
    public void Init(int value, int maxValue, int delta)
    {
        CurrentRatio = Share(value + delta, maxValue + delta);
        (_oldValue, _oldMaxValue) = (value, maxValue);
        UpdateImmediately();
        ProgressOverTime?.Fill(0);
        CoverOffset(delta);
    }

    /// <summary>Whether value or maximum are new. Call it each frame: it also moves the layers.</summary>
    public bool UpdateProgress(int value, int maxValue, int delta, bool progressOverTime)
    {
        CurrentRatio = Share(value + delta, maxValue + delta);
        var hasChanged = value != _oldValue || maxValue != _oldMaxValue;
        (_oldValue, _oldMaxValue) = (value, maxValue);
        CoverOffset(delta);
        LerpHealths(progressOverTime);
        return hasChanged;
    }

    public void UpdateImmediately()
    {
        _lerpRatio = CurrentRatio;
        ProgressBar?.Fill(CurrentRatio);
        UnderProgressBar?.Fill(CurrentRatio);
    }

    /// <param name="progressOverTime">What will have come in some time, as a share of the bar.</param>
    public void UpdateProgressOverTime(float progressOverTime) => ProgressOverTime?.Fill(CurrentRatio + progressOverTime);

    /// <summary>Of nothing, nothing is there.</summary>
    private static float Share(int value, int maxValue) => maxValue > 0 ? value / (float)maxValue : 0;

    private void CoverOffset(int delta) => OffsetCover?.Fill(Share(delta, _oldMaxValue + delta));

    private void LerpHealths(bool progressOverTime)
    {
        if (_lerpUnder)
        {
            _lerpRatio += DeltaRatio * Math.Clamp(Clock.DeltaTime * LerpSpeed, 0, 1);
            _lerpUnder = Math.Abs(DeltaRatio) > LerpDelta;
            ProgressBar?.Fill(Increasing ? _lerpRatio : CurrentRatio);
            UnderProgressBar?.Fill(Increasing && !progressOverTime ? CurrentRatio : _lerpRatio);
        }
        else if (Math.Abs(DeltaRatio) > LerpDelta)
        {
            if (_timer < 0)
            {
                _timer = Clock.Time;
            }
            else if (Clock.Time - _timer >= WaitingChanges)
            {
                _timer = -1;
                _lerpUnder = true;
            }
        }
    }
}
