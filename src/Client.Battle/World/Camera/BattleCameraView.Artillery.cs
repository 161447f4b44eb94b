using System.Numerics;
using Engine;
using Engine.Physics;
using Tharn.Sim.Physics;

namespace Client.Battle;

/// <content>The view from above, for weapons that shoot over everything.</content>
public sealed partial class BattleCameraView
{
    private const float ArtilleryReach = 300;
    private const int AimMask = BattleCameraUpdater.AimMask;

    /// <summary>How exactly the end of the arena is found, in metres.</summary>
    private const float ArtilleryStep = 0.01f;

    /// <summary>Level, from the creature to where the player looks.</summary>
    private Vector3 _outwards = Vector3.UnitZ;

    /// <summary>Metres that way to the place below the camera. At the end of the arena it may lie behind him.</summary>
    private float _artilleryOffset;
    private float _artilleryAngleTangent;

    /// <summary>The next artillery frame begins where the regular camera looked.</summary>
    private bool _convertToArtillery;

    /// <summary>
    /// The next regular frame begins where the artillery camera looked. Whose hand rested up there finds his view as he left it.
    /// </summary>
    private bool _convertFromArtillery;

    /// <summary>The step aside of the regular camera, so that what is under the crosshair stays there and the view turns nowhere.</summary>
    private Vector3 ArtilleryAside => Vector3.Cross(Vector3.UnitY, _outwards) * _currentArmHorizontalOffset.X;

    private void UpdateArtilleryCamera(Vector3 avatarPosition)
    {
        // A wall behind the creature makes nobody see wider from up there.
        BattleCamera.FieldOfView = _sight.UsualFieldOfView / _currentZoom.Value;
        var above = avatarPosition + new Vector3(0, _tharnWorld.Map?.ArtilleryCameraHeight ?? 0, 0);
        if (_convertToArtillery)
        {
            // Past his own creature.
            var seen = FindSeen(BattleCamera.Clearing + _sight.Height, AimMask);
            _outwards = Vectors.Normalize(BattleCamera.Transform.Forward with { Y = 0 });
            _artilleryOffset = Vector3.Dot(seen - avatarPosition, _outwards) - ((above.Y - seen.Y) * _artilleryAngleTangent);
        }
        else
        {
            _outwards = Vector3.Transform(_outwards, Rotations.Yaw(Settings.ArtillerySensitivityX * _lastInputDelta.X));
            _artilleryOffset += Settings.ArtillerySensitivityY * _lastInputDelta.Y;
            _convertFromArtillery |= _lastInputDelta != Vector2.Zero;
        }

        _convertToArtillery = false;
        var rotation = GetArtilleryCameraRotation();
        _artilleryOffset = MathF.Max(_artilleryOffset, Settings.MinArtilleryOffset);
        if (!TryAim(_artilleryOffset))
        {
            // Beyond the arena there is no ground to aim at: then at its end, or right before the creature.
            var nearest = Settings.MinArtilleryOffset - ((above.Y - avatarPosition.Y) * _artilleryAngleTangent);
            for (var step = (_artilleryOffset - nearest) / 2; step > ArtilleryStep; step /= 2)
            {
                if (TryAim(nearest + step)) nearest += step;
            }

            _artilleryOffset = nearest;
        }

        BattleCamera.Transform.SetPositionAndRotation(GetArtilleryCameraPosition(above, _artilleryOffset), rotation);
        BattleCamera.Followed = new Vector4(avatarPosition, BattleCamera.Followed.W);

        bool TryAim(float offset) => TryGetArtilleryCameraLookAtPoint(GetArtilleryCameraPosition(above, offset), rotation);
    }

    /// <summary>What is under the crosshair, so many metres or more from the lens.</summary>
    private Vector3 FindSeen(float near, int mask)
    {
        var eye = BattleCamera.Transform;
        return _tharnWorld.Raycast(eye.Position + (eye.Forward * near), eye.Forward, out RayHit hit, ArtilleryReach, mask)
            ? hit.Point
            : _lastLookAtPoint;
    }

    private Vector3 GetArtilleryCameraPosition(Vector3 above, float offset) =>
        above + (_outwards * offset) + (ArtilleryAside * _placement.Side);

    private Quaternion GetArtilleryCameraRotation() =>
        Rotations.Look(Vectors.Slerp(-Vector3.UnitY, _outwards, Settings.ArtilleryAngle / 90), _outwards);

    private bool TryGetArtilleryCameraLookAtPoint(Vector3 position, Quaternion rotation)
    {
        var isGround = _tharnWorld.Raycast(
            position, Rotations.Forward(rotation), out RayHit hit, ArtilleryReach, 1 << LayerIds.ArtilleryAim);
        if (isGround) _lastLookAtPoint = hit.Point;
        return isGround;
    }
}
