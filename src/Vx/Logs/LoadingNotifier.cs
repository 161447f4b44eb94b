/*
 * Counts operations and grades the count once per period on a thread of its own. Callers add
 * through IncreaseOperationsCount; Run waits, takes the count, lets Grade compare it with the
 * thresholds and raises LoadingLevelChanged only when the level differs from the last. Dispose
 * sets a flag and wakes the thread so that it ends early.
 */
using VX.Common.Extensions;

namespace VX.Logs.Utils;

/// <summary>Grades how many records arrive in each period, so that somebody can react to a flood.</summary>
public sealed class LoadingNotifier : IDisposable
{
    /// <summary>
    /// One upper limit for each level below Critical, which has none.
    /// </summary>
    private readonly int[] _loadingThresholds = new int[(int)LoadingLevel.Critical];
    private readonly Thread _workerThread;
    private uint _operationsCount;
    private volatile LoadingLevel _currentLoadingLevel;
    private volatile bool _disposed;

    public LoadingNotifier(
        int updatePeriodDuration = 3000,
        int lowThreshold = 5,
        int normalThreshold = 10,
        int mediumThreshold = 30,
        int highThreshold = 100)
    {
        UpdatePeriodDuration = updatePeriodDuration;
        SetThresholdUpperRange(LoadingLevel.Low, lowThreshold);
        SetThresholdUpperRange(LoadingLevel.Normal, normalThreshold);
        SetThresholdUpperRange(LoadingLevel.Medium, mediumThreshold);
        SetThresholdUpperRange(LoadingLevel.High, highThreshold);
        // Started last, when the thresholds are set. As a background thread it does not keep the
        // process alive.
        _workerThread = new Thread(Run) { IsBackground = true, Name = "Log rate" };
        _workerThread.Start();
    }

    /// <summary>Raised on the notifier's own thread.</summary>
    public event Action<LoadingLevel>? LoadingLevelChanged;

    public enum LoadingLevel
    {
        Low = 0,
        Normal = 1,
        Medium = 2,
        High = 3,
        Critical = 4,
    }

    /// <summary>Milliseconds.</summary>
    public int UpdatePeriodDuration { get; set; }

    public LoadingLevel CurrentLoadingLevel => _currentLoadingLevel;

    /// <summary>The most records of a period that still count as this level.</summary>
    public void SetThresholdUpperRange(LoadingLevel level, int threshold)
    {
        // Only the level below is compared, and an equal value is accepted. Set several levels
        // from Low upwards, as the constructor does.
        if (level > LoadingLevel.Low && threshold < _loadingThresholds[(int)level - 1])
        {
            throw new ArgumentOutOfRangeException(
                nameof(threshold),
                $"Error trying set [{level}] to '{threshold}' then previous level [{(int)level - 1}] is "
                + $"'{_loadingThresholds[(int)level - 1]}'. Upper range should be greater than at the previous level.");
        }

        _loadingThresholds[(int)level] = threshold;
    }

    public void IncreaseOperationsCount(uint count = 1) => Interlocked.Add(ref _operationsCount, count);

    public void Dispose()
    {
        _disposed = true;
        // Pulse requires this lock. Since the worker checks the flag under the same lock before it
        // waits, the signal cannot fall between check and wait.
        lock (_workerThread)
        {
            Monitor.Pulse(_workerThread);
        }
    }

    internal LoadingLevel Grade(uint count)
    {
        // A count equal to a limit still belongs to that level. With the default limits 5 is Low,
        // 6 is Normal, 31 is High and 101 is Critical.
        var level = LoadingLevel.Low;
        while (level < LoadingLevel.Critical && count > _loadingThresholds[(int)level]) level++;

        return level;
    }

    private void Run()
    {
        while (!_disposed)
        {
            lock (_workerThread)
            {
                if (!_disposed) Monitor.Wait(_workerThread, UpdatePeriodDuration);
            }

            // Reads and resets in one step, so operations added meanwhile count for the next
            // period and none are lost.
            var level = Grade(Interlocked.Exchange(ref _operationsCount, 0));
            if (level != _currentLoadingLevel && !_disposed)
            {
                _currentLoadingLevel = level;
                LoadingLevelChanged.InvokeSafe(level);
            }
        }
    }
}
