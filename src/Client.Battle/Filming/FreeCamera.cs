using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Flies a camera wherever keys and mouse lead it, and as softly as it is told.</summary>
internal sealed class FreeCamera(Camera camera)
{
    /// <summary>Speeds and stiffnesses are given for so many steps a second.</summary>
    public const float StepRate = 30;

    /// <summary>At this stiffness the camera would ignore the hand.</summary>
    private const float Rigid = 30;
    private const float SteepestPitch = 89;

    private Vector3 _position;
    private Vector3 _velocity;

    /// <summary>Pitch, yaw and roll in degrees, like their speeds.</summary>
    private Vector3 _angles;
    private Vector3 _angularVelocity;

    /// <summary>Takes over from where the camera is, at rest.</summary>
    public void Start()
    {
        var angles = Rotations.ToEuler(camera.Transform.Rotation);
        (_position, _angles) = (camera.Transform.Position, new Vector3(MathF.IEEERemainder(angles.X, 360), angles.Y, 0));
        _velocity = _angularVelocity = Vector3.Zero;
    }

    public void SetRollZero() => _angles.Z = 0;

    /// <param name="input">Metres a second, as seen from the camera.</param>
    /// <param name="turn">Degrees of pitch, yaw and roll in this frame.</param>
    /// <param name="followsCursor">Otherwise it stays level, wherever it looks.</param>
    public void Update(Vector3 input, Vector3 turn, bool followsCursor, float seconds, float stiffness, float angularStiffness)
    {
        if (seconds <= 0) return;
        var heading = Rotations.FromEuler(followsCursor ? _angles.X : 0, _angles.Y, _angles.Z);
        _velocity = Vector3.Lerp(Vector3.Transform(input, heading), _velocity, Kept(stiffness, seconds));
        _angularVelocity = Vector3.Lerp(turn / seconds, _angularVelocity, Kept(angularStiffness, seconds));
        _position += _velocity * seconds;
        _angles += _angularVelocity * seconds;
        _angles.X = Math.Clamp(_angles.X, -SteepestPitch, SteepestPitch);
        camera.Transform.SetPositionAndRotation(_position, Rotations.FromEuler(_angles.X, _angles.Y, _angles.Z));
        // It follows nobody, so nothing is in its way.
        camera.Clearing = camera.FreeSight = 0;
        camera.Followed = camera.Aimed = default;
    }

    /// <summary>How much of the last speed is left after this time.</summary>
    private static float Kept(float stiffness, float seconds) => MathF.Pow(Math.Clamp(stiffness / Rigid, 0, 1), seconds * StepRate);
}
