using Tharn.Common.History;
using Tharn.Sim;

namespace Tharn.Net;

/// <summary>One player's samples by the tick that they were made for. A missing one is answered by repeating the last.</summary>
public sealed class PlayerInputQueue
{
    internal const int HistorySize = 24;
    private readonly History<Sample> _receivedSamples = new(HistorySize);
    private int _extrapolatedTotal;
    private int _notExtrapolatedTotal;
    private Sample _lastReturnedSample;

    public int MaxInputTickReceived { get; private set; }

    /// <summary>The share of ticks, since the first sample, that had to repeat an older one.</summary>
    public float InputLost => _extrapolatedTotal + _notExtrapolatedTotal == 0
        ? 1
        : (float)_extrapolatedTotal / (_extrapolatedTotal + _notExtrapolatedTotal);

    public void AddReceivedInput(Sample sample)
    {
        _receivedSamples.Put(sample, sample.PredictedTick);
        MaxInputTickReceived = Math.Max(MaxInputTickReceived, sample.PredictedTick);
    }

    public Sample GetInputForToApplyToTick(int tick, out bool isExtrapolated)
    {
        var sample = _receivedSamples.Get(tick);
        isExtrapolated = sample.PredictedTick != tick;
        if (!isExtrapolated)
        {
            _notExtrapolatedTotal++;
            return _lastReturnedSample = sample;
        }

        if (_notExtrapolatedTotal > 0) _extrapolatedTotal++;
        _lastReturnedSample.VerifiedTick += tick - _lastReturnedSample.PredictedTick;
        _lastReturnedSample.PredictedTick = tick;
        return _lastReturnedSample;
    }
}
