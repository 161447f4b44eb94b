namespace Tharn.Sim.Physics;

/// <summary>Rays of somebody who must not hit themselves.</summary>
public static class PhysicsUtils
{
    /// <summary>The nearest hit that is not the shooter's own body and that the filter accepts.</summary>
    public static bool IgnoreSelfRaycast<TFilter>(
        ITharnWorld world, GameState state, uint selfAvatarId, Vector3 origin, Vector3 direction, float distance, int layerMask,
        out HitInfo hit)
        where TFilter : struct, IHitFilter
    {
        hit = default;
        var hits = world.RaycastAll(origin, direction, distance, layerMask);
        if (hits.IsEmpty) return false;

        var filter = default(TFilter);
        filter.Init(state, selfAvatarId);
        var nearest = float.PositiveInfinity;
        foreach (ref readonly var candidate in hits)
        {
            var squared = Vector3.DistanceSquared(origin, candidate.Point);
            if (squared >= nearest || IsOwn(state, selfAvatarId, candidate.GameplayObject)) continue;
            if (candidate.GameplayObject is not null && !filter.Accept(state, selfAvatarId, candidate)) continue;

            nearest = squared;
            hit = candidate;
        }

        return nearest < float.PositiveInfinity;
    }

    /// <summary>The shooter's body and weak spots; a weak spot that belongs to nobody any more does not stop a shot either.</summary>
    private static bool IsOwn(GameState state, uint selfAvatarId, IGameplayObject? target)
    {
        if (target is null) return false;
        if (target.EntityId == selfAvatarId) return true;

        return target.Type == GameObjectType.TharnWeakSpot
            && (state.WorldState.TharnWeakSpot[target.EntityId] is not { } weakSpot || weakSpot.AvatarId == selfAvatarId);
    }
}

/// <summary>Shots pass through the shields of the shooter's team.</summary>
public struct IgnoreAlliedSummons : IHitFilter
{
    private uint _ownerTeamId;

    public void Init(GameState state, uint ownerId) => _ownerTeamId = state.WorldState.TeamRef[ownerId]?.TeamId ?? 0;

    public readonly bool Accept(GameState state, uint ownerId, in HitInfo hit) =>
        hit.GameplayObject is not Common.ISummonBody { IgnoreRaycast: true } summon
        || state.WorldState.TeamRef[summon.EntityId]?.TeamId != _ownerTeamId;
}
