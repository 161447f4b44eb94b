namespace Engine;

/// <summary>Plays all sequences of a runtime, after the updates and before the late updates.</summary>
public sealed class Tweens
{
    /// <summary>More than a crowded fight plays at once.</summary>
    private const int Stock = 256;

    private readonly List<Sequence> _running = [];
    private readonly Stack<Sequence> _idle = [];
    private readonly FrameClock _clock;

    internal Tweens(FrameClock clock) => _clock = clock;

    public int Count => _running.Count;

    public Sequence New() => Start(new Sequence(), null);

    internal Sequence Lend(SequenceSlot slot)
    {
        if (_idle.Count == 0)
        {
            for (var made = 0; made < Stock; made++) _idle.Push(new Sequence());
            _running.EnsureCapacity(_running.Count + Stock);
        }

        return Start(_idle.Pop(), slot);
    }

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

        // Only here is none of them in the middle of a call.
        foreach (var sequence in _running)
        {
            if (!sequence.IsDead || sequence.Slot is null) continue;
            sequence.Forget();
            _idle.Push(sequence);
        }

        _running.RemoveAll(static sequence => sequence.IsDead);
    }

    private Sequence Start(Sequence sequence, SequenceSlot? slot)
    {
        sequence.Begin(_clock.Frame, slot);
        _running.Add(sequence);
        return sequence;
    }
}
