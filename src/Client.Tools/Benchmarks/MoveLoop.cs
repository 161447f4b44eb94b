using Engine;

namespace Client.Tools;

/// <summary>Lets an animal do one thing again and again, beginning each time at an even second.</summary>
public sealed class MoveLoop : Component
{
    private const float Round = 2;

    private Gait _gait = null!;
    private RigManner _manner = default!;
    private int _round;

    public Move Shown;

    public enum Move
    {
        Idle,
        Walk,
        Run,
        Turn,
        Fire,
        Hit,
        Bite,
        Roar,
        Sweep,
        Charge,
        Brace,
        Death,
    }

    protected override void OnStarted() =>
        (_gait, _manner) = (GetComponent<Gait>()!, GetComponent<ModelInstance>()!.Model!.Rig!.Body!.Manner);

    protected override void OnUpdate()
    {
        var (round, seconds) = ((int)(Clock.Time / Round), (float)(Clock.Time % Round));
        if (round != _round) Begin();
        _round = round;
        Transform.Position += Clock.DeltaTime * Shown switch
        {
            Move.Walk => Transform.Forward * _manner.Walk,
            Move.Run => Transform.Forward * _manner.Run * 1.3f,
            Move.Charge when seconds < 1 => Transform.Forward * _manner.Run * 2,
            _ => default,
        };
        // The floor has an end.
        if (Transform.Position.Length() > 45) Transform.Position *= -0.9f;
        if (Shown == Move.Turn && seconds < 0.7f) Transform.Rotation *= Rotations.Yaw((round % 2 == 0 ? -150 : 150) * Clock.DeltaTime);
        if (Shown == Move.Death && round > 0) _gait.Death = MathF.Min(1, seconds / 1.3f);
    }

    private void Begin()
    {
        switch (Shown)
        {
            case Move.Fire:
                _gait.Recoil = 1;
                break;
            case Move.Hit:
                _gait.Flinch = 0.9f;
                _gait.Push(-Transform.Right, 0.55f);
                break;
            case Move.Bite:
                _gait.Bite = 1;
                break;
            case Move.Roar:
                _gait.Roar = 1;
                break;
            case Move.Charge:
                _gait.Rush = 1;
                break;
            case Move.Brace:
                _gait.Brace = 1;
                break;
            case Move.Sweep:
                _gait.Sweep = 1;
                break;
        }
    }
}
