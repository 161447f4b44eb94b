using Engine;
using Engine.Physics;

namespace Tharn.Sim.Physics.Objects;

/// <summary>Where a team comes into the fight and heals.</summary>
public sealed class SpawnZone : GameplayObject, ISpawnZone
{
    public OverlapShapeBehaviour? HealTrigger;
    public Transform[] SpawnPoints = [];

    public IReadOnlyList<ITransform> SpawnPositions { get; private set; } = [];

    IOverlapShape? ISpawnZone.HealTrigger => HealTrigger;

    protected override void OnCreated()
    {
        Type = GameObjectType.SpawnZone;
        SpawnPositions = GlobalTransform.Wrap(SpawnPoints);
    }
}

/// <summary>Hides creatures that stand in it. Its look is the client's.</summary>
public sealed class Bush : GameplayObject, IBush
{
    public OverlapShapeBehaviour? EffectTrigger;

    [Authored]
    public int Size { get; set; }

    public Vector3 Position => Transform.Position;

    IOverlapShape? IBush.Trigger => EffectTrigger;

    protected override void OnCreated() => Type = GameObjectType.Bush;
}

/// <summary>Rises in two states and hurts who stands in it. Durations in seconds.</summary>
public sealed class DamageZone : GameplayObject, IDamageZone
{
    public OverlapShapeBehaviour? EffectTrigger;

    /// <summary>Seconds that the change from the first height to the second takes.</summary>
    public float Duration;

    [Authored]
    public float FirstStateDuration { get; set; }

    [Authored]
    public float SecondStateDuration { get; set; }

    [Authored]
    public float FirstStateHeight { get; set; }

    [Authored]
    public float SecondStateHeight { get; set; }

    [Authored]
    public float EffectsInterval { get; set; }

    public float Speed { get; private set; }

    public Vector3 Position
    {
        get => EffectTrigger?.Transform.LocalPosition ?? Vector3.Zero;
        set
        {
            if (EffectTrigger is not null)
            {
                EffectTrigger.Transform.LocalPosition = value;
            }
        }
    }

    IOverlapShape? IDamageZone.Trigger => EffectTrigger;

    protected override void OnCreated()
    {
        Type = GameObjectType.DamageZone;
        Speed = (SecondStateHeight - FirstStateHeight) / Numbers.ToInt32(Duration * GameState.Hz);
    }
}

/// <summary>Stands in the way until it is broken.</summary>
public sealed class DestructibleObject : GameplayObject, IDestructibleObject
{
    public Collider? Geometry;
    public OverlapShapeBehaviour? EffectTrigger;

    [Authored]
    public float MaxHp { get; set; }

    [Authored]
    public int Size { get; set; }

    [Authored]
    public float RestoreTime { get; set; }

    [Authored]
    public DestructibleState StartState { get; set; }

    public Vector3 Position => Transform.Position;

    IOverlapShape? IDestructibleObject.Trigger => EffectTrigger;

    public void GeometrySetActive(bool isActive)
    {
        if (Geometry is not null)
        {
            Geometry.SceneObject.Active = isActive;
        }
    }

    protected override void OnCreated() => Type = GameObjectType.DestructibleObject;
}

/// <summary>The round area around a team's spawn. Its walls and lights are the client's.</summary>
public sealed class SafeZone : GameplayObject, ISafeZone
{
    private Vector3? _position;

    [Authored]
    public float Radius { get; set; } = 55f;

    public Vector3 Position => _position ??= Transform.Position;

    /// <summary>Height does not matter; the rim belongs to the zone.</summary>
    public bool Contains(Vector3 point) => Vectors.HorizontalDistanceSquared(point, Position) <= Radius * Radius;
}

/// <summary>Marks a collider that shots meet as a wall nobody sees.</summary>
public sealed class InvisibleWall : GameplayObject
{
    protected override void OnCreated() => Type = GameObjectType.InvisibleWall;
}

/// <summary>Where bots pass their time. Durations in ticks.</summary>
public sealed class BotPatrolPoint : Component, IBotPatrolPoint
{
    private Vector3? _position;

    [Authored]
    public int MinPatrolDuration { get; set; } = 100;

    [Authored]
    public int MaxPatrolDuration { get; set; } = 200;

    [Authored]
    public float PatrolRadius { get; set; } = 30f;

    public Vector3 Position => _position ??= Transform.Position;
}
