using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// A timeline of tweens, waits and calls that plays by itself from the next frame on; steps may be added until then. Each verb adds
/// a step at the end; after <see cref="With"/> it starts together with the step before, after <see cref="At"/> at a given time.
/// </summary>
public sealed partial class Sequence
{
    private readonly List<TweenStep> _steps = new(16);
    private readonly List<(Moment When, Callback What)> _hooks = new(4);
    private float? _insertAt;
    private float _lastStart;
    private float _length;
    private float _position;
    private float _shown;
    private Ease? _wholeEase;
    private int _cycle;
    private int _loops;
    private bool _isYoyo;
    private bool _isSorted;

    internal Sequence()
    {
    }

    private enum Moment
    {
        Update,
        Complete,
    }

    /// <summary>Present and running: neither ended, killed nor paused.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>Ended, killed, or its target is gone.</summary>
    public bool IsDead { get; private set; }

    /// <summary>The latest end of all steps, in seconds, of one loop.</summary>
    public float Length => _length;

    public float TimeScale { get; set; }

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

    /// <summary>Who has borrowed it, if anybody.</summary>
    internal SequenceSlot? Slot { get; private set; }

    private Span<TweenStep> Steps => CollectionsMarshal.AsSpan(_steps);

    /// <summary>A new, empty sequence of the calling thread's runtime.</summary>
    public static Sequence New() => Runtime.Current.Tweens.New();

    /// <summary>The next step starts so many seconds after the start of the sequence.</summary>
    public Sequence At(float seconds)
    {
        _insertAt = seconds;
        return this;
    }

    public Sequence Wait(float seconds) => Add(new TweenStep { Duration = seconds });

    public Sequence Call(Action action) => Add(new TweenStep { Call = Callback.Of(action) });

    /// <summary>With a static action it makes no garbage; so do the other calls that take a state.</summary>
    public Sequence Call<T>(T state, Action<T> action) where T : class => Add(new TweenStep { Call = Callback.Of(state, action) });

    public Sequence Show(SceneObject target) => Call(target, static target => target.Active = true);

    public Sequence Hide(SceneObject target) => Call(target, static target => target.Active = false);

    /// <summary>Plays the steps of another sequence as one step of this one. Loops of the other have no effect.</summary>
    public Sequence Add(Sequence inner)
    {
        inner.Leave();
        var start = _insertAt ?? _length;
        foreach (var step in inner._steps) _steps.Add(step with { Start = step.Start + start });
        foreach (var hook in inner._hooks)
        {
            if (hook.When == Moment.Complete) _steps.Add(new TweenStep { Call = hook.What, Start = start + inner._length });
            else _hooks.Add(hook);
        }

        _insertAt = null;
        _lastStart = start;
        _length = Math.Max(_length, start + inner._length);
        _isSorted = false;
        return this;
    }

    /// <summary>Shapes the step that was added last.</summary>
    public Sequence Ease(Ease ease)
    {
        if (_steps.Count > 0) Steps[^1].Ease = ease;
        return this;
    }

    /// <summary>Lets the whole timeline gather and lose speed, on top of what its steps do by themselves.</summary>
    public Sequence EaseWhole(Ease ease)
    {
        _wholeEase = ease;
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

    public Sequence OnUpdate(Action action) => On(Moment.Update, Callback.Of(action));

    public Sequence OnUpdate<T>(T state, Action<T> action) where T : class => On(Moment.Update, Callback.Of(state, action));

    /// <summary>Runs once at the end; never for a killed sequence, nor for one that loops for ever.</summary>
    public Sequence OnComplete(Action action) => On(Moment.Complete, Callback.Of(action));

    /// <inheritdoc cref="OnComplete(Action)"/>
    public Sequence OnComplete<T>(T state, Action<T> action) where T : class => On(Moment.Complete, Callback.Of(state, action));

    /// <summary>Stops where it is, or with completion at its end: see <see cref="Complete"/>.</summary>
    public void Kill(bool complete = false)
    {
        if (IsDead) return;
        if (complete) Complete();
        Leave();
    }

    /// <summary>
    /// Does at once all that was still ahead: jumps to the end state, makes the calls on the way there and runs the completion action.
    /// What loops for ever has no end and plays on.
    /// </summary>
    public void Complete()
    {
        if (IsDead || _loops < 0 || !IsAlive()) return;
        // Forward first in any case, so that all start values are known.
        MoveTo(_length, true);
        // One of the calls may have begun something else in its place.
        if (IsDead) return;
        if (_isYoyo && _loops % 2 == 0) MoveTo(0, false);
        _cycle = _loops;
        End();
    }

    internal void Begin(int frame, SequenceSlot? slot)
    {
        (BuiltInFrame, Slot, TimeScale, _loops) = (frame, slot, 1, 1);
        (_insertAt, _lastStart, _length, _position, _shown, _cycle, _wholeEase) = (null, 0, 0, 0, 0, 0, null);
        IsDead = IsUnscaled = _isYoyo = _isSorted = false;
        IsPlaying = true;
    }

    /// <summary>Lets go of all that it has moved.</summary>
    internal void Forget()
    {
        _steps.Clear();
        _hooks.Clear();
        Slot = null;
    }

    internal void Update(float seconds)
    {
        if (!IsAlive())
        {
            Leave();
            return;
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
                Run(Moment.Update);
                _cycle++;
                End();
                return;
            }

            _cycle++;
            if (!_isYoyo) ToStart();
            // An endless loop without length would never let go of the frame.
            if (rest <= 0 || _length <= 0) break;
        }

        if (!IsDead) Run(Moment.Update);
    }

    private Sequence Add(TweenStep step)
    {
        step.Start = _insertAt ?? _length;
        _insertAt = null;
        _lastStart = step.Start;
        _steps.Add(step);
        _length = Math.Max(_length, step.End);
        _isSorted = false;
        return this;
    }

    private static float Share(in TweenStep step, float time) =>
        step.Duration <= 0 ? (time >= step.Start ? 1 : 0) : Math.Clamp((time - step.Start) / step.Duration, 0, 1);

    private bool IsAlive()
    {
        foreach (ref readonly var step in Steps)
        {
            if (step.Target is { IsDestroyed: true }) return false;
        }

        return true;
    }

    private void End()
    {
        Leave();
        Run(Moment.Complete);
    }

    private Sequence On(Moment when, Callback what)
    {
        _hooks.Add((when, what));
        return this;
    }

    private void Run(Moment now)
    {
        for (var index = 0; index < _hooks.Count; index++)
        {
            if (_hooks[index].When == now) _hooks[index].What.Run();
        }
    }

    private void Leave()
    {
        IsDead = true;
        IsPlaying = false;
        Slot?.Release(this);
    }

    private void ToStart()
    {
        MoveTo(0, false);
        foreach (ref var step in Steps)
        {
            // Calls at the very start are due again.
            if (step.Motion is null) step.Applied = -1;
        }
    }

    private void MoveTo(float time, bool runsCalls)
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

        _position = time;
        if (_wholeEase is { } ease && _length > 0) time = Math.Clamp(ease.At(time / _length), 0, 1) * _length;
        var isBackward = time < _shown;
        _shown = time;
        if (isBackward)
        {
            for (var index = _steps.Count - 1; index >= 0; index--)
            {
                ref var step = ref Steps[index];
                if (step.Motion is null) Cross(ref step, time, runsCalls);
                else if (step.HasBegun) step.Apply(Share(step, time));
            }

            return;
        }

        for (var index = 0; index < _steps.Count && _steps[index].Start <= time; index++)
        {
            ref var step = ref Steps[index];
            if (step.Motion is null) Cross(ref step, time, runsCalls);
            else step.Apply(Share(step, time));
            if (IsDead) return;
        }
    }

    /// <summary>Runs a call when play passes its time, in either direction.</summary>
    private static void Cross(ref TweenStep call, float time, bool runsCalls)
    {
        var side = time >= call.Start ? 1 : 0;
        var before = Math.Max(call.Applied, 0);
        call.Applied = side;
        if (!runsCalls || side == before) return;
        try
        {
            call.Call.Run();
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
        }
    }
}
