using Engine;

namespace Client.Battle;

public enum ProgressBarStatus
{
    Normal = 0,
    Increased = 1,
    Reduced = 2,
}

/// <summary>
/// Base of all health bars: finds out whether a value rose or fell and lets each kind of bar show that. The first value after the
/// bar was switched on only fills it.
/// </summary>
public abstract class ChangedProgressBarBaseWidget : Component
{
    [Authored]
    private protected LerpProgressBarWidget _progressBar = null!;

    private bool _onEnable;
    private ProgressBarStatus _status;

    /// <summary>Added to value and maximum, for a bar that lies on top of another one.</summary>
    public int Delta { get; private set; }

    /// <summary>Once set it stays.</summary>
    public bool ProgressOverTime { get; private set; }

    public bool Increased => _status == ProgressBarStatus.Increased;

    public bool Reduced => _status == ProgressBarStatus.Reduced;

    public int OldValue => _progressBar.OldValue;

    public virtual void UpdateProgressWithDelta(int value, int valueMax, int delta)
    {
        Delta = delta;
        UpdateProgress(value, valueMax);
    }

    public virtual void UpdateProgress(int value, int valueMax)
    {
        _status = ProgressBarStatus.Normal;
        if (_onEnable)
        {
            _progressBar.Init(value, valueMax, Delta);
            OnProgressInitialized(value, valueMax);
            _onEnable = false;
            return;
        }

        var oldValue = _progressBar.OldValue;
        if (!_progressBar.UpdateProgress(value, valueMax, Delta, ProgressOverTime)) return;
        if (value > oldValue)
        {
            _status = ProgressBarStatus.Increased;
            OnProgressIncreased(value - oldValue);
        }
        else if (value < oldValue)
        {
            _status = ProgressBarStatus.Reduced;
        }

        OnProgressUpdated(oldValue, value, valueMax);
    }

    public void UpdateProgressOverTime(float progress)
    {
        ProgressOverTime = true;
        _progressBar.UpdateProgressOverTime(progress);
    }

    protected virtual void OnProgressInitialized(int value, int valueMax)
    {
    }

    /// <summary>Also when only the maximum changed.</summary>
    protected virtual void OnProgressUpdated(int oldValue, int newValue, int valueMax)
    {
    }

    protected virtual void OnProgressIncreased(int delta)
    {
    }

    protected override void OnEnabled() => _onEnable = true;
}
