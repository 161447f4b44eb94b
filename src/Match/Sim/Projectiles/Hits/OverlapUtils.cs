using Tharn.Common.WorldState;
using Tharn.Sim;
using Tharn.Sim.Physics;

namespace Tharn.Common.Projectiles;

/// <summary>One enemy inside an area.</summary>
/// <param name="SourceId">The attacking avatar.</param>
/// <param name="DamageTargetId">The entity to hurt: the creature or object, or the weak spot that was touched first.</param>
/// <param name="MainTargetId">The creature or object that the hit counts for.</param>
/// <param name="IsTharn">The hit object is part of a creature.</param>
public readonly record struct OverlapHit(uint SourceId, uint DamageTargetId, uint MainTargetId, bool IsTharn);

/// <summary>The enemies inside an area, each of them once.</summary>
public sealed class OverlapHitCollection
{
    private readonly List<OverlapHit> _hits = new(32);

    public int Count => _hits.Count;

    /// <summary>How many of them are creatures.</summary>
    public int TharnCount { get; private set; }

    public OverlapHit this[int index] => _hits[index];

    public List<OverlapHit>.Enumerator GetEnumerator() => _hits.GetEnumerator();

    internal void Add(OverlapHit hit)
    {
        _hits.Add(hit);
        if (hit.IsTharn) TharnCount++;
    }

    internal void Clear()
    {
        _hits.Clear();
        TharnCount = 0;
    }

    internal bool HasMainTarget(uint id)
    {
        foreach (var hit in _hits)
        {
            if (hit.MainTargetId == id) return true;
        }

        return false;
    }
}

/// <summary>
/// Finds whom an explosion, a flame or a cloud hurts. Each owner has its own: the collection that a search returns is filled again by the
/// next one.
/// </summary>
public sealed class OverlapUtils(ITharnWorld physics)
{
    private readonly OverlapHitCollection _targets = new();

    /// <param name="state">The present: whose objects are whose enemies is read here.</param>
    /// <param name="avatarId">The attacker.</param>
    /// <param name="position">The centre.</param>
    /// <param name="radius">The reach.</param>
    /// <param name="hitWeakSpots">A creature whose weak spot is found first is hurt there.</param>
    public OverlapHitCollection CollectUniqueTargetsInSphere(
        GameState state, uint avatarId, Vector3 position, float radius, bool hitWeakSpots) =>
        Collect(physics.OverlapSphere(position, radius, LayerIds.OverlapWeaponMask), state, avatarId, hitWeakSpots);

    /// <inheritdoc cref="CollectUniqueTargetsInSphere"/>
    public OverlapHitCollection CollectUniqueTargetsInCapsule(
        GameState state, uint avatarId, Vector3 point1, Vector3 point2, float radius, bool hitWeakSpots) =>
        Collect(physics.OverlapCapsule(point1, point2, radius, LayerIds.OverlapWeaponMask), state, avatarId, hitWeakSpots);

    internal OverlapHitCollection Collect(ReadOnlySpan<IGameplayObject> hits, GameState state, uint avatarId, bool hitWeakSpots)
    {
        _targets.Clear();
        if (hits.IsEmpty || state.WorldState.TeamRef[avatarId] is not { } attackerTeam) return _targets;

        foreach (var hit in hits)
        {
            var targetId = hit.EntityId;
            if (targetId == 0 || !IsEnemy(state.WorldState.TeamRef[targetId], attackerTeam.TeamId)) continue;

            var mainTargetId = targetId;
            if (hit.Type == GameObjectType.TharnWeakSpot)
            {
                if (state.WorldState.TharnWeakSpot[targetId] is not { } weakSpot) continue;

                mainTargetId = weakSpot.AvatarId;
                if (!hitWeakSpots) targetId = mainTargetId;
            }

            if (!_targets.HasMainTarget(mainTargetId)) _targets.Add(new OverlapHit(avatarId, targetId, mainTargetId, hit.Type.IsTharn()));
        }

        return _targets;
    }

    /// <summary>Team 0 is nobody's enemy.</summary>
    internal static bool IsEnemy(TeamRef? team, uint ownTeamId) => team is not null && team.TeamId != 0 && team.TeamId != ownTeamId;
}
