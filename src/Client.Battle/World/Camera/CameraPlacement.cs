using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>
/// Finds the battle camera its place among cliffs: always on the creature's side of them. Land in the way sends it aside and nearer, softly
/// and ahead of time, and at once where something would hide the creature that nobody could foresee.
/// </summary>
internal sealed class CameraPlacement(CameraSight sight)
{
    /// <summary>
    /// How much slower than it gives way the camera comes back: the next wall is often near. Close to the creature, where one sees too
    /// little of it, it hurries.
    /// </summary>
    private const float ReturnShare = 1 / 3f;

    /// <summary>How much faster than nearer it goes aside, and its highest speed, in metres a second.</summary>
    private const float AsideShare = 1.25f, FastestPush = 12;

    /// <summary>What a place costs for what it leaves out: of the creature in the picture, of the arm, and of the step aside.</summary>
    private const float UnseenCost = 12, NearCost = 1.4f, AsideCost = 0.3f;

    /// <summary>The share of the creature that nobody misses: its feet leave the picture where one looks over it.</summary>
    private const float Spared = 0.3f;

    /// <summary>The share of it for which nobody who stands still and aims wants his view to move.</summary>
    private const float Bearable = 0.5f;

    /// <summary>What it costs when the creature's own gun, or a wall beside it, covers what the player aims at now or soon.</summary>
    private const float CoveredCost = 1.5f;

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

    /// <summary>Where the camera stands, and where it wants to be.</summary>
    private Spot _spot = new(1, 1), _wanted = new(1, 1);

    /// <summary>How fast the player turns, in degrees a second, and walks.</summary>
    private float _turning;
    private Vector3 _walking;

    /// <summary>In this life. Before that the camera still comes to its usual place.</summary>
    private bool _hasWalked;

    /// <summary>For how many seconds nothing stops him.</summary>
    private float _walkable;

    /// <summary>The share of the usual step aside that the camera has.</summary>
    public float Side => _spot.Side;

    /// <summary>The share of its arm.</summary>
    public float Reach => _spot.Reach;

    /// <summary>A new life begins at the usual place.</summary>
    public void Reset() => (_spot, _wanted, _turning, _hasWalked) = (new Spot(1, 1), new Spot(1, 1), 0, false);

    /// <summary>Takes the camera on by a frame and answers where it is now.</summary>
    /// <param name="now">How the creature stands in this frame.</param>
    /// <param name="walked">Its way since the last one.</param>
    /// <param name="turned">How far the hand has turned the view to the right, in degrees.</param>
    /// <param name="deltaTime">Seconds of this frame.</param>
    public Vector3 Move(in CameraStance now, Vector3 walked, float turned, float deltaTime)
    {
        Watch(now, walked, turned, deltaTime);
        Choose(now);
        var speed = sight.Settings.GeometryCollisionOffsetInterpSpeed;
        var pace = speed * (MathF.Abs(1 - _wanted.Side) < MathF.Abs(1 - _spot.Side) ? ReturnShare : AsideShare);
        var side = Approach(_spot.Side, _wanted.Side, pace, now.Aside.Length(), deltaTime);
        pace = speed * (_wanted.Reach < _spot.Reach ? 1 : float.Lerp(1, ReturnShare, _spot.Reach));
        var reach = Approach(_spot.Reach, _wanted.Reach, pace, now.Back.Length(), deltaTime);
        var aside = Swing(now.Aside, now.Upwards, _spot with { Side = side });
        if (FindPull(now with { Aside = aside }, deltaTime) is > 0 and var pull) reach = MathF.Min(reach, _spot.Reach - pull);
        var shoulder = FindShoulder(now.Pivot, aside);
        reach = sight.FindRoom(shoulder, now, reach, isExact: true);
        // In a narrow gap there may be too little room for the lens where there was enough for a line.
        Vector3 place;
        for (var tries = 5; !sight.TryFree(shoulder, shoulder + (now.Back * reach), now, out place) && tries > 0; tries--) reach *= 0.8f;
        _spot = new Spot(side, reach);
        return place;
    }

    /// <summary>
    /// The camera's step aside as an arc over the creature, so that its gun never comes before the crosshair. Close to the creature, and
    /// where one looks up, it is flatter: from above one wouldn't see it.
    /// </summary>
    public Vector3 Swing(Vector3 aside, float upwards) => Swing(aside, upwards, _spot);

    private Vector3 Swing(Vector3 aside, float upwards, Spot spot)
    {
        var rise = Rise * spot.Reach * MathF.Min(1 - upwards, 1);
        return (aside * spot.Side) + new Vector3(0, sight.Height * rise * (1 - MathF.Min(spot.Side * spot.Side, 1)), 0);
    }

    /// <summary>Takes note of how the player turns and walks, and of how far he can go on like that.</summary>
    private void Watch(in CameraStance now, Vector3 walked, float turned, float deltaTime)
    {
        _walking = Vector3.Zero;
        if (deltaTime <= 0 || walked.Length() > LongestStep) return;
        _turning = float.Lerp(_turning, turned / deltaTime, MathF.Min(deltaTime * 30, 1));
        _walking = walked / deltaTime;
        _hasWalked |= _walking.Length() >= SlowestWalk;
        _walkable = Foresight * sight.FindShare(now.Pivot, _walking * Foresight);
    }

    /// <summary>Where the player will stand and look if he turns and walks on.</summary>
    private CameraStance Foresee(in CameraStance now, float seconds)
    {
        var turn = Rotations.Yaw(Math.Clamp(_turning * seconds, -FarthestTurn, FarthestTurn));
        var way = _walking * MathF.Min(seconds, _walkable);
        return new CameraStance(
            now.Pivot + way, Vector3.Transform(now.Back, turn), Vector3.Transform(now.Aside, turn), now.Middle + way,
            now.Body, turn * now.Look, now.Upwards);
    }

    /// <summary>
    /// The share of the arm by which the camera comes nearer in this frame, to be near enough by the time when the player has turned or
    /// walked on to where a wall stands in its way. Otherwise it would leap there all at once.
    /// </summary>
    private float FindPull(in CameraStance now, float deltaTime)
    {
        if (deltaTime <= 0) return 0;
        var pull = 0f;
        for (var look = 1; look <= Looks; look++)
        {
            var seconds = Foresight * look / Looks;
            if (_spot.Reach * deltaTime <= pull * seconds) break;
            var then = Foresee(now, seconds);
            var room = sight.FindRoom(FindShoulder(then.Pivot, then.Aside), then, 1, isExact: false);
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

    private void Choose(in CameraStance now)
    {
        var soon = Foresee(now, Soon);
        // Who stands still keeps what is under his crosshair: the camera goes back to its usual side as he walks on.
        var isStill = _hasWalked && _walking.Length() < SlowestWalk;
        var usual = FitRoom(soon, new Spot(isStill ? _spot.Side : 1, 1));
        var isRoom = usual.Reach >= 1 || (isStill && sight.FindUnseen(FindPlace(now, _spot), now) <= Bearable);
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
            cost += MathF.Max(sight.FindUnseen(FindPlace(soon, spot), soon) - Spared, 0) * UnseenCost;
            if (cost < least) (best, least) = (spot, cost);
        }

        _wanted = best;
    }

    private Spot FitRoom(in CameraStance stance, Spot spot) =>
        spot with { Reach = sight.FindRoom(FindShoulder(stance, spot), stance, 1, isExact: false) };

    /// <summary>How much stands between the camera and what the player aims at: a wall now, a wall soon, and his own gun.</summary>
    private int CountCovers(in CameraStance now, in CameraStance soon, Spot spot)
    {
        var place = FindPlace(soon, spot);
        return (sight.IsCovered(FindPlace(now, spot), now) ? 1 : 0) + (sight.IsCovered(place, soon) ? 1 : 0)
            + (sight.IsBehindGun(place, soon) ? 1 : 0);
    }

    private Vector3 FindPlace(in CameraStance stance, Spot spot) => FindShoulder(stance, spot) + (stance.Back * spot.Reach);

    private Vector3 FindShoulder(in CameraStance stance, Spot spot) =>
        FindShoulder(stance.Pivot, Swing(stance.Aside, stance.Upwards, spot));

    /// <summary>Where the arm begins: beside the pivot, as far as there is room.</summary>
    private Vector3 FindShoulder(Vector3 pivot, Vector3 aside) => pivot + (aside * sight.FindShare(pivot, aside));

    /// <summary>Shares of the usual step aside and of the arm.</summary>
    private readonly record struct Spot(float Side, float Reach);
}
