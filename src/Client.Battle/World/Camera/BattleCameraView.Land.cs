using System.Numerics;
using System.Runtime.CompilerServices;
using Engine;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <content>How the camera finds its place among cliffs.</content>
public sealed partial class BattleCameraView
{
    /// <summary>What gives way is no wall: a pillar before the lens dissolves, and never moves the camera.</summary>
    private const int WallMask = 1 << LayerIds.CameraBlock;

    /// <summary>The share of its arm that the camera keeps although it then stands in a cliff, and the least before one.</summary>
    private const float NearestBeforeRock = 0.75f, NearestAtAll = 0.64f;

    /// <summary>
    /// How much slower than towards it the camera leaves the creature, and its highest speed on the way, in metres a second.
    /// </summary>
    private const float ReturnShare = 1 / 3f;
    private const float FastestPush = 24;

    /// <summary>What the lens keeps free below it, in distances to its near plane.</summary>
    private const float LensRoom = 2.4f;

    /// <summary>Heights of the creature: how far the pivot lies over its middle, and how far what it carries may be from there.</summary>
    private const float PivotShare = 0.38f;
    private const float WholeRadius = 0.8f;

    /// <summary>So long it still stands out after land has hidden it.</summary>
    private const float LongestHidden = 0.2f;

    /// <summary>In lengths of the arm: rock that goes on farther than this before the lens is seen as rock.</summary>
    private const float ThinRock = 1.2f;

    /// <summary>What a place costs for each share of the picture that rock fills, of the step aside, and of the arm.</summary>
    private const float RockCost = 6, HiddenCost = 0.5f, AsideCost = 0.12f, NearCost = 1.4f, TooNearCost = 20;

    /// <summary>What a wall right beside the lens counts of that, and the upward share of a normal below which land is a wall.</summary>
    private const float WallShare = 0.3f, SteepestGround = 0.6f;

    /// <summary>A place must be better by this much than the one that the camera has, or it would waver.</summary>
    private const float ChangeCost = 0.35f;

    /// <summary>The steps aside that the camera tries, as shares of its usual one.</summary>
    private static readonly float[] Sides = [1, 0.5f, 0, -0.5f, -1];

    /// <summary>Ways through the picture, for a lens whose picture reaches from -1 to 1.</summary>
    private static readonly Vector2[] Sights =
        [.. from y in new[] { 0f, 0.95f, -0.95f } from x in new[] { 0f, 1, -1, 0.5f, -0.5f } select new Vector2(x, y)];

    /// <summary>Where the camera stands, and where it wants to be.</summary>
    private Spot _spot = new(1, 1), _wanted = new(1, 1);

    /// <summary>How long the arm was while the creature lived: the longer one of its death never goes deeper into rock.</summary>
    private float _livingArm;

    private float _hiddenSeconds;

    /// <summary>
    /// Land in the way moves the camera: softly, so that the picture never jumps. It may stand in rock that is open before it, as when the
    /// creature has its back to a wall; where rock would fill the picture, it steps aside or comes nearer.
    /// </summary>
    private Vector3 FindPlace(Vector3 pivot, Vector3 back, Vector3 aside, Quaternion look, float deltaTime)
    {
        Choose(pivot, back, aside, look);
        var way = back + (aside * _spot.Side);
        var length = way.Length();
        if (length <= 0) return pivot;
        var speed = Settings.GeometryCollisionOffsetInterpSpeed;
        var most = FastestPush / 2 * deltaTime;
        var side = Approach(_spot.Side, _wanted.Side, speed / 3, aside.Length());
        var reach = Approach(_spot.Reach, _wanted.Reach, speed * (_wanted.Reach < _spot.Reach ? 1 : ReturnShare), length);
        _spot = new Spot(side, reach);
        return KeepOffWalls(KeepOffGround(pivot + ((back + (aside * side)) * reach)), look);

        float Approach(float from, float to, float pace, float metres)
        {
            var step = (to - from) * (pace > 0 ? Math.Clamp(deltaTime * pace, 0, 1) : 1);
            return metres > 0 ? from + Math.Clamp(step, -most / metres, most / metres) : to;
        }
    }

    private void Choose(Vector3 pivot, Vector3 back, Vector3 aside, Quaternion look)
    {
        var (best, least) = (_wanted, float.MaxValue);
        if (_deathSequence is null) _livingArm = (back + aside).Length();
        foreach (var side in aside == Vector3.Zero ? Sides.AsSpan(0, 1) : Sides)
        {
            var sideCost = ((1 - side) * AsideCost) + (MathF.Abs(side - _wanted.Side) * ChangeCost);
            if (sideCost >= least) continue;
            var way = back + (aside * side);
            var length = way.Length();
            if (length <= 0) break;
            var usual = MathF.Min(_livingArm / length, 1);
            var room = FindRoom(pivot, way / length, length, length * usual * NearestBeforeRock);
            foreach (var reach in (ReadOnlySpan<float>)[room.Inside, (room.Inside + room.Before) / 2, room.Before])
            {
                var cost = sideCost + (MathF.Max(1 - reach, 0) * NearCost);
                cost += MathF.Max((NearestAtAll * usual) - reach, 0) * TooNearCost;
                if (cost >= least) continue;
                var place = pivot + (way * reach);
                cost += HiddenCost * FindHidden(pivot, place);
                if (cost >= least) continue;
                cost += RockCost * FindRock(place, look, length * reach, reach > room.Wall);
                if (cost < least) (best, least) = (new Spot(side, reach), cost);
            }
        }

        _wanted = best;
    }

    /// <summary>The share of the picture that rock would fill from there.</summary>
    private float FindRock(Vector3 place, Quaternion look, float arm, bool isInRock)
    {
        var camera = BattleCamera;
        var up = MathF.Tan(camera.FieldOfView / 2 * Vectors.RadiansPerDegree);
        var (depth, sum) = (arm * ThinRock, 0f);
        foreach (var sight in Sights)
        {
            var way = Vector3.Transform(new Vector3(sight.X * up * camera.Aspect, sight.Y * up, 1), look);
            var length = way.Length();
            way /= length;
            var isHit = _tharnWorld.Raycast(place, way, out Engine.Physics.RayHit hit, depth * length, WallMask);
            if (isInRock)
            {
                // Whatever the ray meets lets it out, but it may go in again: then a ledge would hang before the lens.
                if (!isHit || (MeetsMore(ref hit, way, depth * length) && IsWall(hit))) sum++;
            }
            else if (isHit && (hit.Distance < camera.Near * length || (hit.Distance < depth * length / 2 && IsWall(hit))))
            {
                // What is nearer than the lens lets it in, and a wall beside the lens fills the picture too.
                sum += hit.Distance < camera.Near * length ? 1 : WallShare;
            }
        }

        return sum / Sights.Length;
    }

    /// <summary>Whether a ray that has left the land meets it again.</summary>
    private bool MeetsMore(ref Engine.Physics.RayHit hit, Vector3 way, float length) =>
        _tharnWorld.Raycast(hit.Point + (way * 0.02f), way, out hit, length - hit.Distance, WallMask);

    private static bool IsWall(in Engine.Physics.RayHit hit) => hit.Normal.Y < SteepestGround;

    /// <summary>An arm that grazes a slope meets nothing, yet the lower corners of the picture would cut into it.</summary>
    private Vector3 KeepOffGround(Vector3 place)
    {
        var room = BattleCamera.Near * LensRoom;
        return _tharnWorld.Raycast(place, -Vector3.UnitY, out Engine.Physics.RayHit hit, room, WallMask) && !hit.IsFromWithin
            ? place + new Vector3(0, room - hit.Distance, 0)
            : place;
    }

    /// <summary>A wall right beside the lens is a wall; one that a corner of the picture cuts into would show its inner side.</summary>
    private Vector3 KeepOffWalls(Vector3 place, Quaternion look)
    {
        var (least, most) = (Vector3.Zero, Vector3.Zero);
        foreach (var corner in FindCorners(look))
        {
            var length = corner.Length();
            if (!_tharnWorld.Raycast(place, corner, out Engine.Physics.RayHit hit, length, WallMask) || hit.IsFromWithin) continue;
            var push = hit.Normal * Vector3.Dot(hit.Normal, -corner) * (1 - (hit.Distance / length));
            (least, most) = (Vector3.Min(least, push), Vector3.Max(most, push));
        }

        return place + least + most;
    }

    /// <summary>Where land still hides a part of the creature, such as a boulder its legs, it is drawn before that.</summary>
    private void OpenView(Vector3 pivot, Vector3 place, Quaternion look, float deltaTime)
    {
        var way = pivot - place;
        var isInRock = _tharnWorld.Raycast(place, way, out Engine.Physics.RayHit hit, way.Length(), WallMask) && hit.IsFromWithin;
        BattleCamera.IsInLand = isInRock || IsLensInLand(place, look);
        var isHidden = isInRock || FindHidden(pivot, place) > 0;
        _hiddenSeconds = isHidden ? LongestHidden : MathF.Max(_hiddenSeconds - deltaTime, 0);
        var middle = pivot - new Vector3(0, Settings.BaseVerticalOffset, 0);
        BattleCamera.InnerGround = middle.Y - (Settings.BaseVerticalOffset / PivotShare / 2);
        BattleCamera.Hidden = new Vector4(middle, _hiddenSeconds > 0 ? Settings.BaseVerticalOffset / PivotShare * WholeRadius : 0);
    }

    /// <summary>The share of the creature's middle, from one side to the other, that land hides from a place.</summary>
    private float FindHidden(Vector3 pivot, Vector3 place)
    {
        var middle = pivot - new Vector3(0, Settings.BaseVerticalOffset, 0);
        var across = Vectors.Normalize(new Vector3(place.Z - pivot.Z, 0, pivot.X - place.X));
        var hidden = 0;
        for (var side = -1; side <= 1; side++)
        {
            var part = middle + (across * (side * Settings.BaseVerticalOffset / PivotShare * 0.4f));
            var (way, length) = (Vectors.Normalize(part - place), Vector3.Distance(part, place));
            var isHit = _tharnWorld.Raycast(place, way, out Engine.Physics.RayHit hit, length, WallMask);
            if (isHit && hit.IsFromWithin) isHit = MeetsMore(ref hit, way, length);
            if (isHit) hidden++;
        }

        return hidden / 3f;
    }

    /// <summary>Whether a corner of the picture cuts into land that the camera stands beside.</summary>
    private bool IsLensInLand(Vector3 place, Quaternion look)
    {
        foreach (var corner in FindCorners(look))
        {
            if (_tharnWorld.Raycast(place, corner, out Engine.Physics.RayHit _, corner.Length(), WallMask)) return true;
        }

        return false;
    }

    /// <summary>The way from the lens to where each corner of the picture begins.</summary>
    private Corners FindCorners(Quaternion look)
    {
        var camera = BattleCamera;
        var up = MathF.Tan(camera.FieldOfView / 2 * Vectors.RadiansPerDegree);
        var corners = default(Corners);
        for (var corner = 0; corner < 4; corner++)
        {
            var way = new Vector3((corner % 2 == 0 ? 1 : -1) * up * camera.Aspect, (corner < 2 ? 1 : -1) * up, 1) * camera.Near;
            corners[corner] = Vector3.Transform(way, look);
        }

        return corners;
    }

    /// <summary>
    /// Between a cliff and the creature the camera may go into the cliff; but never out at its far side, nor under the ground.
    /// </summary>
    /// <param name="pivot">Where the arm begins.</param>
    /// <param name="way">Its direction.</param>
    /// <param name="length">What it has in the open.</param>
    /// <param name="wanted">What it keeps although the camera then stands in the cliff.</param>
    private Room FindRoom(Vector3 pivot, Vector3 way, float length, float wanted)
    {
        var gap = Settings.CameraToGeometryDistance;
        if (!_tharnWorld.Raycast(pivot, way, out Engine.Physics.RayHit hit, length + gap, WallMask)) return new Room(1, 1, 1);
        var free = MathF.Max(hit.Distance - gap, 0);
        if (hit.Owner is InvisibleWall || free >= wanted)
            return new Room(hit.Distance / length, free / length, free / length);

        // Behind the wall there may be air again.
        var inside = hit.Distance + 0.05f;
        if (_tharnWorld.Raycast(pivot + (way * inside), way, out Engine.Physics.RayHit end, wanted + gap - inside, WallMask))
            wanted = MathF.Min(wanted, inside + end.Distance - gap);
        // A box has no inner side that a ray could meet, but it has an outer one.
        if (wanted > inside && _tharnWorld.Raycast(pivot + (way * wanted), -way, out end, wanted - inside, WallMask))
            wanted -= end.Distance + gap;
        // The ground goes on below the rock.
        var floor = pivot.Y - Settings.BaseVerticalOffset;
        if (way.Y < 0) wanted = MathF.Min(wanted, (pivot.Y - floor) / -way.Y);
        return new Room(hit.Distance / length, free / length, MathF.Max(free, wanted) / length);
    }

    [InlineArray(4)]
    private struct Corners
    {
        private Vector3 _first;
    }

    /// <summary>Shares of the usual step aside and of the arm.</summary>
    private readonly record struct Spot(float Side, float Reach);

    /// <summary>Shares of an arm: up to a wall, as far as the camera goes before it, and as far as it goes into it.</summary>
    private readonly record struct Room(float Wall, float Before, float Inside);
}
