using System.Numerics;
using Engine;
using Engine.Physics;
using Tharn.Sim.Physics;

namespace Client.Battle;

/// <content>The view from above, for weapons that shoot over everything.</content>
public sealed partial class BattleCameraView
{
    private const float ArtilleryReach = 300;

    /// <summary>In metres and degrees, from one place to the next where the view from above could begin.</summary>
    private const int ArtilleryStep = 5, ArtilleryTurn = 15;

    private Vector3 _offset = Vector3.UnitZ;
    private float _artilleryAngleTangent;

    /// <summary>The next artillery frame begins where the regular camera looked.</summary>
    private bool _convertToArtillery;

    /// <summary>The next regular frame begins where the artillery camera looked.</summary>
    private bool _convertFromArtillery;

    private void UpdateArtilleryCamera(Vector3 avatarPosition)
    {
        var height = _tharnWorld.Map?.ArtilleryCameraHeight ?? 0;
        if (_convertToArtillery)
        {
            BeginArtillery(avatarPosition, height);
            _convertToArtillery = false;
        }

        _convertFromArtillery = true;
        // A wall behind the creature makes nobody see wider from up there.
        BattleCamera.FieldOfView = _defaultFov / _currentZoom.Value;
        var previous = _offset;
        _offset = GetArtilleryCameraOffset(previous);
        var (position, rotation) = (GetArtilleryCameraPosition(avatarPosition, height, _offset), GetArtilleryCameraRotation(_offset));
        // The camera goes nowhere from where it would not see the ground that it aims at.
        if (!TryGetArtilleryCameraLookAtPoint(position, rotation, out var point))
        {
            _offset = previous;
            return;
        }

        _lastLookAtPoint = point;
        BattleCamera.Transform.SetPositionAndRotation(position, rotation);
    }

    /// <summary>
    /// Where the player looked. Who looked beyond the arena, as at the horizon, begins at the end of it; who stands there looks along it.
    /// </summary>
    private void BeginArtillery(Vector3 avatarPosition, float height)
    {
        var way = (_lastLookAtPoint - avatarPosition) with { Y = 0 };
        var length = way.Length() - ((avatarPosition.Y + height - _lastLookAtPoint.Y) * _artilleryAngleTangent);
        way = Vectors.Normalize(way);
        for (; length > Settings.MinArtilleryOffset; length -= ArtilleryStep)
        {
            if (TryBegin(way * length)) return;
        }

        way *= Settings.MinArtilleryOffset;
        for (var turn = 0; turn <= 180; turn += ArtilleryTurn)
        {
            if (TryBegin(Vector3.Transform(way, Rotations.Yaw(turn))) || TryBegin(Vector3.Transform(way, Rotations.Yaw(-turn)))) return;
        }

        bool TryBegin(Vector3 offset)
        {
            _offset = offset;
            return TryGetArtilleryCameraLookAtPoint(
                GetArtilleryCameraPosition(avatarPosition, height, offset), GetArtilleryCameraRotation(offset), out _);
        }
    }

    private Vector3 GetArtilleryCameraOffset(Vector3 offset)
    {
        var turned = Vector3.Transform(Vectors.Normalize(offset), Rotations.Yaw(Settings.ArtillerySensitivityX * _lastInputDelta.X));
        return turned * MathF.Max(Settings.MinArtilleryOffset, offset.Length() + (Settings.ArtillerySensitivityY * _lastInputDelta.Y));
    }

    private static Vector3 GetArtilleryCameraPosition(Vector3 avatarPosition, float height, Vector3 offset) =>
        avatarPosition + (Vector3.UnitY * height) + offset;

    private Quaternion GetArtilleryCameraRotation(Vector3 offset)
    {
        var outwards = Vectors.Normalize(offset);
        return Rotations.Look(Vectors.Slerp(-Vector3.UnitY, outwards, Settings.ArtilleryAngle / 90), outwards);
    }

    private bool TryGetArtilleryCameraLookAtPoint(Vector3 position, Quaternion rotation, out Vector3 point)
    {
        var found = _tharnWorld.Raycast(position, Rotations.Forward(rotation), out RayHit hit, ArtilleryReach, 1 << LayerIds.ArtilleryAim);
        point = hit.Point;
        return found;
    }
}
