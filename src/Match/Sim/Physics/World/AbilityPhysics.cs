/*
 * Finds the targets of abilities, either along the player's look direction or among the creatures
 * around a source. Sphere and sector searches ask the world for overlapping creatures, and both
 * hand the answer to Filter, which applies team, angle, sight and distance in that order. The
 * closest variants run the same search with MinDistanceFilter and take the last entry kept.
 * Results are views of one shared list, so a second search on the same instance overwrites the
 * first.
 */
using System.Runtime.InteropServices;
using Engine;

namespace Tharn.Sim.Physics;

public sealed class AbilityPhysics(ITharnWorld world) : IAbilityPhysics
{
    /// <summary>
    /// Starts with room for 80, the most objects one overlap query lists, so a search adds without
    /// growing it.
    /// </summary>
    private readonly List<IInteractiveCollider> _colliderBuffer = new(80);

    public bool RaycastLookPoint<TFilter>(GameState state, uint avatarId, float distance, int mask, out HitInfo hit)
        where TFilter : struct, IHitFilter
    {
        var origin = GetMiddle(state, avatarId);
        var direction = Vectors.Normalize(state.WorldState.Input[avatarId]!.LookPoint - origin);
        if (PhysicsUtils.IgnoreSelfRaycast<TFilter>(world, state, avatarId, origin, direction, distance, mask, out hit)) return true;

        // On a miss the ray leaves hit at default, which would point at the world's origin, so the
        // far end replaces it. From (0, 1, 0) along +X with distance 10 that is (10, 1, 0).
        hit = new HitInfo(origin + direction * distance, Vector3.UnitY, null);
        return false;
    }

    public IInteractiveCollider? FindClosestEnemyInSphere(GameState state, uint sourceTharnId, float radius) =>
        Last(FindInSphere<OnlyEnemiesFilter, MinDistanceFilter>(state, sourceTharnId, radius));

    public IInteractiveCollider? FindClosestEnemyInSector(GameState state, uint sourceTharnId, float sectorRadius, float sectorAngle) =>
        Last(FindInSector<OnlyEnemiesFilter, MinDistanceFilter>(state, sourceTharnId, sectorRadius, sectorAngle));

    public ReadOnlySpan<IInteractiveCollider> FindEnemiesInSphere(GameState state, uint sourceTharnId, float radius) =>
        FindInSphere<OnlyEnemiesFilter, AnyDistanceFilter>(state, sourceTharnId, radius);

    public ReadOnlySpan<IInteractiveCollider> FindEnemiesInSector(
        GameState state, uint sourceTharnId, float sectorRadius, float sectorAngle) =>
        FindInSector<OnlyEnemiesFilter, AnyDistanceFilter>(state, sourceTharnId, sectorRadius, sectorAngle);

    private static Vector3 GetMiddle(GameState state, uint tharnId) =>
        state.WorldState.CTransform[tharnId]!.Position + new Vector3(0f, state.WorldState.TharnDimensions[tharnId]!.Height * 0.5f, 0f);

    /// <summary>
    /// Relies on MinDistanceFilter keeping an entry only when it is nearer than the one before:
    /// distances 9, 4, 6, 1 leave 9, 4, 1, and the last is the nearest.
    /// </summary>
    private static IInteractiveCollider? Last(ReadOnlySpan<IInteractiveCollider> found) => found.IsEmpty ? null : found[^1];

    private ReadOnlySpan<IInteractiveCollider> FindInSphere<TTeam, TDistance>(GameState state, uint source, float radius)
        where TTeam : struct, ITeamFilter
        where TDistance : struct, IDistanceFilter
    {
        var origin = GetMiddle(state, source);
        // A sphere has no facing; 360 sets the limit to 180 degrees, the widest angle between two
        // directions.
        return Filter<TTeam, TDistance>(world.OverlapSphere(origin, radius, LayerIds.TharnMask), state, source, origin, Vector3.Zero, 360f);
    }

    private ReadOnlySpan<IInteractiveCollider> FindInSector<TTeam, TDistance>(GameState state, uint source, float radius, float angle)
        where TTeam : struct, ITeamFilter
        where TDistance : struct, IDistanceFilter
    {
        var place = state.WorldState.CTransform[source]!;
        var top = place.Position + new Vector3(0f, state.WorldState.TharnDimensions[source]!.Height, 0f);
        // The radius reaches out from the whole body axis, feet to head, while angle and distance
        // are still measured from the middle.
        var objects = world.OverlapCapsule(place.Position, top, radius, LayerIds.TharnMask);
        return Filter<TTeam, TDistance>(objects, state, source, GetMiddle(state, source), Rotations.Forward(place.Rotation), angle);
    }

    /// <summary>The distance is asked last: only who is in sight counts as the nearest so far.</summary>
    private ReadOnlySpan<IInteractiveCollider> Filter<TTeam, TDistance>(
        ReadOnlySpan<IGameplayObject> objects, GameState state, uint source, Vector3 origin, Vector3 forward, float angle)
        where TTeam : struct, ITeamFilter
        where TDistance : struct, IDistanceFilter
    {
        _colliderBuffer.Clear();
        if (objects.IsEmpty) return [];

        var team = default(TTeam);
        var distance = default(TDistance);
        // Init has to come before the loop: an uninitialized MinDistanceFilter has a limit of 0
        // and would refuse everything.
        team.Init(state, source);
        distance.Init(origin);
        // The objects lie in the world's overlap buffer. The sight test below casts a ray and
        // leaves that buffer alone; another overlap query here would overwrite it.
        foreach (var found in objects)
        {
            if (found is not IInteractiveCollider collider || found.EntityId == source || !team.Accept(found.EntityId)) continue;

            var point = collider.GetClosestPointTo(origin);
            // Height is dropped from the direction to the target, so a creature on a ledge is
            // judged by its bearing. An angle of 90 allows 45 degrees to either side.
            if (Vectors.Angle(forward, (point - origin) with { Y = 0f }) <= angle / 2f
                && !world.IsTargetObscured(origin, point, LayerIds.GeometryAndWallsMask) && distance.Accept(point))
            {
                _colliderBuffer.Add(collider);
            }
        }

        return CollectionsMarshal.AsSpan(_colliderBuffer);
    }
}
