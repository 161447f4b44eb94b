using System.Numerics;
using Engine;
using Engine.Physics;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>
/// Keeps a drawn creature out of the rock. In the simulation only the middle of its body stops at a cliff, and its head would stand in it.
/// Here it draws in its neck, and stands back by what is still missing; with its tail in the rock it stands a little ahead. It goes along
/// its own line, since shots hit it where it really is.
/// </summary>
public sealed class BodyRoom
{
    /// <summary>Metres between a creature and the rock, and between the middle of its body and what stands behind it.</summary>
    private const float Gap = 0.15f, RoomBehind = 1;

    /// <summary>It goes no farther ahead, in metres: a tail bends.</summary>
    private const float FarthestAhead = 1.2f;

    /// <summary>Parts whose heights differ by less feel for the same rock.</summary>
    private const float SameHeight = 0.5f;

    /// <summary>How much of its way it goes in a second, and before a rock, at most in metres.</summary>
    private const float Rate = 4, RateBack = 15, FastestBack = 12;

    /// <summary>How many seconds ahead whoever runs at a rock feels it, and at most how many metres.</summary>
    private const float Foresight = 0.1f, Foreseen = 1;

    private readonly ITharnWorld _world;
    private readonly TharnBody _body;
    private readonly Gait? _gait;

    /// <summary>How high and how far they reach: neck and head, the rest of the front, and all behind.</summary>
    private readonly Tip[] _head, _chest, _tail;

    /// <summary>From where it is to where it is drawn. Whoever turns away from a rock must not be drawn into it.</summary>
    private Vector3 _shift;

    /// <summary>Where it was the last time.</summary>
    private Vector3 _last;

    /// <param name="world">Whose rocks it meets.</param>
    /// <param name="body">Its parts tell how far it reaches.</param>
    public BodyRoom(ITharnWorld world, TharnBody body)
    {
        (_world, _body, _gait) = (world, body, body.GetComponent<Gait>());
        var (nape, ahead) = (_gait?.Nape ?? float.MaxValue, FindTips(body, 1));
        _head = FindFirst(ahead.Where(tip => tip.Reach > nape));
        _chest = FindFirst(ahead.Where(tip => tip.Reach <= nape));
        _tail = FindFirst(FindTips(body, -1));
    }

    /// <summary>Answers where to draw it.</summary>
    /// <param name="position">Where it is.</param>
    /// <param name="rotation">How it is turned.</param>
    /// <param name="seconds">Since the last time; infinite for a body that has just come.</param>
    public Vector3 Place(Vector3 position, Quaternion rotation, float seconds)
    {
        var forward = Rotations.Forward(rotation);
        var soon = seconds > 0 ? Math.Clamp(Vector3.Dot(position - _last, forward) * Foresight / seconds, 0, Foreseen) : 0;
        _last = position;
        // Who stretches his neck out farther needs more room only where there is a rock.
        var stretch = _gait?.HeadShift ?? 0;
        var farther = MathF.Max(stretch, 0);
        var (head, chest) = (FindDepth(_head, position, forward, soon + farther), FindDepth(_chest, position, forward, soon));
        if (_gait is not null) _gait.Tuck += (Math.Clamp(head - farther, 0, 1) - _gait.Tuck) * MathF.Min(Rate * seconds, 1);
        head += stretch - farther;

        var back = MathF.Max(head, chest);
        back = back > 0 ? MathF.Min(back, FindRoomBehind(position, forward, back)) : -FindWayAhead(position, forward);
        var way = (forward * -back) - _shift;
        _shift += back > 0 && Vector3.Dot(way, forward) < 0
            ? way * MathF.Min(MathF.Min(RateBack * seconds, 1), FastestBack * seconds / MathF.Max(way.Length(), float.Epsilon))
            : way * MathF.Min(Rate * seconds, 1);
        return position + _shift;
    }

    private static Tip[] FindTips(TharnBody body, int side)
    {
        var root = body.Transform;
        return [.. body.BodyParts.Select(part =>
        {
            var far = part.Transform.Position + (root.Forward * (100 * side));
            var tip = root.InverseTransformPoint(part.GetComponent<Collider>()!.ClosestPoint(far));
            return new Tip(tip.Y, tip.Z * side);
        })];
    }

    /// <summary>Of several at one height only the farthest.</summary>
    private static Tip[] FindFirst(IEnumerable<Tip> tips)
    {
        var first = new List<Tip>();
        foreach (var tip in tips.Where(tip => tip.Reach > 0).OrderByDescending(tip => tip.Reach))
        {
            if (!first.Exists(other => MathF.Abs(other.Height - tip.Height) < SameHeight)) first.Add(tip);
        }

        return [.. first];
    }

    /// <summary>How many metres the deepest of them would stand in the rock if the creature went so many farther.</summary>
    private float FindDepth(Tip[] tips, Vector3 position, Vector3 way, float farther)
    {
        var depth = 0f;
        foreach (var tip in tips)
        {
            var reach = tip.Reach + Gap + farther;
            depth = MathF.Max(depth, reach - FindFree(position + new Vector3(0, tip.Height, 0), way, reach));
        }

        return depth;
    }

    private float FindRoomBehind(Vector3 position, Vector3 forward, float back) =>
        MathF.Max(FindFree(position + new Vector3(0, _body.Height / 2, 0), -forward, back + RoomBehind) - RoomBehind, 0);

    /// <summary>As far as its tail needs and its front has room.</summary>
    private float FindWayAhead(Vector3 position, Vector3 forward)
    {
        var ahead = MathF.Min(FindDepth(_tail, position, -forward, 0), FarthestAhead);
        return ahead > 0
            ? MathF.Max(ahead - MathF.Max(FindDepth(_head, position, forward, ahead), FindDepth(_chest, position, forward, ahead)), 0)
            : 0;
    }

    /// <summary>Metres up to the first rock, or all of them. What one can walk up is none.</summary>
    private float FindFree(Vector3 from, Vector3 way, float most) =>
        _world.Raycast(from, way, out RayHit hit, most, 1 << LayerIds.Geometry) && !hit.IsFromWithin && hit.IsSteep()
            ? hit.Distance
            : most;

    private readonly record struct Tip(float Height, float Reach);
}
