namespace Backend.Players;

/// <summary>
/// Where operations run: they wait for the disk, and the threads of the grains must not. More threads are started while all are busy,
/// since operations that wait together are stored together. Each thread has an interpreter of its own, which learns every formula anew and
/// takes 4 MB: the one that rested last goes on first, and whoever has rested for long ends.
/// </summary>
public sealed class OperationThreads : IDisposable
{
    private const int MaxThreads = 32;

    private static readonly TimeSpan LongRest = TimeSpan.FromMinutes(10);

    private readonly Queue<Action> _waiting = [];

    /// <summary>In the order in which they began.</summary>
    private readonly List<RestingThread> _resting = [];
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
            _resting.ForEach(thread => thread.GoOnWith(null));
            _resting.Clear();
        }
    }

    private void Start(Action operation)
    {
        lock (_waiting)
        {
            ObjectDisposedException.ThrowIf(_isOver, this);
            if (_resting.Count > 0)
            {
                _resting[^1].GoOnWith(operation);
                _resting.RemoveAt(_resting.Count - 1);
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

            _resting.Add(thread);
        }

        while (true)
        {
            if (thread.TryRest(out var next)) return next;
            lock (_waiting)
            {
                // Somebody may have woken it just now.
                if (!_resting.Remove(thread)) continue;
                _threads--;
                return null;
            }
        }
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

        /// <summary>Whether somebody has woken it, and with what.</summary>
        public bool TryRest(out Action? next)
        {
            lock (this)
            {
                if (!_isAwake) Monitor.Wait(this, LongRest);
                (next, var isWoken, _isAwake) = (_next, _isAwake, false);
                return isWoken;
            }
        }
    }
}
