namespace Backend.Players;

/// <summary>
/// Where operations run: they wait for the disk, and the threads of the grains must not. More threads are started while all are busy,
/// since operations that wait together are stored together. Each thread has an interpreter of its own, which learns every formula anew, so
/// the one that rested last goes on first.
/// </summary>
public sealed class OperationThreads : IDisposable
{
    private const int MaxThreads = 32;

    private readonly Queue<Action> _waiting = [];
    private readonly Stack<RestingThread> _resting = [];
    private int _threads;
    private bool _isOver;

    public Task<T> Run<T>(Func<T> operation)
    {
        var result = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        Start(() =>
        {
            try
            {
                result.SetResult(operation());
            }
            catch (Exception error)
            {
                result.SetException(error);
            }
        });
        return result.Task;
    }

    public Task Run(Action operation) => Run(() =>
    {
        operation();
        return true;
    });

    /// <summary>What was begun or waits is still done.</summary>
    public void Dispose()
    {
        lock (_waiting)
        {
            _isOver = true;
            while (_resting.TryPop(out var thread)) thread.GoOnWith(null);
        }
    }

    private void Start(Action operation)
    {
        lock (_waiting)
        {
            ObjectDisposedException.ThrowIf(_isOver, this);
            if (_resting.TryPop(out var thread))
            {
                thread.GoOnWith(operation);
            }
            else if (_threads < MaxThreads)
            {
                _threads++;
                new Thread(() => Work(operation), maxStackSize: 512 * 1024) { Name = "Operation", IsBackground = true }.Start();
            }
            else
            {
                _waiting.Enqueue(operation);
            }
        }
    }

    private void Work(Action first)
    {
        var thread = new RestingThread();
        for (Action? operation = first; operation is not null; operation = FindNext(thread)) operation();
    }

    private Action? FindNext(RestingThread thread)
    {
        lock (_waiting)
        {
            if (_waiting.TryDequeue(out var next) || _isOver) return next;

            _resting.Push(thread);
        }

        return thread.Rest();
    }

    /// <summary>Sleeps at once: to look around for a while first, as the usual collections do, costs more than waking up.</summary>
    private sealed class RestingThread
    {
        private Action? _next;
        private bool _isAwake;

        public void GoOnWith(Action? operation)
        {
            lock (this)
            {
                (_next, _isAwake) = (operation, true);
                Monitor.Pulse(this);
            }
        }

        public Action? Rest()
        {
            lock (this)
            {
                while (!_isAwake) Monitor.Wait(this);

                _isAwake = false;
                return _next;
            }
        }
    }
}
