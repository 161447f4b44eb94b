namespace Tharn.Sim.Physics;

/// <summary>How abilities look for targets. Distances count from the middle of the source's body.</summary>
public interface IAbilityPhysics
{
    /// <summary>What the player looks at; without a hit, false and the far end of the ray.</summary>
    bool RaycastLookPoint<TFilter>(GameState state, uint avatarId, float distance, int mask, out HitInfo hit)
        where TFilter : struct, IHitFilter;

    IInteractiveCollider? FindClosestEnemyInSphere(GameState state, uint sourceTharnId, float radius);

    /// <param name="state">The state that teams and positions are read from.</param>
    /// <param name="sourceTharnId">The creature that looks.</param>
    /// <param name="sectorRadius">In world units.</param>
    /// <param name="sectorAngle">The full opening angle in degrees.</param>
    IInteractiveCollider? FindClosestEnemyInSector(GameState state, uint sourceTharnId, float sectorRadius, float sectorAngle);

    /// <summary>Valid until the next search.</summary>
    ReadOnlySpan<IInteractiveCollider> FindEnemiesInSphere(GameState state, uint sourceTharnId, float radius);

    ReadOnlySpan<IInteractiveCollider> FindEnemiesInSector(GameState state, uint sourceTharnId, float sectorRadius, float sectorAngle);
}

/// <summary>Chooses which hits of a ray count. A value type, so that each search is compiled for its filter.</summary>
public interface IHitFilter
{
    void Init(GameState state, uint ownerId);

    bool Accept(GameState state, uint ownerId, in HitInfo hit);
}

public interface ITeamFilter
{
    void Init(GameState state, uint sourceId);

    bool Accept(uint targetId);
}

public interface IDistanceFilter
{
    void Init(Vector3 origin);

    bool Accept(Vector3 point);
}
