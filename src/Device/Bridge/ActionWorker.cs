using Engine;

namespace VX.NativeServices;

/// <summary>Runs actions one after the other on a thread of its own. What one throws is reported, and the next runs.</summary>
public sealed class ActionWorker : IDisposable
{
    /// <summary>A call that hangs must not keep the game from ending.</summary>
    private static readonly TimeSpan LongestEnd = TimeSpan.FromSeconds(1);

    private readonly LinkedList<Action> _actions = new();
    private readonly Thread _thread;
    private readonly Action? _begin;
    private readonly Action? _end;
    private bool _isEnding;
    private bool _isPaused;

    /// <param name="begin">Before each batch of actions.</param>
    /// <param name="end">After it.</param>
    public ActionWorker(string name, Action? begin = null, Action? end = null)
    {
        (_begin, _end) = (begin, end);
        _thread = new Thread(Work) { IsBackground = true, Name = name };
        _thread.Start();
    }

    /// <summary>What is brought meanwhile waits, but the batch that runs goes on to its end.</summary>
    public bool IsPaused
    {
        set => Change(() => _isPaused = value);
    }

    public void Dispatch(Action? action)
    {
        if (action is not null) Change(() => _actions.AddLast(action));
    }

    /// <summary>Before all that waits.</summary>
    public void DispatchFirst(Action action) => Change(() => _actions.AddFirst(action));

    /// <summary>Waits until all is done that was dispatched before.</summary>
    public void Dispose()
    {
        Change(() => _isEnding = true);
        if (Thread.CurrentThread != _thread) _thread.Join(LongestEnd);
    }

    private static void Run(Action? action)
    {
        try
        {
            action?.Invoke();
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
        }
    }

    private void Change(Action change)
    {
        lock (_actions)
        {
            change();
            Monitor.Pulse(_actions);
        }
    }

    private void Work()
    {
        while (WaitForWork())
        {
            Run(_begin);
            // Outside the lock: a slow call must not hold up whoever brings the next one.
            while (TryTake(out var action)) Run(action);
            Run(_end);
        }
    }

    private bool WaitForWork()
    {
        lock (_actions)
        {
            while ((_actions.Count == 0 || _isPaused) && !_isEnding) Monitor.Wait(_actions);
            return _actions.Count > 0;
        }
    }

    private bool TryTake(out Action? action)
    {
        lock (_actions)
        {
            action = _actions.First?.Value;
            if (action is not null) _actions.RemoveFirst();
            return action is not null;
        }
    }
}
