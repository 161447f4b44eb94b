using System.Numerics;
using Engine;
using Engine.Physics;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>
/// Keeps a drawn creature out of the rock. In the simulation only the middle of its body stops at a cliff, and its head would stand in it.
/// Here it draws in its neck, and stands back by what is still missing: along its own line, since shots hit it where it really is.
/// </summary>
public sealed class BodyRoom
{
    /// <summary>Metres between a nose and the rock, and between the middle of the body and what stands behind it.</summary>
    private const float Gap = 0.15f, RoomBehind = 1;

    /// <summary>Parts whose heights differ by less feel for the same rock.</summary>
    private const float SameHeight = 0.5f;

    /// <summary>How much of the way back it goes in a second, at most in metres, and how much of it forward again.</summary>
    private const float BackRate = 15, FastestBack = 12, ForwardRate = 4;

    private readonly ITharnWorld _world;
    private readonly TharnBody _body;
    private readonly Gait? _gait;

    /// <summary>The foremost points of neck and head, and of the rest. Of several at one height only the first.</summary>
    private readonly Vector3[] _head, _chest;
    private float _back;

    /// <param name="world">Whose rocks it meets.</param>
    /// <param name="body">Its parts tell how far it reaches.</param>
    public BodyRoom(ITharnWorld world, TharnBody body)
    {
        (_world, _body, _gait) = (world, body, body.GetComponent<Gait>());
        var root = body.Transform;
        var tips = body.BodyParts.Select(part => root.InverseTransformPoint(
            part.GetComponent<Collider>()!.ClosestPoint(part.Transform.Position + (root.Forward * 100)))).ToLookup(tip => tip.Z > _gait?.Nape);
        (_head, _chest) = (FindFirst(tips[true]), FindFirst(tips[false]));
    }

    /// <summary>Answers where to draw it.</summary>
    /// <param name="position">Where it is.</param>
    /// <param name="rotation">How it is turned.</param>
    /// <param name="seconds">Since the last time; infinite for a body that has just come.</param>
    public Vector3 Place(Vector3 position, Quaternion rotation, float seconds)
    {
        var forward = Rotations.Forward(rotation);
        var (head, chest) = (FindDepth(_head, position, forward), FindDepth(_chest, position, forward));
        if (_gait is not null)
        {
            _gait.Tuck += (MathF.Min(head, 1) - _gait.Tuck) * MathF.Min(ForwardRate * seconds, 1);
            head += _gait.HeadShift;
        }

        var way = FindRoomBehind(position, forward, MathF.Max(MathF.Max(head, chest), 0)) - _back;
        _back += way > 0
            ? MathF.Min(way * MathF.Min(BackRate * seconds, 1), FastestBack * seconds)
            : way * MathF.Min(ForwardRate * seconds, 1);
        return position - (forward * _back);
    }

    private static Vector3[] FindFirst(IEnumerable<Vector3> tips)
    {
        var first = new List<Vector3>();
        foreach (var tip in tips.Where(tip => tip.Z > 0).OrderByDescending(tip => tip.Z))
        {
            if (!first.Exists(other => MathF.Abs(other.Y - tip.Y) < SameHeight)) first.Add(tip);
        }

        return [.. first];
    }

    /// <summary>How many metres the deepest of them would stand in the rock.</summary>
    private float FindDepth(Vector3[] tips, Vector3 position, Vector3 forward)
    {
        var depth = 0f;
        foreach (var tip in tips)
        {
            var reach = tip.Z + Gap;
            depth = MathF.Max(depth, reach - FindFree(position + new Vector3(0, tip.Y, 0), forward, reach));
        }

        return depth;
    }

    private float FindRoomBehind(Vector3 position, Vector3 forward, float back) => back > 0
        ? MathF.Max(FindFree(position + new Vector3(0, _body.Height / 2, 0), -forward, back + RoomBehind) - RoomBehind, 0)
        : 0;

    /// <summary>Metres up to the first rock, or all of them. What one can walk up is none.</summary>
    private float FindFree(Vector3 from, Vector3 way, float most) =>
        _world.Raycast(from, way, out RayHit hit, most, 1 << LayerIds.Geometry) && hit is { IsFromWithin: false, Normal.Y: < 0.6f }
            ? hit.Distance
            : most;
}
