namespace Engine;

/// <summary>Plays all sequences of a runtime, after the updates and before the late updates.</summary>
public sealed class Tweens
{
    private readonly List<Sequence> _running = [];
    private readonly FrameClock _clock;

    internal Tweens(FrameClock clock) => _clock = clock;

    public int Count => _running.Count;

    public Sequence New() => new(this, _clock.Frame);

    /// <summary>Brings everything that ends to its end at once.</summary>
    public void CompleteAll()
    {
        for (var index = 0; index < _running.Count; index++) _running[index].Complete();
    }

    internal void Add(Sequence sequence) => _running.Add(sequence);

    internal void Update()
    {
        var count = _running.Count;
        for (var index = 0; index < count; index++)
        {
            var sequence = _running[index];
            // What was built in this frame may still get steps.
            if (sequence.IsDead || !sequence.IsPlaying || sequence.BuiltInFrame == _clock.Frame) continue;
            try
            {
                sequence.Update(sequence.IsUnscaled ? _clock.UnscaledDeltaTime : _clock.DeltaTime);
            }
            catch (Exception exception)
            {
                EngineLog.Report(exception);
                sequence.Kill();
            }
        }

        _running.RemoveAll(static sequence => sequence.IsDead);
    }
}

/// <summary>
/// Holds the one running sequence of an animation: starting it anew ends the old one where it is, and it is empty again after the
/// end. Kill it when its component is switched off.
/// </summary>
public sealed class SequenceSlot
{
    public Sequence? Current { get; private set; }

    public bool IsPlaying => Current is { IsPlaying: true };

    public Sequence Restart()
    {
        Kill();
        var sequence = Sequence.New();
        Current = sequence;
        return sequence.OnComplete(() =>
        {
            if (Current == sequence) Current = null;
        });
    }

    public void Kill(bool complete = false)
    {
        var old = Current;
        Current = null;
        old?.Kill(complete);
    }
}
