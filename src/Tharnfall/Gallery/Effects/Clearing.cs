using System.Numerics;
using Engine;
using Engine.Physics;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;

namespace Tharnfall.Gallery;

/// <summary>The most level piece of a map, where a duel can be seen from the side. It is searched for, since maps change.</summary>
/// <param name="Middle">On the ground.</param>
/// <param name="Ahead">From the player's creature to the other.</param>
internal readonly record struct Clearing(Vector3 Middle, Vector3 Ahead)
{
    /// <summary>From the middle of the map. Further out there are trees, whose thin trunks the search would miss.</summary>
    private const int Reach = 30;
    private const float Sky = 40;

    /// <summary>A river's bed is level too.</summary>
    private const float Shore = -0.8f;

    /// <summary>Towards the camera.</summary>
    public Vector3 Aside => Vector3.Cross(Vector3.UnitY, Ahead);

    public static Clearing Find(ITharnWorld world, Map map)
    {
        var (best, least) = (default(Clearing), float.MaxValue);
        for (var x = -Reach; x <= Reach; x += 3)
        {
            for (var z = -Reach; z <= Reach; z += 3)
            {
                for (var turn = 0; turn < 360; turn += 30)
                {
                    var place = new Clearing(OnGround(world, new Vector3(x, 0, z)), Rotations.Forward(Rotations.Yaw(turn)));
                    var roughness = place.Measure(world, map, least);
                    if (roughness < least) (best, least) = (place, roughness);
                }
            }
        }

        return best;
    }

    public static Vector3 OnGround(ITharnWorld world, Vector3 at) =>
        world.Raycast(at with { Y = Sky }, -Vector3.UnitY, out RayHit hit, 2 * Sky, 1 << LayerIds.Geometry)
            ? hit.Point
            : at with { Y = -Sky };

    private float Measure(ITharnWorld world, Map map, float enough)
    {
        var roughness = 0f;
        for (var along = -18f; along <= 14 && roughness < enough; along += 2)
        {
            for (var across = -3f; across <= 15; across += 2)
            {
                var at = OnGround(world, Middle + (Ahead * along) + (Aside * across));
                // What hides creatures or effects, keeps shots from hurting them, or hurts by itself.
                var isTaken = at.Y < Shore || map.Bushes.Any(bush => IsNear(bush.Transform.Position, 6))
                    || map.SafeZones.Any(zone => IsNear(zone.Position, zone.Radius))
                    || map.Towers.Any(tower => IsNear(tower.Position, across < 4 ? 15 : 8))
                    || map.DamageZones.Any(zone => IsNear(zone.Transform.Position, 8));
                roughness += (MathF.Abs(at.Y - Middle.Y) + (isTaken ? 3 : 0)) * (across < 4 ? 4 : 1);

                bool IsNear(Vector3 place, float radius) => Vectors.HorizontalDistanceSquared(place, at) < radius * radius;
            }
        }

        return roughness;
    }
}
