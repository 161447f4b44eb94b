using Tharn.Common.History;

namespace Tharn.Net.Gameplay;

/// <summary>The frame rate over the last frames. At the start of a match, frames that have not come yet count as no time.</summary>
public sealed class FpsMonitor(int size)
{
    private readonly History<float> _frameTimes = new(size);

    public float AverageFps
    {
        get
        {
            var sum = 0f;
            foreach (var seconds in _frameTimes.Array) sum += seconds;
            return 1 / (sum / _frameTimes.Size);
        }
    }

    /// <summary>Frames a second, if all were as long as the longest one.</summary>
    public float MinFps
    {
        get
        {
            var longest = 0f;
            foreach (var seconds in _frameTimes.Array) longest = MathF.Max(longest, seconds);
            return 1 / longest;
        }
    }

    public void SetFrameTime(float seconds) => _frameTimes.Put(seconds, _frameTimes.LastTick + 1);
}

/// <summary>The average of the last values.</summary>
public sealed class AverageCalculator(int windowSize)
{
    private readonly Queue<float> _values = new(windowSize + 1);
    private float _sum;

    public float Average => _sum / _values.Count;

    public void Add(float value)
    {
        _sum += value;
        _values.Enqueue(value);
        if (_values.Count > windowSize) _sum -= _values.Dequeue();
    }
}
