namespace Engine.Desktop;

/// <summary>Counts frames and says when the picture should shrink or may grow.</summary>
public sealed class GGXDynamicResolutionScaling(float updateInterval, float min, float max, TimeProvider? time = null)
{
    private readonly TimeProvider _time = time ?? TimeProvider.System;
    private long _started = (time ?? TimeProvider.System).GetTimestamp();
    private int _frames;

    public Action? OnReduce { get; set; }

    public Action? OnIncrease { get; set; }

    /// <summary>Call once a frame.</summary>
    public void Update()
    {
        _frames++;
        var seconds = _time.GetElapsedTime(_started).TotalSeconds;
        if (!(seconds > updateInterval)) return;
        var rate = _frames / seconds;
        if (rate < min) OnReduce?.Invoke();
        if (rate > max) OnIncrease?.Invoke();
        _started = _time.GetTimestamp();
        _frames = 0;
    }
}
