using Tharn.Sim;

namespace Tharn.Net.Prediction;

/// <summary>Hides from the player that a prediction was wrong.</summary>
public interface ICorrector
{
    /// <summary>The prediction was wrong: from this picture on, the way to the right one is smooth.</summary>
    void RegisterCorrection(GameState lastInterpolated);

    /// <summary>For whoever knows before a correction from which picture it has to start.</summary>
    void SaveLastInterpolatedValues(GameState state);

    /// <summary>What to show instead of the state; the state itself when there is nothing to smooth.</summary>
    GameState GetCorrectedInterpolatedState(float deltaTime, GameState interpolated);
}

/// <summary>Lets everybody glide from where he was shown to where he is, within a tenth of a second. All else jumps at once.</summary>
public sealed class PredictionCorrector(GameState.GameStatePools pools) : ICorrector
{
    /// <summary>Seconds.</summary>
    private const float CorrectionDuration = 0.1f;

    private readonly CorrectableDataBuffer _lastRenderedData = new();
    private readonly GameState _buffer = new(pools);
    private float _correctionTimeBudget;
    private bool _isInCorrection;

    public void RegisterCorrection(GameState lastInterpolated)
    {
        if (_isInCorrection) return;
        _lastRenderedData.SaveValues(lastInterpolated);
        _correctionTimeBudget = CorrectionDuration;
        _isInCorrection = true;
    }

    public void SaveLastInterpolatedValues(GameState state)
    {
        if (!_isInCorrection) _lastRenderedData.SaveValues(state);
    }

    public GameState GetCorrectedInterpolatedState(float deltaTime, GameState interpolated)
    {
        if (!_isInCorrection) return interpolated;
        _correctionTimeBudget -= deltaTime;
        if (_correctionTimeBudget < 0)
        {
            _isInCorrection = false;
            return interpolated;
        }

        _buffer.Copy(interpolated);
        _lastRenderedData.ApplyValues(_buffer);
        _buffer.WorldState.Interpolate(_buffer.WorldState, interpolated.WorldState, 1 - _correctionTimeBudget / CorrectionDuration);
        return _buffer;
    }
}

/// <summary>Where everybody stood in a picture.</summary>
public sealed class CorrectableDataBuffer
{
    private readonly Dictionary<uint, (Vector3 Position, Quaternion Rotation)> _places = new(64);

    public void SaveValues(GameState state)
    {
        _places.Clear();
        foreach (var (id, transform) in state.WorldState.CTransform) _places.Add(id, (transform.Position, transform.Rotation));
    }

    /// <summary>Who was not there keeps his place.</summary>
    public void ApplyValues(GameState toState)
    {
        foreach (var (id, transform) in toState.WorldState.CTransform)
        {
            if (_places.TryGetValue(id, out var place)) (transform.Position, transform.Rotation) = place;
        }
    }
}
