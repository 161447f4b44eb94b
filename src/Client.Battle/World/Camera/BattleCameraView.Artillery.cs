using System.Numerics;
using Engine;
using Engine.Physics;
using Tharn.Sim.Physics;

namespace Client.Battle;

/// <content>The view from above, for weapons that shoot over everything.</content>
public sealed partial class BattleCameraView
{
    private const float ArtilleryReach = 300;

    /// <summary>In metres and degrees, from one place to the next where the view from above could be.</summary>
    private const int ArtilleryStep = 1, ArtilleryTurn = 15;

    private Vector3 _offset = Vector3.UnitZ;
    private float _artilleryAngleTangent;

    /// <summary>The next artillery frame begins where the regular camera looked.</summary>
    private bool _convertToArtillery;

    /// <summary>The next regular frame begins where the artillery camera looked.</summary>
    private bool _convertFromArtillery;

    private void UpdateArtilleryCamera(Vector3 avatarPosition)
    {
        // A wall behind the creature makes nobody see wider from up there.
        BattleCamera.FieldOfView = _defaultFov / _currentZoom.Value;
        var height = _tharnWorld.Map?.ArtilleryCameraHeight ?? 0;
        if (_convertToArtillery) BeginArtillery(avatarPosition, height);
        else TryLookFromAbove(avatarPosition, height, GetArtilleryCameraOffset(_offset));
        (_convertToArtillery, _convertFromArtillery) = (false, true);
    }

    /// <summary>Where the player looked. Who stands at the end of the arena and looks out of it looks along it.</summary>
    private void BeginArtillery(Vector3 avatarPosition, float height)
    {
        var way = (_lastLookAtPoint - avatarPosition) with { Y = 0 };
        var length = way.Length() - ((avatarPosition.Y + height - _lastLookAtPoint.Y) * _artilleryAngleTangent);
        _offset = way = Vectors.Normalize(way) * MathF.Max(Settings.MinArtilleryOffset, length);
        for (var turn = 0; turn <= 180; turn += ArtilleryTurn)
        {
            if (TryLookFromAbove(avatarPosition, height, Vector3.Transform(way, Rotations.Yaw(turn)))
                || TryLookFromAbove(avatarPosition, height, Vector3.Transform(way, Rotations.Yaw(-turn))))
            {
                return;
            }
        }
    }

    private Vector3 GetArtilleryCameraOffset(Vector3 offset)
    {
        var turned = Vector3.Transform(Vectors.Normalize(offset), Rotations.Yaw(Settings.ArtillerySensitivityX * _lastInputDelta.X));
        return turned * MathF.Max(Settings.MinArtilleryOffset, offset.Length() + (Settings.ArtillerySensitivityY * _lastInputDelta.Y));
    }

    /// <summary>Beyond the arena there is no ground to aim at: then from no farther than before, and as near as it takes.</summary>
    private bool TryLookFromAbove(Vector3 avatarPosition, float height, Vector3 offset)
    {
        var (length, farthest, outwards) = (offset.Length(), _offset.Length(), Vectors.Normalize(offset));
        var rotation = Rotations.Look(Vectors.Slerp(-Vector3.UnitY, outwards, Settings.ArtilleryAngle / 90), outwards);
        do
        {
            var position = avatarPosition + (Vector3.UnitY * height) + (outwards * length);
            if (_tharnWorld.Raycast(position, Rotations.Forward(rotation), out RayHit hit, ArtilleryReach, 1 << LayerIds.ArtilleryAim))
            {
                (_offset, _lastLookAtPoint) = (outwards * length, hit.Point);
                BattleCamera.Transform.SetPositionAndRotation(position, rotation);
                return true;
            }

            length = length > farthest ? farthest : length - ArtilleryStep;
        }
        while (length >= Settings.MinArtilleryOffset);
        return false;
    }
}
