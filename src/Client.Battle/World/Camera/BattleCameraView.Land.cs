using System.Numerics;
using System.Runtime.CompilerServices;
using Engine;
using Engine.Physics;
using Tharn.Sim.Physics;

namespace Client.Battle;

/// <content>How the camera finds its place among cliffs: always on the creature's side of them.</content>
public sealed partial class BattleCameraView
{
    /// <summary>What gives way is no wall: a pillar before the lens dissolves, and never moves the camera.</summary>
    private const int WallMask = 1 << LayerIds.CameraBlock;

    /// <summary>
    /// How much slower than it gives way the camera comes back: the next wall is often near. Close to the creature, where one sees too
    /// little of it, it hurries.
    /// </summary>
    private const float ReturnShare = 1 / 3f;

    /// <summary>How much faster than nearer it goes aside, and its highest speed, in metres a second.</summary>
    private const float AsideShare = 1.25f, FastestPush = 12;

    /// <summary>What the lens keeps free below it, in distances to its near plane.</summary>
    private const float LensRoom = 2.4f;

    /// <summary>How far the pivot and the creature's back lie over its middle, in its heights.</summary>
    private const float PivotShare = 0.38f, BackShare = 0.15f;

    /// <summary>What a place costs for what it leaves out: of the creature in the picture, of the arm, and of the step aside.</summary>
    private const float UnseenCost = 12, NearCost = 1.4f, AsideCost = 0.3f;

    /// <summary>How much wider the camera sees right at the creature than from its usual distance.</summary>
    private const float Widest = 1.43f;

    /// <summary>The share of the creature that nobody misses: its feet leave the picture where one looks over it.</summary>
    private const float Spared = 0.3f;

    /// <summary>The share of it for which nobody who stands still and aims wants his view to move.</summary>
    private const float Bearable = 0.5f;

    /// <summary>What it costs when the creature's own gun, or a wall beside it, covers what the player aims at now or soon.</summary>
    private const float CoveredCost = 1.5f;

    /// <summary>How many heights ahead a wall counts as beside the creature, if its own way is free for so many.</summary>
    private const float Beside = 1.5f, Free = 7.5f;

    /// <summary>A place must be better by this much than the one that the camera has, or it would waver.</summary>
    private const float ChangeCost = 0.35f;

    /// <summary>How many seconds ahead the camera looks for walls, and in how many steps.</summary>
    private const float Foresight = 0.2f;
    private const int Looks = 7;

    /// <summary>How many seconds ahead it chooses its place, because it needs them to get there.</summary>
    private const float Soon = 0.12f;

    /// <summary>How fast they draw it nearer: at least so many arms a second, and at most so many metres.</summary>
    private const float SlowestPull = 1, FastestPull = 50;

    /// <summary>Nearer than this share of the arm it only comes for a wall that is there.</summary>
    private const float NearestPull = 0.1f;

    /// <summary>Who walks slower than this, in metres a second, stands still.</summary>
    private const float SlowestWalk = 0.1f;

    /// <summary>Nobody turns farther in that time, in degrees, and who moves farther in a frame, in metres, has not walked.</summary>
    private const float FarthestTurn = 90, LongestStep = 2;

    /// <summary>How much higher the camera stands when it looks over the creature and not past it, in heights.</summary>
    private const float Rise = 0.4f;

    /// <summary>
    /// The steps aside that the camera tries, as shares of its usual one. On its way to the other shoulder it would pass through the
    /// creature.
    /// </summary>
    private static readonly float[] Sides = [1, 0.7f, 0.4f, 0, 1.5f];

    /// <summary>Half the size of the broadest creatures, and of where each carries its gun, in their heights.</summary>
    private static readonly Vector3 Body = new(0.45f, 0.34f, 0.9f), Gun = new(0.17f, 0.5f, 0.25f);

    /// <summary>Parts of a creature that looks ahead, in its heights from its middle.</summary>
    private static readonly Vector3[] Parts =
        [.. from z in new[] { -0.5f, -0.2f, 0.1f, 0.4f, 0.6f } from y in new[] { -0.2f, 0.3f } select new Vector3(0, y, z)];

    /// <summary>Where the camera stands, and where it wants to be.</summary>
    private Spot _spot = new(1, 1), _wanted = new(1, 1);

    /// <summary>Of the last frame.</summary>
    private Stance _stance;

    /// <summary>How fast the player turns, in degrees a second, and walks.</summary>
    private float _turning;
    private Vector3 _walking;

    /// <summary>In this life. Before that the camera still comes to its usual place.</summary>
    private bool _hasWalked;

    /// <summary>For how many seconds nothing stops him.</summary>
    private float _walkable;

    /// <summary>Of the creature.</summary>
    private float Height => Settings.BaseVerticalOffset / PivotShare;

    /// <summary>For whoever wants to know how good the last picture is.</summary>
    public Flaws FindFlaws()
    {
        var (place, stance) = (BattleCamera.Transform.Position, _stance);
        return new Flaws(FindUnseen(place, stance), IsCovered(stance, place), IsBehindGun(stance, place));
    }

    /// <summary>
    /// Takes the camera on by a frame and answers where it is now. Land in the way sends it aside and nearer, softly and ahead of time, and
    /// at once where something would hide the creature that nobody could foresee.
    /// </summary>
    private Vector3 Move(Vector3 pivot, Vector3 back, Vector3 aside, in View view, Quaternion look)
    {
        var now = _stance = new Stance(pivot, back, aside, view.Position, view.Rotation, look);
        Watch(now, view);
        Choose(now);
        var speed = Settings.GeometryCollisionOffsetInterpSpeed;
        var pace = speed * (MathF.Abs(1 - _wanted.Side) < MathF.Abs(1 - _spot.Side) ? ReturnShare : AsideShare);
        var side = Approach(_spot.Side, _wanted.Side, pace, aside.Length(), view.DeltaTime);
        pace = speed * (_wanted.Reach < _spot.Reach ? 1 : float.Lerp(1, ReturnShare, _spot.Reach));
        var reach = Approach(_spot.Reach, _wanted.Reach, pace, back.Length(), view.DeltaTime);
        aside = Swing(aside, _spot with { Side = side });
        if (FindPull(now with { Aside = aside }, view.DeltaTime) is > 0 and var pull) reach = MathF.Min(reach, _spot.Reach - pull);
        var shoulder = FindShoulder(pivot, aside);
        reach = MathF.Min(reach, FindRoom(now, shoulder, reach, isExact: true));
        // In a narrow gap there may be too little room for the lens where there was enough for a line.
        Vector3 place;
        for (var tries = 5; !TryFree(shoulder, shoulder + (back * reach), now, out place) && tries > 0; tries--) reach *= 0.8f;
        _spot = new Spot(side, reach);
        return place;
    }

    /// <summary>Takes note of how the player turns and walks, and of how far he can go on like that.</summary>
    private void Watch(in Stance now, in View view)
    {
        _walking = Vector3.Zero;
        var walked = view.Position - _previousTharnPosition;
        if (view.DeltaTime <= 0 || walked.Length() > LongestStep) return;
        _turning = float.Lerp(_turning, _lastInputDelta.X / view.DeltaTime, MathF.Min(view.DeltaTime * 30, 1));
        _walking = walked / view.DeltaTime;
        _hasWalked |= _walking.Length() >= SlowestWalk;
        _walkable = Foresight * FindShare(now.Pivot, _walking * Foresight);
    }

    /// <summary>Where the player will stand and look if he turns and walks on.</summary>
    private Stance Foresee(in Stance now, float seconds)
    {
        var turn = Rotations.Yaw(Math.Clamp(_turning * seconds, -FarthestTurn, FarthestTurn));
        var way = _walking * MathF.Min(seconds, _walkable);
        return new Stance(
            now.Pivot + way, Vector3.Transform(now.Back, turn), Vector3.Transform(now.Aside, turn), now.Middle + way,
            now.Body, turn * now.Look);
    }

    /// <summary>
    /// The share of the arm by which the camera comes nearer in this frame, to be near enough by the time when the player has turned or
    /// walked on to where a wall stands in its way. Otherwise it would leap there all at once.
    /// </summary>
    private float FindPull(in Stance now, float deltaTime)
    {
        if (deltaTime <= 0) return 0;
        var pull = 0f;
        for (var look = 1; look <= Looks; look++)
        {
            var seconds = Foresight * look / Looks;
            if (_spot.Reach * deltaTime <= pull * seconds) break;
            var then = Foresee(now, seconds);
            var room = FindRoom(then, FindShoulder(then.Pivot, then.Aside), 1, isExact: false);
            pull = MathF.Max(pull, (_spot.Reach - MathF.Max(room, NearestPull)) * MathF.Min(deltaTime / seconds, 1));
        }

        return pull < SlowestPull * deltaTime ? 0 : MathF.Min(pull, FastestPull * deltaTime / now.Back.Length());
    }

    private static float Approach(float from, float to, float pace, float metres, float deltaTime)
    {
        var step = (to - from) * (pace > 0 ? Math.Clamp(deltaTime * pace, 0, 1) : 1);
        var most = FastestPush * deltaTime / MathF.Max(metres, float.Epsilon);
        return from + Math.Clamp(step, -most, most);
    }

    private void Choose(in Stance now)
    {
        var soon = Foresee(now, Soon);
        // Who stands still keeps what is under his crosshair: the camera goes back to its usual side as he walks on.
        var isStill = _hasWalked && _walking.Length() < SlowestWalk;
        var usual = FitRoom(soon, new Spot(isStill ? _spot.Side : 1, 1));
        var isRoom = usual.Reach >= 1 || (isStill && FindUnseen(FindPlace(now, _spot), now) <= Bearable);
        if (isRoom && CountCovers(now, soon, usual) == 0)
        {
            _wanted = usual;
            return;
        }

        var (best, least) = (_wanted, float.MaxValue);
        foreach (var side in Sides)
        {
            var cost = (MathF.Abs(1 - side) * AsideCost) + (MathF.Abs(side - _wanted.Side) * ChangeCost);
            if (cost >= least) continue;
            // Nothing here may depend on where the camera is just now, or it would swing to and fro between two places.
            var spot = FitRoom(soon, new Spot(side, 1));
            // Nearer to the creature it stands lower, where there may be more room or less.
            if (spot.Reach < 1) spot = FitRoom(soon, spot);
            cost += ((1 - spot.Reach) * NearCost) + (CountCovers(now, soon, spot) * CoveredCost);
            cost += MathF.Max(FindUnseen(FindPlace(soon, spot), soon) - Spared, 0) * UnseenCost;
            if (cost < least) (best, least) = (spot, cost);
        }

        _wanted = best;
    }

    private Spot FitRoom(in Stance stance, Spot spot) =>
        spot with { Reach = FindRoom(stance, FindShoulder(stance.Pivot, Swing(stance.Aside, spot)), 1, isExact: false) };

    /// <summary>How much stands between the camera and what the player aims at: a wall now, a wall soon, and his own gun.</summary>
    private int CountCovers(in Stance now, in Stance soon, Spot spot)
    {
        var place = FindPlace(soon, spot);
        return (IsCovered(now, FindPlace(now, spot)) ? 1 : 0) + (IsCovered(soon, place) ? 1 : 0) + (IsBehindGun(soon, place) ? 1 : 0);
    }

    private bool IsBehindGun(in Stance stance, Vector3 place) => ColliderShape.Box(stance.Middle, stance.Body, Gun * Height)
        .Raycast(place, Rotations.Forward(stance.Look), Vector3.Distance(place, stance.Middle) + Height, out _, out _);

    /// <summary>Whether a wall beside the creature covers the crosshair. Whoever stands before a wall sees it from everywhere.</summary>
    private bool IsCovered(in Stance stance, Vector3 place)
    {
        var ahead = Rotations.Forward(stance.Look);
        return HitsWall(place + (ahead * FindClearing(place, stance.Pivot)), ahead * (Height * Beside))
            && !HitsWall(stance.Pivot, ahead * (Height * Free));
    }

    /// <summary>How far from the lens all that gives way does so: almost up to the creature.</summary>
    private static float FindClearing(Vector3 place, Vector3 pivot) => Vector3.Distance(place, pivot) * 0.95f;

    /// <summary>Anything that stops a shot, apart from the ground.</summary>
    private bool HitsWall(Vector3 from, Vector3 way) =>
        _tharnWorld.Raycast(from, way, out RayHit hit, way.Length(), GeometryMask) && hit.IsSteep();

    /// <summary>
    /// The step aside as an arc over the creature, so that its gun never comes before the crosshair. Close to the creature, and where one
    /// looks up, it is flatter: from above one wouldn't see it.
    /// </summary>
    private Vector3 Swing(Vector3 aside, Spot spot)
    {
        var rise = Rise * spot.Reach * MathF.Min(1 - Rotations.Forward(CameraRotation).Y, 1);
        return (aside * spot.Side) + new Vector3(0, Height * rise * (1 - MathF.Min(spot.Side * spot.Side, 1)), 0);
    }

    private Vector3 FindPlace(in Stance stance, Spot spot) =>
        FindShoulder(stance.Pivot, Swing(stance.Aside, spot)) + (stance.Back * spot.Reach);

    /// <summary>Where the arm begins: beside the pivot, as far as there is room.</summary>
    private Vector3 FindShoulder(Vector3 pivot, Vector3 aside) => pivot + (aside * FindShare(pivot, aside));

    /// <summary>
    /// The share of an arm from which one sees what lies before the shoulder, which is what one aims at, and the creature's upper half.
    /// Where there is a choice, one also sees as far again beside the shoulder: no rock fills half the picture.
    /// </summary>
    private float FindRoom(in Stance stance, Vector3 shoulder, float most, bool isExact)
    {
        var (pivot, back) = (stance.Pivot, stance.Back);
        var reach = MathF.Min(FindShare(shoulder, back), most);
        var middle = stance.Middle + new Vector3(0, BackShare * Height, 0);
        var aside = isExact ? Vector3.Zero : shoulder - pivot;
        var beside = shoulder + (aside * FindShare(shoulder, aside));
        if (IsSeen(reach)) return reach;
        var hidden = reach;
        for (var tries = 5; tries > 0 && !IsSeen(reach); tries--) (hidden, reach) = (reach, reach * 0.75f);
        for (var tries = isExact ? 5 : 0; tries > 0; tries--)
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

    /// <summary>The share of a way up to the first wall.</summary>
    private float FindShare(Vector3 from, Vector3 way)
    {
        var (length, gap) = (way.Length(), Settings.CameraToGeometryDistance);
        return length > 0 && _tharnWorld.Raycast(from, way, out RayHit hit, length + gap, WallMask)
            ? Math.Clamp((hit.Distance - gap) / length, 0, 1)
            : 1;
    }

    /// <summary>
    /// In degrees. The nearer the camera must come, the wider it sees: the creature keeps its size, and its back stays in the picture.
    /// </summary>
    private float FindFieldOfView(Vector3 place, in Stance stance)
    {
        // The arm of a dead creature grows longer than that.
        var usual = MathF.Min(stance.Back.Length(), Settings.HorizontalOffset);
        var missing = usual - Vector3.Dot(place - stance.Pivot, Vectors.Normalize(stance.Back));
        return missing > 0 ? _defaultFov * float.Lerp(1, Widest, MathF.Min(missing / usual, 1)) : _defaultFov;
    }

    /// <summary>How steeply the upper edge of the picture rises.</summary>
    private float FindSlope(Vector3 place, in Stance stance) => MathF.Tan(FindFieldOfView(place, stance) / 2 * Vectors.RadiansPerDegree);

    /// <summary>The share of the creature that lies outside the picture or behind land; more than all of it from within its body.</summary>
    private float FindUnseen(Vector3 place, in Stance stance)
    {
        var (camera, height, away, up) = (BattleCamera, Height, Quaternion.Conjugate(stance.Look), FindSlope(place, stance));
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

    /// <summary>Moves the lens off the walls around it. False where it can't be freed, or would be lost behind one.</summary>
    private bool TryFree(Vector3 pivot, Vector3 wanted, in Stance stance, out Vector3 place)
    {
        var corners = FindCorners(wanted, stance);
        place = KeepOffWalls(KeepOffGround(wanted), corners);
        if (IsBlocked(pivot, place - pivot)) return false;
        foreach (var corner in corners)
        {
            if (IsBlocked(place, corner * 0.95f)) return false;
        }

        return true;
    }

    private bool IsBlocked(Vector3 from, Vector3 way) =>
        _tharnWorld.Raycast(from, way, out RayHit _, way.Length(), WallMask);

    /// <summary>An arm that grazes a slope meets nothing, yet the lower corners of the picture would cut into it.</summary>
    private Vector3 KeepOffGround(Vector3 place)
    {
        var room = BattleCamera.Near * LensRoom;
        return _tharnWorld.Raycast(place, -Vector3.UnitY, out RayHit hit, room, WallMask) && !hit.IsFromWithin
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
            if (!_tharnWorld.Raycast(place, corner, out RayHit hit, length, WallMask) || hit.IsFromWithin) continue;
            var push = hit.Normal * Vector3.Dot(hit.Normal, -corner) * (1 - (hit.Distance / length));
            (least, most) = (Vector3.Min(least, push), Vector3.Max(most, push));
        }

        return place + least + most;
    }

    /// <summary>The way from the lens to where each corner of the picture begins.</summary>
    private Corners FindCorners(Vector3 place, in Stance stance)
    {
        var (camera, up) = (BattleCamera, FindSlope(place, stance));
        var corners = default(Corners);
        for (var corner = 0; corner < 4; corner++)
        {
            var way = new Vector3((corner % 2 == 0 ? 1 : -1) * up * camera.Aspect, (corner < 2 ? 1 : -1) * up, 1) * camera.Near;
            corners[corner] = Vector3.Transform(way, stance.Look);
        }

        return corners;
    }

    /// <param name="Unseen">The share of the creature that lies outside the picture or behind land; 1.5 from within its body.</param>
    /// <param name="IsBehindWall">A wall beside the creature covers the crosshair.</param>
    /// <param name="IsBehindGun">Its own gun stands there.</param>
    public readonly record struct Flaws(float Unseen, bool IsBehindWall, bool IsBehindGun);

    [InlineArray(4)]
    private struct Corners
    {
        private Vector3 _first;
    }

    /// <summary>Where the creature stands, how its body and the view are turned, and the way from its pivot to the usual place.</summary>
    private readonly record struct Stance(
        Vector3 Pivot, Vector3 Back, Vector3 Aside, Vector3 Middle, Quaternion Body, Quaternion Look);

    /// <summary>Shares of the usual step aside and of the arm.</summary>
    private readonly record struct Spot(float Side, float Reach);
}
