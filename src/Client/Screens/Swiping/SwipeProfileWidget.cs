using Engine;

namespace Client.Screens;

/// <summary>Turns swipes into an angle. Left alone it turns on at its base speed or, without one, swings back to its base angle.</summary>
public sealed class SwipeProfileWidget : Component
{
    /// <summary>Degrees a second.</summary>
    private const float FullTurn = 1500;

    private readonly SequenceSlot _sequence = new();

    [Authored]
    private SwipeWidget _swipeWidget = null!;

    /// <summary>Seconds.</summary>
    [Authored]
    private float _returnDelay = 0.5f;

    private float _speed;
    private bool _isLeftAlone;

    public Button Button => _swipeWidget.Button!;

    public bool IsHeld => _swipeWidget.IsHeld;

    /// <summary>Degrees.</summary>
    public float Rotation { get; private set; }

    public float BaseSpeed { get; set => field = _speed = value; }

    public float BaseRotation { get; set => (field, Rotation, _isLeftAlone) = (value, value, false); }

    protected override void OnUpdate()
    {
        if (IsHeld) Drag();
        else if (!_isLeftAlone) LetGo();
        else if (BaseSpeed > 0) Turn();
        _isLeftAlone = !IsHeld;
        Rotation %= 360;
    }

    /// <summary>A mouse tells of its moves more seldom than a fast screen draws: its last speed is that of several frames.</summary>
    private void Drag()
    {
        _sequence.Kill();
        var (speed, seconds) = (_swipeWidget.OnDragging.TryGet() ? _swipeWidget.Speed : 0, Runtime.Clock.UnscaledDeltaTime);
        Rotation += speed * FullTurn * seconds;
        _speed = float.Lerp(_speed, speed, MathF.Min(1, seconds * 20));
    }

    private void Turn() => Rotation += _speed * FullTurn * Runtime.Clock.UnscaledDeltaTime;

    private void LetGo()
    {
        var sequence = _sequence.Restart();
        if (BaseSpeed > 0)
        {
            sequence.Wait(0.5f).Number(() => _speed, speed => _speed = speed, BaseSpeed, 1, this);
            return;
        }

        sequence.Wait(_returnDelay)
            .With.Number(() => _speed, SlowDown, 0f, Math.Abs(_speed), this)
            .Number(() => Rotation, angle => Rotation = angle, BaseRotation, 1, this);
    }

    private void SlowDown(float speed)
    {
        _speed = speed;
        Turn();
    }
}
