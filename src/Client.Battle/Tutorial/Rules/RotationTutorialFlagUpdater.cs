using System.Numerics;
using Tharn.Content;

namespace Client.Battle;

/// <summary>Done when the player has looked around.</summary>
internal sealed class RotationTutorialFlagUpdater(BattleTutorialServices services) : FlagUpdater(services.Model, TutorialFlagType.Rotation)
{
    private float? _lastRotation;
    private float _sumAngle;

    protected override bool IsDone(in Situation situation)
    {
        if (services.Controls.CameraControlDelta == Vector2.Zero) return false;
        // A rotation and its negative are the same, and rounding may leave it a little longer than 1.
        var angle = float.RadiansToDegrees(2 * MathF.Acos(MathF.Min(MathF.Abs(services.Camera.CameraRotation.W), 1)));
        _sumAngle += MathF.Abs(angle - (_lastRotation ?? angle));
        _lastRotation = angle;
        return _sumAngle >= situation.Db.RotationAngle;
    }
}
