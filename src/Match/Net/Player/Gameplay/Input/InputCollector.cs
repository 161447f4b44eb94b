using Tharn.Common.Logger;
using Tharn.Net.Prediction;
using Tharn.Sim;

namespace Tharn.Net.Gameplay;

/// <summary>Makes one sample for each tick out of what the player did in the frames since the last.</summary>
public interface IInputCollector
{
    void AddInput(Sample frame, SimTime time);

    /// <summary>One sample for each tick that has come since the last call. The list is good until the next call.</summary>
    List<Sample> GetCollectedInputToApply(SimTime simTime);
}

/// <inheritdoc cref="IInputCollector"/>
/// <param name="firstTick">The first sample is for the tick after this one.</param>
public sealed class InputCollector(int firstTick) : IInputCollector
{
    /// <summary>So many ticks at once are no slow frame: the process stood still. Only what is predicted anew then counts.</summary>
    private const int MaxTicksAtOnce = 100;

    private readonly InputBuffer _inputBuffer = new();
    private readonly List<Sample> _resultBuffer = [];
    private Sample _lastInput;
    private int _lastApplyInputTick = firstTick;

    public void AddInput(Sample frame, SimTime time) => _inputBuffer.Put(frame, time.RealtimeSinceStartup);

    public List<Sample> GetCollectedInputToApply(SimTime simTime)
    {
        _resultBuffer.Clear();
        if (simTime.IsSetBack || simTime.PredictedClientTick - _lastApplyInputTick > MaxTicksAtOnce)
            _lastApplyInputTick = simTime.PredictedClientTick - simTime.InputTimePad - 1;

        while (_lastApplyInputTick < simTime.PredictedClientTick)
        {
            _lastApplyInputTick++;
            var isNewest = _lastApplyInputTick == simTime.PredictedClientTick;
            if (isNewest && _inputBuffer.TryGetCompressedInput(out var sample)) _lastInput = sample;
            else _lastInput.IsExtrapolated = true;

            _lastInput.PredictedTick = _lastApplyInputTick;
            _lastInput.VerifiedTick = _lastApplyInputTick - simTime.InputTimePad;
            _resultBuffer.Add(_lastInput);
        }

        return _resultBuffer;
    }
}

/// <summary>The player's input of single frames, until a tick takes them together.</summary>
public sealed class InputBuffer
{
    private readonly List<(Sample Sample, double RealtimeSinceStartup)> _inputFrames = new(256);
    private double _lastCompressedInputTime;

    public void Put(Sample frame, double realtimeSinceStartup) => _inputFrames.Add((frame, realtimeSinceStartup));

    /// <summary>Every frame counts for the direction as long as it lasted.</summary>
    public bool TryGetCompressedInput(out Sample compressedInput)
    {
        if (_inputFrames.Count == 0)
        {
            compressedInput = Sample.InvalidInput;
            Log.Warning("Input buffer is empty.");
            return false;
        }

        compressedInput = default;
        foreach (var (sample, time) in _inputFrames)
        {
            compressedInput.Compress(sample, (float)(time - _lastCompressedInputTime));
            _lastCompressedInputTime = time;
        }

        compressedInput.MoveDirection = Engine.Vectors.Normalize(compressedInput.MoveDirection);
        _inputFrames.Clear();
        return true;
    }
}
