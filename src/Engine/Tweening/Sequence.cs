using System.Numerics;

namespace Engine;

/// <summary>
/// A timeline of tweens, waits and calls that plays by itself from the next frame on; steps may be added until then. Each verb adds
/// a step at the end; after <see cref="With"/> it starts together with the step before, after <see cref="At"/> at a given time.
/// </summary>
public sealed partial class Sequence
{
    private readonly List<TweenStep> _steps = [];
    private readonly Tweens _tweens;
    private float? _insertAt;
    private float _lastStart;
    private float _length;
    private float _position;
    private int _cycle;
    private int _loops = 1;
    private bool _isYoyo;
    private bool _isSorted;
    private bool _hasStarted;
    private bool _isKept;
    private Ease _ease = EaseKind.Linear;
    private Action? _onStart;
    private Action? _onUpdate;
    private Action? _onComplete;

    internal Sequence(Tweens tweens, int frame)
    {
        _tweens = tweens;
        BuiltInFrame = frame;
        IsPlaying = true;
        tweens.Add(this);
    }

    /// <summary>Present and running: neither ended, killed nor paused.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>Ended, killed, or its target is gone. A kept sequence doesn't die by ending.</summary>
    public bool IsDead { get; private set; }

    /// <summary>The latest end of all steps, in seconds, of one loop.</summary>
    public float Length => _length;

    /// <summary>Seconds into the current loop.</summary>
    public float Elapsed => _position;

    public float TimeScale { get; set; } = 1;

    /// <summary>The next step starts together with the one before it.</summary>
    public Sequence With
    {
        get
        {
            _insertAt = _lastStart;
            return this;
        }
    }

    internal int BuiltInFrame { get; private set; }

    internal bool IsUnscaled { get; private set; }

    /// <summary>A new, empty sequence of the calling thread's runtime.</summary>
    public static Sequence New() => Runtime.Current.Tweens.New();

    /// <summary>The next step starts so many seconds after the start of the sequence.</summary>
    public Sequence At(float seconds)
    {
        _insertAt = seconds;
        return this;
    }

    public Sequence Wait(float seconds) => Add(new CallStep(static () => { }) { Duration = seconds });

    public Sequence Call(Action action) => Add(new CallStep(action));

    /// <summary>Plays the steps of another sequence as one step of this one. Loops and an overall ease of the other have no effect.</summary>
    public Sequence Add(Sequence inner)
    {
        inner.Leave();
        var start = _insertAt ?? _length;
        foreach (var step in inner._steps)
        {
            step.Start += start;
            _steps.Add(step);
        }

        if (inner._onComplete is { } done) _steps.Add(new CallStep(done) { Start = start + inner._length });
        _onStart += inner._onStart;
        _onUpdate += inner._onUpdate;
        _insertAt = null;
        _lastStart = start;
        _length = Math.Max(_length, start + inner._length);
        _isSorted = false;
        return this;
    }

    /// <summary>Shapes the step that was added last.</summary>
    public Sequence Ease(Ease ease)
    {
        if (_steps.Count > 0) _steps[^1].Ease = ease;
        return this;
    }

    /// <summary>Shapes the timeline as a whole.</summary>
    public Sequence EaseAll(Ease ease)
    {
        _ease = ease;
        return this;
    }

    /// <summary>Repeats it so many times, or for ever with -1; back and forth with yoyo.</summary>
    public Sequence Loop(int times = -1, bool yoyo = false)
    {
        _loops = times;
        _isYoyo = yoyo;
        return this;
    }

    /// <summary>Goes with real time, whatever the time scale is.</summary>
    public Sequence Unscaled()
    {
        IsUnscaled = true;
        return this;
    }

    /// <summary>Stays usable after its end, for <see cref="Restart"/>.</summary>
    public Sequence Keep()
    {
        _isKept = true;
        return this;
    }

    public Sequence OnStart(Action action)
    {
        _onStart += action;
        return this;
    }

    public Sequence OnUpdate(Action action)
    {
        _onUpdate += action;
        return this;
    }

    /// <summary>Runs once at the end; never for a killed sequence, nor for one that loops for ever.</summary>
    public Sequence OnComplete(Action action)
    {
        _onComplete += action;
        return this;
    }

    /// <summary>Stops where it is. With completion it first jumps to its end state.</summary>
    public void Kill(bool complete = false)
    {
        if (IsDead) return;
        if (complete) Complete();
        Leave();
    }

    /// <summary>
    /// Jumps to the end state and runs the completion action; calls that were still ahead are skipped. What loops for ever has no end
    /// and plays on.
    /// </summary>
    public void Complete()
    {
        if (IsDead || _loops < 0 || !IsAlive()) return;
        // Forward first in any case, so that all start values are known.
        MoveTo(_length, false);
        if (_isYoyo && _loops % 2 == 0) MoveTo(0, false);
        _cycle = _loops;
        End();
    }

    /// <summary>Brings everything back to where the sequence began, and waits there.</summary>
    public void Rewind()
    {
        if (IsDead || !IsAlive()) return;
        ToStart();
        _cycle = 0;
        IsPlaying = false;
    }

    public void Pause() => IsPlaying = false;

    public void Play() => IsPlaying = !IsDead;

    public void Restart()
    {
        if (IsDead) return;
        Rewind();
        IsPlaying = true;
    }

    /// <summary>Moves play to a time without running the calls on the way.</summary>
    public void Goto(float seconds)
    {
        if (!IsDead && IsAlive()) MoveTo(Math.Clamp(seconds, 0, _length), false);
    }

    internal void Update(float seconds)
    {
        if (!IsAlive())
        {
            Leave();
            return;
        }

        if (!_hasStarted)
        {
            _hasStarted = true;
            _onStart?.Invoke();
        }

        var rest = seconds * TimeScale;
        while (!IsDead)
        {
            var isBackward = _isYoyo && _cycle % 2 == 1;
            var left = isBackward ? _position : _length - _position;
            var step = Math.Min(rest, left);
            MoveTo(Math.Max(isBackward ? _position - step : _position + step, 0), true);
            rest -= step;
            if (IsDead || !IsPlaying || rest < 0 || step < left) break;
            if (_loops >= 0 && _cycle + 1 >= _loops)
            {
                _onUpdate?.Invoke();
                _cycle++;
                End();
                return;
            }

            _cycle++;
            if (!_isYoyo) ToStart();
            // An endless loop without length would never let go of the frame.
            if (rest <= 0 || _length <= 0) break;
        }

        if (!IsDead) _onUpdate?.Invoke();
    }

    internal Sequence Add(TweenStep step)
    {
        step.Start = _insertAt ?? _length;
        _insertAt = null;
        _lastStart = step.Start;
        _steps.Add(step);
        _length = Math.Max(_length, step.End);
        _isSorted = false;
        return this;
    }

    private static float Share(TweenStep step, float time) =>
        step.Duration <= 0 ? (time >= step.Start ? 1 : 0) : Math.Clamp((time - step.Start) / step.Duration, 0, 1);

    private bool IsAlive()
    {
        foreach (var step in _steps)
        {
            if (step.Target is { IsDestroyed: true }) return false;
        }

        return true;
    }

    private void End()
    {
        IsPlaying = false;
        if (!_isKept) Leave();
        _onComplete?.Invoke();
    }

    private void Leave()
    {
        IsDead = true;
        IsPlaying = false;
    }

    private void ToStart()
    {
        MoveTo(0, false);
        foreach (var step in _steps)
        {
            // Calls at the very start are due again.
            if (step is CallStep) step.Applied = -1;
        }
    }

    private float Shaped(float position) =>
        _ease.Kind == EaseKind.Linear || _length <= 0 ? position : Math.Clamp(_ease.At(position / _length), 0, 1) * _length;

    private void MoveTo(float position, bool runsCalls)
    {
        if (!_isSorted)
        {
            // By start time, and in the order of adding where that is the same.
            for (var index = 1; index < _steps.Count; index++)
            {
                var step = _steps[index];
                var at = index;
                for (; at > 0 && _steps[at - 1].Start > step.Start; at--) _steps[at] = _steps[at - 1];
                _steps[at] = step;
            }

            _isSorted = true;
        }

        var isBackward = position < _position;
        _position = position;
        var time = Shaped(position);
        if (isBackward)
        {
            for (var index = _steps.Count - 1; index >= 0; index--)
            {
                var step = _steps[index];
                if (step is CallStep call) Cross(call, time, runsCalls);
                else if (step.HasBegun) step.Apply(Share(step, time));
            }

            return;
        }

        for (var index = 0; index < _steps.Count && _steps[index].Start <= time; index++)
        {
            var step = _steps[index];
            if (step is CallStep call) Cross(call, time, runsCalls);
            else step.Apply(Share(step, time));
            if (IsDead) return;
        }
    }

    /// <summary>Runs a call when play passes its time, in either direction.</summary>
    private static void Cross(CallStep call, float time, bool runsCalls)
    {
        var side = time >= call.Start ? 1 : 0;
        var before = Math.Max(call.Applied, 0);
        call.Applied = side;
        if (runsCalls && side != before) call.Run();
    }
}
