using System.Collections;

namespace Engine;

/// <summary>What a routine yields to say when it goes on; <c>null</c> means the next frame.</summary>
public abstract class Wait
{
    private protected Wait()
    {
    }

    public static Wait EndOfFrame { get; } = new EndOfFrameWait();

    public static Wait Seconds(float seconds) => new SecondsWait(seconds, false);

    public static Wait UnscaledSeconds(float seconds) => new SecondsWait(seconds, true);

    public static Wait Until(Func<bool> condition) => new ConditionWait(condition);

    public static Wait While(Func<bool> condition) => new ConditionWait(() => !condition());

    public static Wait For(Task task) => new ConditionWait(() => task.IsCompleted);

    internal sealed class EndOfFrameWait : Wait;

    internal sealed class SecondsWait(float seconds, bool unscaled) : Wait
    {
        public double Length => seconds;

        public bool Unscaled => unscaled;
    }

    internal sealed class ConditionWait(Func<bool> condition) : Wait
    {
        public Func<bool> Condition => condition;
    }
}

/// <summary>A running frame-stepped routine.</summary>
public sealed class Routine
{
    internal Routine(IEnumerator steps, EngineObject? owner)
    {
        Stack.Push(steps);
        Owner = owner;
        Source = steps;
    }

    public bool IsDone { get; internal set; }

    /// <summary>It ended with an exception, which is in the log.</summary>
    public bool HasFailed { get; internal set; }

    internal Stack<IEnumerator> Stack { get; } = new();

    internal IEnumerator Source { get; }

    internal EngineObject? Owner { get; }

    internal object? WaitsFor { get; set; }

    internal double WaitsUntil { get; set; }

    public void Stop() => IsDone = true;
}

/// <summary>
/// Runs methods that spread over frames: each <c>yield return</c> says when to go on (see <see cref="Wait"/>; another enumerator or
/// routine is run to its end first). A routine ends with its owner.
/// </summary>
public sealed class Routines
{
    private readonly List<Routine> _running = [];
    private readonly FrameClock _clock;

    internal Routines(FrameClock clock) => _clock = clock;

    /// <summary>Runs the first part at once. Only for the main thread; others post to <see cref="MainThread"/>.</summary>
    public Routine Start(IEnumerator steps, EngineObject? owner = null)
    {
        var routine = new Routine(steps, owner);
        Advance(routine);
        if (!routine.IsDone) _running.Add(routine);
        return routine;
    }

    public void Stop(IEnumerator steps)
    {
        foreach (var routine in _running)
        {
            if (routine.Source == steps) routine.Stop();
        }
    }

    public void StopAll(EngineObject owner)
    {
        foreach (var routine in _running)
        {
            if (routine.Owner == owner) routine.Stop();
        }
    }

    internal void Resume() => Resume(false);

    internal void ResumeAtEndOfFrame() => Resume(true);

    private void Resume(bool endOfFrame)
    {
        var count = _running.Count;
        for (var index = 0; index < count; index++)
        {
            var routine = _running[index];
            if (routine.Owner is { IsDestroyed: true }) routine.Stop();
            if (!routine.IsDone && routine.WaitsFor is Wait.EndOfFrameWait == endOfFrame && IsDue(routine)) Advance(routine);
        }

        _running.RemoveAll(static routine => routine.IsDone);
    }

    private bool IsDue(Routine routine)
    {
        try
        {
            return routine.WaitsFor switch
            {
                Wait.SecondsWait wait => (wait.Unscaled ? _clock.UnscaledTime : _clock.Time) >= routine.WaitsUntil,
                Wait.ConditionWait wait => wait.Condition(),
                Routine other => other.IsDone,
                _ => true,
            };
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
            routine.HasFailed = true;
            routine.Stop();
            return false;
        }
    }

    private void Advance(Routine routine)
    {
        try
        {
            while (routine.Stack.TryPeek(out var steps))
            {
                if (!steps.MoveNext())
                {
                    routine.Stack.Pop();
                    continue;
                }

                if (steps.Current is IEnumerator inner)
                {
                    routine.Stack.Push(inner);
                    continue;
                }

                routine.WaitsFor = steps.Current;
                if (steps.Current is Wait.SecondsWait wait)
                    routine.WaitsUntil = (wait.Unscaled ? _clock.UnscaledTime : _clock.Time) + wait.Length;
                return;
            }

            routine.IsDone = true;
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
            routine.HasFailed = true;
            routine.Stop();
        }
    }
}
