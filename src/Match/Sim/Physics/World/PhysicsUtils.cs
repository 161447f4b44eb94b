namespace Tharn.Sim.Physics;

/// <summary>Rays that pass through the shooter.</summary>
public static class PhysicsUtils
{
    private const int MaxHits = 20;

    /// <summary>Matches run on several threads, so each has a buffer of its own.</summary>
    [ThreadStatic]
    private static SortedHit[]? _sortedHits;

    private static SortedHit[] SortedHits => _sortedHits ??= new SortedHit[MaxHits];

    public struct SortedHit
    {
        public HitInfo Hit;
        public float SquaredDistance;
    }

    /// <summary>Valid until the next sort on the thread.</summary>
    public static int RaycastAllSorted(
        ITharnWorld world, Vector3 origin, Vector3 direction, float distance, int layerMask, out ReadOnlySpan<SortedHit> sortedHits)
    {
        var hits = world.RaycastAll(origin, direction, distance, layerMask);
        SortBufferByDistance(origin, hits);
        sortedHits = SortedHits.AsSpan(0, Math.Min(hits.Length, MaxHits));
        return sortedHits.Length;
    }

    /// <summary>Equal distances are exchanged whenever they are compared, so their order is fixed too.</summary>
    public static void SortBufferByDistance(Vector3 origin, ReadOnlySpan<HitInfo> hits)
    {
        var sorted = SortedHits;
        var count = Math.Min(hits.Length, MaxHits);
        for (var i = 0; i < count; i++)
        {
            sorted[i].Hit = hits[i];
            sorted[i].SquaredDistance = Vector3.DistanceSquared(hits[i].Point, origin);
        }

        for (var pass = 0; pass < count - 1; pass++)
        {
            var isExchanged = false;
            for (var i = 0; i < count - 1 - pass; i++)
            {
                if (sorted[i].SquaredDistance < sorted[i + 1].SquaredDistance) continue;

                (sorted[i], sorted[i + 1]) = (sorted[i + 1], sorted[i]);
                isExchanged = true;
            }

            if (!isExchanged) return;
        }
    }

    /// <summary>The nearest hit that is not the shooter's own and that the filter accepts. Plain geometry always counts.</summary>
    public static bool IgnoreSelfRaycast<TFilter>(
        ITharnWorld world, GameState state, uint selfAvatarId, Vector3 origin, Vector3 direction, float distance, int layerMask,
        out HitInfo hit)
        where TFilter : struct, IHitFilter
    {
        var hits = world.RaycastAll(origin, direction, distance, layerMask);
        if (hits.IsEmpty)
        {
            hit = default;
            return false;
        }

        SortBufferByDistance(origin, hits);
        return TryFindHit<TFilter>(state, selfAvatarId, hits, out hit);
    }

    /// <summary>Searches what was sorted last; the hits give only their number.</summary>
    public static bool TryFindHit<TFilter>(GameState state, uint ownerId, ReadOnlySpan<HitInfo> hits, out HitInfo hit)
        where TFilter : struct, IHitFilter
    {
        var filter = default(TFilter);
        filter.Init(state, ownerId);
        var sorted = SortedHits;
        for (var i = 0; i < Math.Min(hits.Length, MaxHits); i++)
        {
            hit = sorted[i].Hit;
            var found = hit.GameplayObject;
            if (found is null) return true;

            if (found.EntityId == ownerId || !filter.Accept(state, ownerId, hit)) continue;

            if (found.Type != GameObjectType.TharnWeakSpot) return true;

            if (state.WorldState.TharnWeakSpot[found.EntityId] is { } weakSpot && weakSpot.AvatarId != ownerId) return true;
        }

        hit = default;
        return false;
    }
}
