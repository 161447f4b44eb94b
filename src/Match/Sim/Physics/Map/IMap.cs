namespace Tharn.Sim.Physics;

/// <summary>The things of a map that the rules know. Their order is the index by which rule book and world state name them.</summary>
public interface IMap
{
    IReadOnlyList<ICaptureTower> Towers { get; }

    /// <summary>One for each team, in team order.</summary>
    IReadOnlyList<ISpawnZone> SpawnZones { get; }

    IReadOnlyList<IBush> Bushes { get; }

    IReadOnlyList<IDamageZone> DamageZones { get; }

    IReadOnlyList<IDestructibleObject> DestructibleObjects { get; }

    IReadOnlyList<ISafeZone> SafeZones { get; }

    IReadOnlyList<IBotPatrolPoint> SimplePatrolPoints { get; }

    IReadOnlyList<IBotPatrolPoint> SniperPatrolPoints { get; }

    float ArtilleryCameraHeight { get; }
}

/// <summary>A place in the world that is read anew at every call.</summary>
public interface ITransform
{
    Vector3 Position { get; }

    Quaternion Rotation { get; }
}

public interface ICaptureTower : IGameplayObject
{
    /// <summary>The letter that players know the tower by.</summary>
    char Tag { get; }

    Vector3 Position { get; }

    Vector3 TowerCenter { get; }

    IReadOnlyList<ITowerWeakSpot> WeakSpots { get; }

    IReadOnlyList<ITowerBodyPart> BodyParts { get; }

    IReadOnlyList<ITransform> Team1SpawnPoints { get; }

    IReadOnlyList<ITransform> Team2SpawnPoints { get; }

    ITharnTarget? Target { get; }

    /// <summary>Who stands inside takes part in the capture.</summary>
    IOverlapShape? Trigger { get; }

    bool NotReachableTillDamageZoneIsActive { get; }
}

public interface ITowerWeakSpot : IGameplayObject
{
    ITharnTarget? Target { get; }
}

public interface ITowerBodyPart : IGameplayObject;

public interface ISpawnZone : IGameplayObject
{
    IOverlapShape? HealTrigger { get; }

    IReadOnlyList<ITransform> SpawnPositions { get; }
}

public interface IBush : IGameplayObject
{
    IOverlapShape? Trigger { get; }

    Vector3 Position { get; }

    /// <summary>The largest size class of creature that it hides.</summary>
    int Size { get; }
}

public interface IDamageZone : IGameplayObject
{
    IOverlapShape? Trigger { get; }

    /// <summary>Of the trigger, relative to the zone.</summary>
    Vector3 Position { get; set; }

    float FirstStateDuration { get; }

    float SecondStateDuration { get; }

    float FirstStateHeight { get; }

    float SecondStateHeight { get; }

    /// <summary>Change of height in each tick.</summary>
    float Speed { get; }

    float EffectsInterval { get; }
}

public enum DestructibleState
{
    Normal = 0,
    Restored = 1,
    NotInit = 2,
}

public interface IDestructibleObject : IGameplayObject
{
    IOverlapShape? Trigger { get; }

    Vector3 Position { get; }

    DestructibleState StartState { get; }

    float RestoreTime { get; }

    float MaxHp { get; }

    int Size { get; }

    /// <summary>Whether the object stands in the way.</summary>
    void GeometrySetActive(bool isActive);
}

/// <summary>The round area around a team's spawn.</summary>
public interface ISafeZone : IGameplayObject
{
    Vector3 Position { get; }

    float Radius { get; }
}

public enum SafeZonePresentState
{
    OffZone = 0,
    InZone = 1,
    EnterZone = 2,
    ExitZone = 3,
}

/// <summary>The look of a safe zone: a component of the client's on the zone's object or below it.</summary>
public interface ISafeZoneEffects
{
    void Init(bool isAlly);

    void OnChangeDistance(float distance);

    void OnEnterZone(ITharnBody body);

    void OnExitZone(ITharnBody body);
}

/// <summary>Where bots pass their time. Durations in ticks.</summary>
public interface IBotPatrolPoint
{
    int MinPatrolDuration { get; }

    int MaxPatrolDuration { get; }

    float PatrolRadius { get; }

    Vector3 Position { get; }
}
