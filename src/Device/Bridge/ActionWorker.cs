using Engine;

namespace VX.NativeServices;

/// <summary>Runs actions one after the other on a thread of its own. What one throws is reported, and the next runs.</summary>
public sealed class ActionWorker : IDisposable
{
    private readonly Queue<Action> _actions = new();
    private readonly Action? _begin;
    private readonly Action? _end;
    private bool _isEnding;

    /// <param name="begin">Before each batch of actions.</param>
    /// <param name="end">After it.</param>
    public ActionWorker(string name, Action? begin = null, Action? end = null)
    {
        (_begin, _end) = (begin, end);
        new Thread(Work) { IsBackground = true, Name = name }.Start();
    }

    public void Dispatch(Action? action)
    {
        if (action is null) return;
        lock (_actions)
        {
            _actions.Enqueue(action);
            Monitor.Pulse(_actions);
        }
    }

    /// <summary>What was dispatched before still runs.</summary>
    public void Dispose()
    {
        lock (_actions)
        {
            _isEnding = true;
            Monitor.Pulse(_actions);
        }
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
            while (_actions.Count == 0 && !_isEnding) Monitor.Wait(_actions);
            return _actions.Count > 0;
        }
    }

    private bool TryTake(out Action? action)
    {
        lock (_actions) return _actions.TryDequeue(out action);
    }
}
