using Engine;
using VX.Logs.Infrastructure;
using VX.Logs.Utils;

namespace VX.Logs;

/// <summary>
/// Hands every record at once to its instant targets, and in batches, on a thread of its own, to the others. The targets of one
/// logger are never called at the same time.
/// </summary>
public sealed class Logger : IDisposable
{
    public const int FlushAtAgeDefaultValue = 60000;
    public const int FlushAtCountDefaultValue = 30;
    public const int FlushAtStringSizeDefaultValue = 512000;

    // Where both locks are held, that of the queue is taken first.
    private readonly Queue<LogInfo> _queue;
    private readonly Lock _targetsLock = new();
    private readonly List<LogInfo> _flushQueue;
    private readonly List<ILogTarget> _instantTargets = new(5);
    private readonly List<ILogTarget> _autoFlushTargets = new(5);

    /// <summary>Records since a target began to fail.</summary>
    private readonly Dictionary<ILogTarget, int> _lost = [];
    private readonly Thread _workerThread;
    private long _lastFlush = Environment.TickCount64;
    private int _count;
    private int _strSize;
    private bool _flushNecessary;
    private volatile bool _disposed;

    public Logger(
        int flushAtAge = FlushAtAgeDefaultValue,
        int flushAtCount = FlushAtCountDefaultValue,
        int flushAtStrSize = FlushAtStringSizeDefaultValue)
    {
        (FlushAtAge, FlushAtCount, FlushAtStrSize) = (flushAtAge, flushAtCount, flushAtStrSize);
        _queue = new Queue<LogInfo>(flushAtCount * 2);
        _flushQueue = new List<LogInfo>(flushAtCount * 2);
        LoadingNotifier = new LoadingNotifier(3000, 5, 10, 30, 100);
        _workerThread = new Thread(Run) { IsBackground = true, Name = "Log writer" };
        _workerThread.Start();
    }

    /// <summary>The most milliseconds between two batches.</summary>
    public int FlushAtAge { get; set; }

    /// <summary>So many records make a batch at once.</summary>
    public int FlushAtCount { get; set; }

    /// <summary>So many characters make a batch at once.</summary>
    public int FlushAtStrSize { get; set; }

    public LoadingNotifier LoadingNotifier { get; }

    public void Log(LogInfo logInfo)
    {
        if (_disposed) return;

        lock (_targetsLock)
        {
            foreach (var target in _instantTargets) target.Log(logInfo);
        }

        lock (_queue)
        {
            LoadingNotifier.IncreaseOperationsCount();
            _queue.Enqueue(logInfo);
            _count++;
            _strSize += (logInfo.Message?.Length ?? 0) + (logInfo.StackTrace?.Length ?? 0);
            if (IsFlushDue()) InvokeFlush();
        }
    }

    /// <summary>
    /// An instant target also gets what still waits to be written. A target that is added twice gets every record twice.
    /// </summary>
    public void AddTarget(ILogTarget target, bool instantFlush = false)
    {
        ArgumentNullException.ThrowIfNull(target);
        if (!instantFlush)
        {
            lock (_targetsLock)
            {
                _autoFlushTargets.Add(target);
                return;
            }
        }

        lock (_queue)
        {
            lock (_targetsLock)
            {
                _instantTargets.Add(target);
                foreach (var waiting in _queue) target.Log(waiting);
            }
        }
    }

    public bool RemoveTarget(ILogTarget target, bool disposeTarget = true)
    {
        lock (_targetsLock)
        {
            var removed = _autoFlushTargets.Remove(target) || _instantTargets.Remove(target);
            if (disposeTarget) (target as IDisposable)?.Dispose();

            return removed;
        }
    }

    public void ClearTargets(bool disposeTarget = true)
    {
        lock (_targetsLock)
        {
            if (disposeTarget) DisposeTargets();

            _autoFlushTargets.Clear();
            _instantTargets.Clear();
        }
    }

    public T? GetTarget<T>()
        where T : class, ILogTarget
    {
        lock (_targetsLock)
        {
            return _autoFlushTargets.Concat(_instantTargets).OfType<T>().FirstOrDefault();
        }
    }

    /// <summary>Asks the writer for a batch and returns at once.</summary>
    public void InvokeFlush()
    {
        lock (_workerThread)
        {
            _flushNecessary = true;
            Monitor.Pulse(_workerThread);
        }
    }

    /// <summary>Writes everything that waits, before it returns.</summary>
    public void Flush()
    {
        lock (_queue)
        {
            var batch = new List<LogInfo>(_queue.Count);
            if (TakeQueued(batch))
            {
                lock (_targetsLock)
                {
                    foreach (var target in _autoFlushTargets) Write(target, batch);
                }
            }
        }
    }

    public void Dispose()
    {
        if (_disposed) return;

        _disposed = true;
        LoadingNotifier.Dispose();
        InvokeFlush();
        if (Thread.CurrentThread != _workerThread) _workerThread.Join();

        lock (_targetsLock)
        {
            DisposeTargets();
        }
    }

    private void DisposeTargets()
    {
        foreach (var target in _autoFlushTargets.Concat(_instantTargets).OfType<IDisposable>()) target.Dispose();
    }

    private bool IsFlushDue() =>
        _autoFlushTargets.Count > 0
        && (_count >= FlushAtCount || _strSize >= FlushAtStrSize || Environment.TickCount64 - _lastFlush >= FlushAtAge);

    private void Run()
    {
        bool isLast;
        do
        {
            lock (_workerThread)
            {
                if (!_flushNecessary && !_disposed) Monitor.Wait(_workerThread, FlushAtAge);

                _flushNecessary = false;
                isLast = _disposed;
            }

            WriteBatch();
        }
        while (!isLast);
    }

    private void WriteBatch()
    {
        lock (_queue)
        {
            if (!TakeQueued(_flushQueue)) return;
        }

        lock (_targetsLock)
        {
            foreach (var target in _autoFlushTargets) Write(target, _flushQueue);
        }

        _flushQueue.Clear();
    }

    /// <summary>
    /// A batch that fails is lost for this target; later ones and the other targets are not. A full disk stays full for long, so it is
    /// told once, and again when it is over.
    /// </summary>
    private void Write(ILogTarget target, List<LogInfo> batch)
    {
        var lost = _lost.GetValueOrDefault(target);
        try
        {
            target.Log(batch);
            if (_lost.Remove(target)) FallbackLog.Write(EngineLogLevel.Warning, $"The log is written again. {lost} records are lost.");
        }
        catch (Exception exception)
        {
            _lost[target] = lost + batch.Count;
            if (lost == 0) FallbackLog.Write(EngineLogLevel.Error, $"The log can't be written: {exception.Message}");
        }
    }

    private bool TakeQueued(List<LogInfo> batch)
    {
        _count = _strSize = 0;
        _lastFlush = Environment.TickCount64;
        batch.AddRange(_queue);
        _queue.Clear();
        return batch.Count > 0;
    }
}
