using Engine;

namespace Client.Battle;

/// <summary>
/// Hands things back after a while, such as effects that have to fade first. It counts in steps: an item comes back at most one of them
/// after its delay.
/// </summary>
public sealed class DelayedQueue<T> : IDisposable
{
    private readonly ITime _time;
    private readonly Action<T> _actionOnExpire;
    private readonly double _maxDelaySeconds;
    private readonly double _updateIntervalSeconds;

    /// <summary>The first is the next to come back.</summary>
    private readonly List<List<T>> _queue = [];
    private double _nextUpdateTime;

    public DelayedQueue(ITime time, Action<T> actionOnExpire, float maxDelaySeconds, float updateIntervalSeconds, int bucketCapacity)
    {
        (_time, _actionOnExpire) = (time, actionOnExpire);
        (_maxDelaySeconds, _updateIntervalSeconds) = (maxDelaySeconds, updateIntervalSeconds);
        for (var count = (int)((maxDelaySeconds / updateIntervalSeconds) + 2); count > 0; count--) _queue.Add(new List<T>(bucketCapacity));
        _nextUpdateTime = time.UnscaledTime + _updateIntervalSeconds;
    }

    public void Add(T instance, double delay)
    {
        if (!(delay > 0))
        {
            _actionOnExpire(instance);
            return;
        }

        // In a frame that hung the next step is overdue.
        var afterNextStep = Math.Min(delay, _maxDelaySeconds) - Math.Max(0, _nextUpdateTime - _time.UnscaledTime);
        _queue[Math.Clamp((int)Math.Ceiling(afterNextStep / _updateIntervalSeconds), 0, _queue.Count - 1)].Add(instance);
    }

    /// <summary>Call once a frame.</summary>
    public void Update()
    {
        if (_time.UnscaledTime < _nextUpdateTime) return;
        // First, while nothing new can come into the bucket.
        var due = _queue[0];
        Expire(due);
        _queue.RemoveAt(0);
        _queue.Add(due);
        _nextUpdateTime = _time.UnscaledTime + _updateIntervalSeconds;
    }

    /// <summary>Everything comes back at once.</summary>
    public void Dispose()
    {
        foreach (var bucket in _queue) Expire(bucket);
    }

    private void Expire(List<T> bucket)
    {
        foreach (var item in bucket) _actionOnExpire(item);
        bucket.Clear();
    }
}
