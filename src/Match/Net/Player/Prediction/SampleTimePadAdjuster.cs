using Tharn.Common.Logger;

namespace Tharn.Net.Prediction;

/// <summary>
/// Finds the time pad from what the server says of the input that it holds, instead of from the round trip. Nobody uses it yet.
/// </summary>
public sealed class SampleTimePadAdjuster
{
    /// <summary>Seconds.</summary>
    private const float ReadjustPeriod = 2;
    private const int HistorySize = 25;

    /// <summary>Ticks of input that the server should have in hand.</summary>
    private const int TargetServerBufferSize = 1;

    private readonly Queue<int> _lastReceiveQueue = new(HistorySize + 1);
    private float _nextAdjustTime;
    private float _activationTime;

    public int CurrentTimePad { get; set; } = 5;

    public void ReceivedNewData(int maxInputTickReceived, int tickCalculated, float realTimeSinceStartup)
    {
        if (maxInputTickReceived == 0 || realTimeSinceStartup < _activationTime) return;
        _lastReceiveQueue.Enqueue(maxInputTickReceived - tickCalculated);
        if (_lastReceiveQueue.Count > HistorySize) _lastReceiveQueue.Dequeue();
    }

    public void Update(float realTimeSinceStartup)
    {
        if (realTimeSinceStartup <= _nextAdjustTime || _lastReceiveQueue.Count < HistorySize) return;
        _nextAdjustTime = realTimeSinceStartup + ReadjustPeriod;
        var sum = 0;
        foreach (var ticks in _lastReceiveQueue) sum += ticks;
        var delta = (float)sum / _lastReceiveQueue.Count - TargetServerBufferSize;
        var pause = MathF.Abs(delta) * 0.05f;
        _activationTime = pause + realTimeSinceStartup;
        var threshold = Math.Clamp(CurrentTimePad - 2, 0, 10) * 0.007f + 0.6f;
        if (MathF.Abs(delta) <= threshold) return;
        _lastReceiveQueue.Clear();
        CurrentTimePad = (int)MathF.Round(CurrentTimePad - delta);
        Log.Info($"Readjust = {CurrentTimePad} Threshold value = {threshold} Delta = {delta} Activation via : {pause}");
    }
}
