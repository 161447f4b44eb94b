namespace Tharn.Server;

/// <summary>
/// Threads that help the one that owns them: it hands out numbered jobs that have nothing to do with each other, takes its part, and goes
/// on when all are done.
/// </summary>
public sealed class Workers : IDisposable
{
    private readonly Thread[] _helpers;
    private readonly SemaphoreSlim _calls = new(0);
    private volatile Round? _round;
    private volatile bool _isDisposed;

    /// <param name="count">Threads, the owner included.</param>
    public Workers(int count)
    {
        _helpers = new Thread[count - 1];
        for (var i = 0; i < _helpers.Length; i++)
        {
            _helpers[i] = new Thread(Help) { IsBackground = true, Name = $"Worker {i + 2}" };
            _helpers[i].Start();
        }
    }

    /// <param name="job">Gets each number below the count, in no order; it must not throw.</param>
    public void Run(int count, Action<int> job)
    {
        if (_helpers.Length == 0 || count < 2)
        {
            for (var i = 0; i < count; i++) job(i);
            return;
        }

        var round = _round = new Round(count, job);
        _calls.Release(Math.Min(_helpers.Length, count - 1));
        round.Work();
        round.Wait();
    }

    public void Dispose()
    {
        _isDisposed = true;
        if (_helpers.Length > 0) _calls.Release(_helpers.Length);
        foreach (var helper in _helpers) helper.Join();
    }

    private void Help()
    {
        while (true)
        {
            _calls.Wait();
            if (_isDisposed) return;

            // Who wakes up late finds a round without jobs, or helps with the next.
            _round!.Work();
        }
    }

    private sealed class Round(int count, Action<int> job)
    {
        private int _next = -1;
        private int _done;

        public void Work()
        {
            for (var i = Interlocked.Increment(ref _next); i < count; i = Interlocked.Increment(ref _next))
            {
                job(i);
                if (Interlocked.Increment(ref _done) < count) continue;
                lock (this) Monitor.Pulse(this);
            }
        }

        /// <summary>The last jobs end soon, so it looks a few times before it sleeps.</summary>
        public void Wait()
        {
            var spin = new SpinWait();
            while (Volatile.Read(ref _done) < count && !spin.NextSpinWillYield) spin.SpinOnce();
            lock (this)
            {
                while (Volatile.Read(ref _done) < count) Monitor.Wait(this);
            }
        }
    }
}
