using VX.Common.Utils;

namespace VX.Common.Engine;

/// <summary>Remembers the frame rate of many frames, for judging how the machine copes.</summary>
public sealed class FPSCounterSingletonBehavior : SingletonBehavior<FPSCounterSingletonBehavior>
{
    private RingBuffer<float>? _buffer;
    private int _capacity = 36000;

    public void SetFramesHistoryCapacity(int capacity)
    {
        _buffer?.SetCapacity(capacity);
        _capacity = capacity;
    }

    /// <summary>The mean of the newest frame rates; 0 where there is none yet.</summary>
    public float GetAverageFps(int framesCount = 1, int offset = 0)
    {
        var count = Math.Min(_buffer?.Count ?? 0, framesCount);
        if (count <= 0) return 0;
        var sum = 0f;
        for (var index = offset; index < offset + count; index++) sum += _buffer![index];
        return sum / count;
    }

    protected override void OnStarted() => _buffer = new RingBuffer<float>(_capacity);

    protected override void OnUpdate()
    {
        if (Clock.UnscaledDeltaTime > 0) _buffer!.Add(1 / Clock.UnscaledDeltaTime);
    }
}
