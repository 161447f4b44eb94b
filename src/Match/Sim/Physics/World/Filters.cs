/*
 * Decides which candidates a search keeps, as structs that the searches take as type parameters.
 * Hit filters judge the sorted hits of a ray; team and distance filters judge creatures found by
 * an overlap. A search creates its filter with default, calls Init once and then Accept for each
 * candidate, so what Init stores holds for that search only.
 */
namespace Tharn.Sim.Physics;

public struct AcceptAll : IHitFilter
{
    public readonly void Init(GameState state, uint ownerId)
    {
    }

    public readonly bool Accept(GameState state, uint ownerId, in HitInfo hit) => true;
}

/// <summary>Passes through summons that let shots through.</summary>
public struct IgnoreSummons : IHitFilter
{
    public readonly void Init(GameState state, uint ownerId)
    {
    }

    /// <summary>
    /// Hits without an object pass. The cast needs every object of type Summon to be an
    /// ISummonBody.
    /// </summary>
    public readonly bool Accept(GameState state, uint ownerId, in HitInfo hit) =>
        hit.GameplayObject is not { Type: GameObjectType.Summon } || !((ISummonBody)hit.GameplayObject).IgnoreRaycast;
}

/// <summary>Passes through such summons of the owner's own team only.</summary>
public struct IgnoreAlliedSummons : IHitFilter
{
    private uint _ownerTeamId;

    public void Init(GameState state, uint ownerId) => _ownerTeamId = state.WorldState.TeamRef[ownerId]?.TeamId ?? 0;

    /// <summary>
    /// A summon without a team compares null with the owner's number, counts as foreign and stops
    /// the ray.
    /// </summary>
    public readonly bool Accept(GameState state, uint ownerId, in HitInfo hit) =>
        hit.GameplayObject is not { Type: GameObjectType.Summon } summon || !((ISummonBody)summon).IgnoreRaycast
        || state.WorldState.TeamRef[summon.EntityId]?.TeamId != _ownerTeamId;
}

public struct OnlyEnemiesFilter : ITeamFilter
{
    private GameState _gs;
    private uint _teamId;

    public void Init(GameState state, uint sourceId)
    {
        _gs = state;
        // A source without a team gets a number meant to match nobody, so creatures of other team
        // numbers are its enemies.
        _teamId = state.WorldState.TeamRef[sourceId]?.TeamId ?? uint.MaxValue;
    }

    public readonly bool Accept(uint targetId) => _gs.WorldState.TeamRef[targetId] is { } team && team.TeamId != _teamId;
}

public struct AnyDistanceFilter : IDistanceFilter
{
    public readonly void Init(Vector3 origin)
    {
    }

    public readonly bool Accept(Vector3 point) => true;
}

/// <summary>Accepts what is nearer than all that it accepted before.</summary>
public struct MinDistanceFilter : IDistanceFilter
{
    private Vector3 _origin;
    private float _sqrDistance;

    public void Init(Vector3 origin)
    {
        _origin = origin;
        _sqrDistance = float.MaxValue;
    }

    /// <summary>
    /// Changes the filter, so one search must use the same copy throughout. An equal distance is
    /// refused, which lets the first of two equals win.
    /// </summary>
    public bool Accept(Vector3 point)
    {
        var squared = Vector3.DistanceSquared(point, _origin);
        if (squared >= _sqrDistance) return false;

        _sqrDistance = squared;
        return true;
    }
}
