using System.Numerics;
using static Engine.Pose;

namespace Engine;

/// <summary>
/// Walks a grown animal: move its object, and this plants the feet on the ground, solves the legs and lets trunk, tail and neck
/// follow with their weight. What happens to the animal are numbers from 0 to 1 that run out by themselves.
/// </summary>
[Tracked]
public sealed class Gait : Component
{
    private ModelInstance? _model;
    private RigManner _manner = default!;
    private Pose? _pose;
    private Trunk _trunk = null!;
    private Legs _legs = null!;
    private Vector3 _lastPosition;
    private Vector2 _flow;
    private float _lastHeading;
    private float _turning;
    private float _phase;
    private float _leg;
    private float _footCircle;

    /// <summary>Height of the ground at a place of the world; without it the ground is flat.</summary>
    [NotAuthored]
    public Func<float, float, float>? Ground;

    /// <summary>Where weapon and head point, in radians relative to the body.</summary>
    [NotAuthored]
    public float AimYaw;

    [NotAuthored]
    public float AimPitch;

    [NotAuthored]
    public float Recoil;

    [NotAuthored]
    public float Bite;

    [NotAuthored]
    public float Flinch;

    /// <summary>Swings the tail around once; the sign says to which side.</summary>
    [NotAuthored]
    public float Sweep;

    /// <summary>Stretches neck and jaws for a roar.</summary>
    [NotAuthored]
    public float Roar;

    /// <summary>Lowers the head for a charge.</summary>
    [NotAuthored]
    public float Rush;

    /// <summary>Ducks and stands firm.</summary>
    [NotAuthored]
    public float Brace;

    /// <summary>0 alive; grows to 1 while the animal falls.</summary>
    [NotAuthored]
    public float Death;

    /// <summary>The side to which a dying animal falls: 1 or -1.</summary>
    [NotAuthored]
    public float FallSide = 1;

    /// <summary>
    /// Differs among animals that begin together: no two of a kind step or breathe in time. An id goes on from match to match, and a match
    /// that is played again would take another course, since the camera stands as high as the weapons are carried.
    /// </summary>
    internal int Turn => TrackedSlot;

    /// <summary>Where feet came down in this frame, for dust and sounds.</summary>
    public List<Vector3> Footfalls { get; } = new(8);

    /// <summary>Back on its feet and at rest where it is now, as if nothing had happened to it.</summary>
    public void Revive()
    {
        AimYaw = AimPitch = Recoil = Bite = Flinch = Sweep = Roar = Rush = Brace = Death = 0;
        if (_pose is null) return;
        (_lastPosition, _lastHeading, _flow, _turning) = (Transform.Position, Heading(), default, 0);
        _trunk.Rest();
        _legs.Plant();
        _pose.Rest();
        _pose.Show(_model!.Bones);
    }

    /// <summary>Throws the trunk in a direction of the world, as a hit does. With 1 a small animal nearly loses its footing.</summary>
    public void Push(Vector3 direction, float strength) => _trunk?.Push(Transform.InverseTransformDirection(direction) * strength);

    /// <summary>Height of the ground below a place of the animal, above the animal's own.</summary>
    internal float GroundAt(Vector3 point)
    {
        if (Ground is null) return 0;
        var world = Transform.TransformPoint(point);
        return Ground(world.X, world.Z) - Transform.Position.Y;
    }

    protected override void OnStarted()
    {
        _model = GetComponent<ModelInstance>();
        if (_model?.Model?.Rig is not { Body: { } body } rig) return;
        (_manner, _pose, _leg) = (body.Manner, new Pose(rig.Bones), rig.Bones[0].Rest.Y * 0.92f);
        (_trunk, _legs) = (new Trunk(this, body, _pose, _leg), new Legs(this, body, _pose, _leg));
        _footCircle = body.Limbs.Max(limb => limb.Walks ? (rig.Bones[limb.First + 3].Rest with { Y = 0 }).Length() : 0);
        _phase = Turn % 16 / 16f;
        (_lastPosition, _lastHeading) = (Transform.Position, Heading());
        _pose.Rest();
        _legs.Plant();
    }

    protected override void OnLateUpdate()
    {
        if (_pose is null || Clock.DeltaTime <= 0) return;
        var seconds = Clock.DeltaTime;
        Recoil = Fade(Recoil, seconds * 6);
        Bite = Fade(Bite, seconds * 1.7f);
        Flinch = Fade(Flinch, seconds * 3);
        Roar = Fade(Roar, seconds * 0.7f);
        Rush = Fade(Rush, seconds * 0.8f);
        Brace = Fade(Brace, seconds * 1.2f);
        Sweep = MathF.CopySign(Fade(MathF.Abs(Sweep), seconds * 1.4f), Sweep);
        Footfalls.Clear();
        Measure(seconds);
        var stride = Advance(seconds);
        _trunk.Move(stride, _legs.Stand);
        _legs.Move(stride, _trunk.Sprawl);
        _pose.Show(_model!.Bones);
    }

    private static float Fade(float value, float by) => MathF.Max(0, value - by);

    private float Heading()
    {
        var forward = Transform.Forward;
        return MathF.Atan2(forward.X, forward.Z);
    }

    /// <summary>Speed, turning and everything that swings follow from how the object moved.</summary>
    private void Measure(float seconds)
    {
        var (position, heading) = (Transform.Position, Heading());
        var moved = position - _lastPosition;
        var turn = heading - _lastHeading;
        turn -= MathF.Tau * MathF.Round(turn / MathF.Tau);
        (_lastPosition, _lastHeading) = (position, heading);
        // A jump to another place is no run.
        if (moved.Length() > 4)
        {
            (moved, turn) = (default, 0);
            _legs.Plant();
        }

        var way = Transform.InverseTransformDirection(moved) / seconds;
        _trunk.Feel(way.Z - _flow.Y, moved.Y, seconds);
        _flow += (new Vector2(way.X, way.Z) - _flow) * MathF.Min(1, seconds * 10);
        _turning += ((turn / seconds) - _turning) * MathF.Min(1, seconds * 10);
    }

    private Stride Advance(float seconds)
    {
        // To its feet, a turn on the spot is a walk.
        var (speed, circling) = (_flow.Length(), MathF.Abs(_turning) * MathF.Max(_footCircle, _leg * 0.45f));
        var pace = MathF.Max(speed, circling);
        var run = Ease((speed - _manner.Walk) / (_manner.Run - _manner.Walk));
        // A leg reaches less far to the side than forwards.
        var reach = float.Lerp(1, 0.6f, pace > 0.01f ? MathF.Max(MathF.Abs(_flow.X), circling) / pace : 0);
        var travel = _leg * float.Lerp(0.62f, 1.02f, run) * Math.Clamp(pace / _manner.Walk, 0, 1) * reach;
        var contact = pace > _manner.Walk * 0.15f ? travel / pace : 0;
        // Short legs can't whirl ever faster: from some pace on they leap.
        var duty = float.Lerp(0.64f, _legs.Pairs > 1 ? 0.44f : 0.37f, run);
        if (contact > 0) duty = MathF.Min(duty, MathF.Max(0.2f, contact * 3.4f / MathF.Sqrt(_leg)));
        if (contact > 0) _phase = (_phase + (seconds * duty / contact)) % 1;
        // It stands for a moment, drops ever faster, and bounces once.
        var dropped = Math.Clamp((Death - 0.15f) / 0.6f, 0, 1);
        return new Stride
        {
            Seconds = seconds, Flow = _flow, Turning = _turning, Going = Ease(pace / (_manner.Walk * 0.7f)), Run = run,
            Phase = _phase, Duty = duty, Contact = contact,
            Fall = (dropped * dropped) - (0.07f * MathF.Sin(Math.Clamp((Death - 0.75f) * 4, 0, 1) * MathF.PI)),
        };
    }
}
