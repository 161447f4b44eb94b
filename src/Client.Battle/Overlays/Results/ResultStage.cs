using System.Numerics;
using Client.Creatures;
using Engine;
using Engine.Physics;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>
/// Where the player's team stands while the results are read: before a tower of the map, always the same one, each facing the camera. The
/// match may be gone by then, and whoever has fallen is missing.
/// </summary>
internal sealed class ResultStage
{
    private const float FromTower = 12;
    private const float BehindHero = 2.5f;
    private const float LeastRoom = 3;
    private const int Sides = 16;

    /// <summary>Metres of height that a hidden part is worth, when sides of a tower are compared.</summary>
    private const float HiddenCost = 12;

    /// <summary>Under every arena.</summary>
    private const float OutOfSight = -200;

    private readonly ITharnWorld _physics;
    private readonly ITharnBodyView _bodies;
    private readonly Vector3 _front;
    private readonly Vector3 _middle;

    private ResultStage(ITharnWorld physics, ITharnBodyView bodies, Vector3 middle, Vector3 front) =>
        (_physics, _bodies, _middle, _front) = (physics, bodies, middle, front);

    /// <summary>To the camera, in degrees.</summary>
    public float Yaw => Rotations.ToEuler(Rotations.Look(_front)).Y;

    /// <summary>Null on a map without towers.</summary>
    /// <param name="physics">Has the map.</param>
    /// <param name="bodies">All that fought.</param>
    /// <param name="reach">Between camera and team.</param>
    public static ResultStage? Find(ITharnWorld physics, ITharnBodyView bodies, float reach)
    {
        var (best, least) = ((ResultStage?)null, float.MaxValue);
        var towers = physics.Map?.Towers ?? [];
        for (var index = 0; index < towers.Count; index++)
        {
            for (var side = 0; side < Sides; side++)
            {
                var front = Rotations.Forward(Rotations.Yaw(side * 360f / Sides));
                var foot = towers[index].Position;
                var middle = OnGround(physics, foot + (front * FromTower));
                var eye = middle + (front * reach) + new Vector3(0, 3, 0);
                var cost = MathF.Abs(middle.Y - foot.Y) + (2 * MathF.Max(OnGround(physics, eye).Y - middle.Y, 0));
                foreach (var aside in (ReadOnlySpan<float>)[-10, -5, 0, 5, 10])
                {
                    var place = middle + new Vector3(front.Z * aside, 0, -front.X * aside);
                    cost += MathF.Abs(OnGround(physics, place).Y - middle.Y);
                    // A low wall hides the feet, an arch the heads.
                    foreach (var height in (ReadOnlySpan<float>)[0.3f, 4])
                    {
                        if (physics.IsTargetObscured(eye, place + new Vector3(0, height, 0), 1 << LayerIds.Geometry)) cost += HiddenCost;
                    }
                }

                if (cost < least) (best, least) = (new ResultStage(physics, bodies, middle, front), cost);
            }
        }

        return best;
    }

    /// <summary>Out of the picture, with all that hangs on him, until the match puts him back.</summary>
    public static void TakeAway(TharnBody body) => body.Transform.Position = body.Transform.Position with { Y = OutOfSight };

    /// <summary>Call once, when the match moves nobody any more: the first in the middle, the others to both sides.</summary>
    /// <param name="turn">Degrees by which the first looks past the camera.</param>
    public void Gather(TharnBody hero, IReadOnlyList<TharnBody> friends, float turn)
    {
        foreach (var other in _bodies.Seen)
        {
            if (other != hero && !friends.Contains(other)) TakeAway(other);
        }

        Put(hero, _middle, -turn);
        var side = new Vector3(_front.Z, 0, -_front.X);
        Span<float> reach = [RoomOf(hero) / 2, RoomOf(hero) / 2];
        var isRight = false;
        foreach (var friend in friends)
        {
            if (friend == hero || friend.IsGone()) continue;
            ref var taken = ref reach[isRight ? 1 : 0];
            // No long snout comes before the hero.
            var back = MathF.Max(NoseOf(friend) - NoseOf(hero), 0) + BehindHero;
            Put(friend, _middle - (_front * back) + (side * ((isRight ? 1 : -1) * (taken + (RoomOf(friend) / 2)))), 0);
            taken += RoomOf(friend);
            isRight = !isRight;
        }
    }

    private static float RoomOf(TharnBody body) => MathF.Max(LeastRoom, body.Height * 0.8f);

    private static float NoseOf(TharnBody body) =>
        body.GetComponentInChildren<SkinnedMeshRenderer>(true)?.LocalBounds.Max.Z ?? 0;

    private static Vector3 OnGround(ITharnWorld physics, Vector3 at) =>
        physics.Raycast(at + new Vector3(0, 12, 0), -Vector3.UnitY, out RayHit hit, 40, 1 << LayerIds.CameraBlock) ? hit.Point : at;

    /// <summary>
    /// Whole and upright: time stands still here, and who had hidden, bitten or run down a hill when the match ended would stay like that.
    /// </summary>
    private void Put(TharnBody body, Vector3 at, float turn)
    {
        body.Transform.SetPositionAndRotation(OnGround(_physics, at), Rotations.Yaw(Yaw + turn));
        (body.Materials as TharnMaterialManager)?.Reset();
        body.GetComponent<TharnMotion>()?.Revive();
    }
}
