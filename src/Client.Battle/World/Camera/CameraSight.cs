using System.Numerics;
using System.Runtime.CompilerServices;
using Engine;
using Engine.Physics;
using Tharn.Content;
using Tharn.Sim.Physics;

namespace Client.Battle;

/// <summary>What the battle camera sees of its creature from any place among cliffs, and how much room they leave it there.</summary>
internal sealed class CameraSight(Camera camera, ITharnWorld world)
{
    private const int GeometryMask = 1 << LayerIds.Geometry;

    /// <summary>What gives way is no wall: a pillar before the lens dissolves, and never moves the camera.</summary>
    private const int WallMask = 1 << LayerIds.CameraBlock;

    /// <summary>What the lens keeps free below it, in distances to its near plane.</summary>
    private const float LensRoom = 2.4f;

    /// <summary>How far the pivot and the creature's back lie over its middle, in its heights.</summary>
    private const float PivotShare = 0.38f, BackShare = 0.15f;

    /// <summary>How much wider the camera sees right at the creature than from its usual distance.</summary>
    private const float Widest = 1.43f;

    /// <summary>How many heights ahead a wall counts as beside the creature, if its own way is free for so many.</summary>
    private const float Beside = 1.5f, Free = 7.5f;

    /// <summary>Half the size of the broadest creatures, and of where each carries its gun, in their heights.</summary>
    private static readonly Vector3 Body = new(0.45f, 0.34f, 0.9f), Gun = new(0.17f, 0.5f, 0.25f);

    /// <summary>Parts of a creature that looks ahead, in its heights from its middle.</summary>
    private static readonly Vector3[] Parts =
        [.. from z in new[] { -0.5f, -0.2f, 0.1f, 0.4f, 0.6f } from y in new[] { -0.2f, 0.3f } select new Vector3(0, y, z)];

    /// <summary>In degrees, from the usual place.</summary>
    public float UsualFieldOfView { get; } = camera.FieldOfView;

    /// <summary>For the creature that the camera follows.</summary>
    public TharnCameraSettings Settings { get; set; } = new();

    /// <summary>Of the creature.</summary>
    public float Height => Settings.BaseVerticalOffset / PivotShare;

    /// <summary>How far from the lens all that gives way does so: almost up to the creature.</summary>
    public static float FindClearing(Vector3 place, Vector3 pivot) => Vector3.Distance(place, pivot) * 0.95f;

    /// <summary>The share of a way up to the first wall.</summary>
    public float FindShare(Vector3 from, Vector3 way)
    {
        var (length, gap) = (way.Length(), Settings.CameraToGeometryDistance);
        return length > 0 && world.Raycast(from, way, out RayHit hit, length + gap, WallMask)
            ? Math.Clamp((hit.Distance - gap) / length, 0, 1)
            : 1;
    }

    /// <summary>
    /// The share of an arm from which one sees what lies before the shoulder, which is what one aims at, and the creature's upper half.
    /// Where there is a choice, one also sees as far again beside the shoulder: no rock fills half the picture.
    /// </summary>
    public float FindRoom(Vector3 shoulder, in CameraStance stance, float most, bool isExact)
    {
        var (pivot, back) = (stance.Pivot, stance.Back);
        var reach = MathF.Min(FindShare(shoulder, back), most);
        var middle = stance.Middle + new Vector3(0, BackShare * Height, 0);
        var aside = isExact ? Vector3.Zero : shoulder - pivot;
        var beside = shoulder + (aside * FindShare(shoulder, aside));
        var hidden = reach;
        for (var tries = 5; tries > 0 && !IsSeen(reach); tries--) (hidden, reach) = (reach, reach * 0.75f);
        for (var tries = isExact && reach < hidden ? 5 : 0; tries > 0; tries--)
        {
            var between = (hidden + reach) / 2;
            if (IsSeen(between)) reach = between;
            else hidden = between;
        }

        return reach;

        bool IsSeen(float share)
        {
            var place = shoulder + (back * share);
            return !IsBlocked(place, middle - place) && !IsBlocked(place, pivot - place) && (isExact || !IsBlocked(place, beside - place));
        }
    }

    /// <summary>Moves the lens off the walls around it. False where it can't be freed, or would be lost behind one.</summary>
    public bool TryFree(Vector3 shoulder, Vector3 wanted, in CameraStance stance, out Vector3 place)
    {
        var corners = FindCorners(wanted, stance);
        place = KeepOffWalls(KeepOffGround(wanted), corners);
        if (IsBlocked(shoulder, place - shoulder)) return false;
        foreach (var corner in corners)
        {
            if (IsBlocked(place, corner * 0.95f)) return false;
        }

        return true;
    }

    /// <summary>
    /// In degrees. The nearer the camera must come, the wider it sees: the creature keeps its size, and its back stays in the picture.
    /// </summary>
    public float FindFieldOfView(Vector3 place, in CameraStance stance)
    {
        // The arm of a dead creature grows longer than that.
        var usual = MathF.Min(stance.Back.Length(), Settings.HorizontalOffset);
        var missing = usual - Vector3.Dot(place - stance.Pivot, Vectors.Normalize(stance.Back));
        return missing > 0 ? UsualFieldOfView * float.Lerp(1, Widest, MathF.Min(missing / usual, 1)) : UsualFieldOfView;
    }

    public CameraFlaws FindFlaws(Vector3 place, in CameraStance stance) =>
        new(FindUnseen(place, stance), IsCovered(place, stance), IsBehindGun(place, stance));

    /// <summary>The share of the creature that lies outside the picture or behind land; more than all of it from within its body.</summary>
    public float FindUnseen(Vector3 place, in CameraStance stance)
    {
        var (height, away, up) = (Height, Quaternion.Conjugate(stance.Look), FindSlope(place, stance));
        var own = Vector3.Abs(Vector3.Transform(place - stance.Middle, Quaternion.Conjugate(stance.Body)) / height);
        if (own.X < Body.X && own.Y < Body.Y && own.Z < Body.Z) return 1.5f;
        var unseen = 0;
        foreach (var part in Parts)
        {
            var way = stance.Middle + Vector3.Transform(part * height, stance.Body) - place;
            var at = Vector3.Transform(way, away);
            var isOutside = at.Z < camera.Near || MathF.Abs(at.Y) > at.Z * up || MathF.Abs(at.X) > at.Z * up * camera.Aspect;
            if (isOutside || IsBlocked(place, way)) unseen++;
        }

        return (float)unseen / Parts.Length;
    }

    /// <summary>Whether a wall beside the creature covers the crosshair. Whoever stands before a wall sees it from everywhere.</summary>
    public bool IsCovered(Vector3 place, in CameraStance stance)
    {
        var ahead = Rotations.Forward(stance.Look);
        return HitsWall(place + (ahead * FindClearing(place, stance.Pivot)), ahead * (Height * Beside))
            && !HitsWall(stance.Pivot, ahead * (Height * Free));
    }

    public bool IsBehindGun(Vector3 place, in CameraStance stance) => ColliderShape.Box(stance.Middle, stance.Body, Gun * Height)
        .Raycast(place, Rotations.Forward(stance.Look), Vector3.Distance(place, stance.Middle) + Height, out _, out _);

    /// <summary>Anything that stops a shot, apart from the ground.</summary>
    private bool HitsWall(Vector3 from, Vector3 way) =>
        world.Raycast(from, way, out RayHit hit, way.Length(), GeometryMask) && hit.IsSteep();

    private bool IsBlocked(Vector3 from, Vector3 way) => world.Raycast(from, way, out RayHit _, way.Length(), WallMask);

    /// <summary>An arm that grazes a slope meets nothing, yet the lower corners of the picture would cut into it.</summary>
    private Vector3 KeepOffGround(Vector3 place)
    {
        var room = camera.Near * LensRoom;
        return world.Raycast(place, -Vector3.UnitY, out RayHit hit, room, WallMask) && !hit.IsFromWithin
            ? place + new Vector3(0, room - hit.Distance, 0)
            : place;
    }

    /// <summary>A wall right beside the lens is a wall; one that a corner of the picture cuts into would show its inner side.</summary>
    private Vector3 KeepOffWalls(Vector3 place, in Corners corners)
    {
        var (least, most) = (Vector3.Zero, Vector3.Zero);
        foreach (var corner in corners)
        {
            var length = corner.Length();
            if (!world.Raycast(place, corner, out RayHit hit, length, WallMask) || hit.IsFromWithin) continue;
            var push = hit.Normal * Vector3.Dot(hit.Normal, -corner) * (1 - (hit.Distance / length));
            (least, most) = (Vector3.Min(least, push), Vector3.Max(most, push));
        }

        return place + least + most;
    }

    /// <summary>The way from the lens to where each corner of the picture begins.</summary>
    private Corners FindCorners(Vector3 place, in CameraStance stance)
    {
        var up = FindSlope(place, stance);
        var corners = default(Corners);
        for (var corner = 0; corner < 4; corner++)
        {
            var way = new Vector3((corner % 2 == 0 ? 1 : -1) * up * camera.Aspect, (corner < 2 ? 1 : -1) * up, 1) * camera.Near;
            corners[corner] = Vector3.Transform(way, stance.Look);
        }

        return corners;
    }

    /// <summary>How steeply the upper edge of the picture rises.</summary>
    private float FindSlope(Vector3 place, in CameraStance stance) =>
        MathF.Tan(FindFieldOfView(place, stance) / 2 * Vectors.RadiansPerDegree);

    [InlineArray(4)]
    private struct Corners
    {
        private Vector3 _first;
    }
}

/// <summary>What the battle camera's place depends on.</summary>
/// <param name="Pivot">The point above the creature that the camera swings around.</param>
/// <param name="Back">The arm: from the shoulder to the usual place.</param>
/// <param name="Aside">The usual step from the pivot to the shoulder.</param>
/// <param name="Middle">Of the creature.</param>
/// <param name="Body">How it is turned.</param>
/// <param name="Look">How the view is turned.</param>
/// <param name="Upwards">How far up the player aims, from -1 to 1.</param>
internal readonly record struct CameraStance(
    Vector3 Pivot, Vector3 Back, Vector3 Aside, Vector3 Middle, Quaternion Body, Quaternion Look, float Upwards);

/// <param name="Unseen">The share of the creature that lies outside the picture or behind land; 1.5 from within its body.</param>
/// <param name="IsBehindWall">A wall beside the creature covers the crosshair.</param>
/// <param name="IsBehindGun">Its own gun stands there.</param>
public readonly record struct CameraFlaws(float Unseen, bool IsBehindWall, bool IsBehindGun);
