using Engine;

namespace Client.Battle;

/// <summary>
/// A value that runs after its target. With inertia it waits before it turns back, so that a target that trembles leaves it alone.
/// </summary>
/// <param name="value">Where it begins.</param>
/// <param name="lagAmount">Seconds that it waits after a change of direction.</param>
/// <param name="changeStep">The grid that targets can be put on.</param>
/// <param name="threshold">Nearer than this to the target, it is there.</param>
public struct InertialInterpolatedFloat(float value, float lagAmount, float changeStep, float threshold)
{
    private float _targetValue = value;
    private float _inertiaCounter;
    private int _lastDirection;
    private bool _inertiaOn;

    public float Value { get; private set; } = value;

    /// <param name="newTarget">Where it is to go.</param>
    /// <param name="deltaTime">Seconds by which the wait gets shorter.</param>
    /// <param name="interpSpeed">Share of the way that it covers in a second.</param>
    /// <param name="stickToPrevious">Puts the target on the grid, on the side of the last one.</param>
    public void Update(float newTarget, float deltaTime, float interpSpeed, bool stickToPrevious)
    {
        _targetValue = stickToPrevious ? RoundToCurrent(newTarget, _targetValue) : newTarget;
        var difference = _targetValue - Value;
        var direction = difference >= 0 ? 1 : -1;
        if (MathF.Abs(difference) < threshold)
        {
            Value = _targetValue;
            (_lastDirection, _inertiaCounter) = (0, lagAmount);
        }
        else if (direction * _lastDirection < 0)
        {
            (_lastDirection, _inertiaCounter) = (0, lagAmount);
        }
        else if (_inertiaCounter > 0 && _inertiaOn)
        {
            _inertiaCounter = MathF.Max(0, _inertiaCounter - deltaTime);
        }
        else
        {
            _lastDirection = direction;
            Value += difference * Math.Clamp(Runtime.Current.Clock.DeltaTime * interpSpeed, 0, 1);
        }
    }

    public void InertiaOn() => Switch(true);

    public void InertiaOff() => Switch(false);

    public float RoundToCurrent(float newValue, float currentValue)
    {
        if (changeStep <= 0) return newValue;
        var steps = newValue / changeStep;
        return changeStep * (newValue > currentValue ? MathF.Floor(steps) : MathF.Ceiling(steps));
    }

    private void Switch(bool isOn)
    {
        if (_inertiaOn == isOn) return;
        (_inertiaOn, _inertiaCounter) = (isOn, 0);
    }
}
