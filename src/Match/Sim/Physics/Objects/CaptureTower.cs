/*
 * Ties a capture zone to the tower model that stands in it and answers for both. Creation sets the
 * type, wraps the authored spawn transforms and numbers the tower's weak spots and body parts; the
 * index of the capture tower itself comes from the map. Without a tower model the part lists are
 * empty, the target is null and the tower's centre falls back to the zone's own position.
 */
using Engine;

namespace Tharn.Sim.Physics.Objects;

/// <summary>A place to capture: its zone, its tower, and where each team may spawn while it holds it.</summary>
public sealed class CaptureTower : GameplayObject, ICaptureTower
{
    [Authored]
    private Transform[] _spawnPointsTeam1 = [];

    [Authored]
    private Transform[] _spawnPointsTeam2 = [];

    [Authored]
    public char Tag { get; set; }

    public Tower? Tower;

    [Authored]
    public bool NotReachableTillDamageZoneIsActive { get; set; }

    public OverlapShapeBehaviour? Trigger;

    public Vector3 Position => Transform.Position;

    public Vector3 TowerCenter => Tower?.Transform.Position ?? Position;

    public IReadOnlyList<ITowerWeakSpot> WeakSpots => Tower?.WeakSpots ?? [];

    public IReadOnlyList<ITowerBodyPart> BodyParts => Tower?.BodyParts ?? [];

    public IReadOnlyList<ITransform> Team1SpawnPoints { get; private set; } = [];

    public IReadOnlyList<ITransform> Team2SpawnPoints { get; private set; } = [];

    public ITharnTarget? Target => Tower?.TargetingCollider;

    IOverlapShape? ICaptureTower.Trigger => Trigger;

    /// <summary>
    /// Weak spots and body parts carry entity ids of their own, so they are reset along with the
    /// zone's. Indices stay, as they follow from the arrays.
    /// </summary>
    public override void Clear()
    {
        base.Clear();
        if (Tower is not null)
        {
            ClearAll(Tower.WeakSpots);
            ClearAll(Tower.BodyParts);
        }
    }

    /// <summary>For maps that are built in code.</summary>
    public void SetSpawnPoints(Transform[] team1, Transform[] team2)
    {
        (_spawnPointsTeam1, _spawnPointsTeam2) = (team1, team2);
        (Team1SpawnPoints, Team2SpawnPoints) = (GlobalTransform.Wrap(team1), GlobalTransform.Wrap(team2));
    }

    protected override void OnCreated()
    {
        Type = GameObjectType.Tower;
        // Until this call the public spawn lists are empty, whatever was authored.
        SetSpawnPoints(_spawnPointsTeam1, _spawnPointsTeam2);
        if (Tower is not null)
        {
            // A part's index is its place in the array: three weak spots get 0, 1 and 2. Tower has
            // to be set before this runs, or its parts go unnumbered.
            IndexAll(Tower.WeakSpots);
            IndexAll(Tower.BodyParts);
        }
    }
}

/// <summary>The model that stands at a capture point.</summary>
public sealed class Tower : Component
{
    /// <summary>Outside the tower's own colliders: within them it would never be in sight.</summary>
    public TargetBehaviour? TargetingCollider;
    public TowerWeakSpot[] WeakSpots = [];
    public TowerBodyPart[] BodyParts = [];
}

public sealed class TowerBodyPart : GameplayObject, ITowerBodyPart
{
    protected override void OnCreated() => Type = GameObjectType.TowerBodyPart;
}

public sealed class TowerWeakSpot : GameplayObject, ITowerWeakSpot
{
    public TargetBehaviour? TargetingCollider;

    public ITharnTarget? Target => TargetingCollider;

    protected override void OnCreated() => Type = GameObjectType.TowerWeakSpot;
}
