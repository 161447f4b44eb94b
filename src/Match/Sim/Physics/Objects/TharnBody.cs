using Engine;
using Engine.Physics;

namespace Tharn.Sim.Physics.Objects;

/// <summary>
/// A creature, on the root of its template together with its main collider. This half is what the simulation needs; templates that
/// are drawn carry the same component with its other half.
/// </summary>
public sealed partial class TharnBody : GameplayObject, ITharnBody, IInteractiveCollider
{
    private CharacterShape _walker;
    private Vector3 _position;
    private Quaternion _rotation = Quaternion.Identity;

    public CharacterController? Controller;
    public TargetBehaviour? TargetingCollider;
    public Collider? MainCollider;

    /// <summary>Their order is the weak-spot index of rule book and world state.</summary>
    public TharnWeakSpot[] WeakSpots = [];
    public TharnBodyPart[] BodyParts = [];

    /// <summary>What weapon frames are attached to.</summary>
    public Transform?[] GunBones = new Transform?[3];

    /// <summary>The middle of the body.</summary>
    public Transform? Center;
    public float Height;

    public IReadOnlyList<IMountPoint> MountPoints { get; private set; } = [];

    /// <summary>Set by the world that the body stands in.</summary>
    internal PhysicsWorld? World { get; set; }

    public Vector3 Position
    {
        get => _position;
        set
        {
            _position = value;
            Place(value, _rotation);
        }
    }

    public Quaternion Rotation
    {
        get => _rotation;
        set
        {
            _rotation = value;
            Place(_position, value);
        }
    }

    ITharnTarget? ITharnBody.Target => TargetingCollider;

    IReadOnlyList<ITharnBodyPart> ITharnBody.BodyParts => BodyParts;

    IReadOnlyList<ITharnWeakSpot> ITharnBody.WeakSpots => WeakSpots;

    float ITharnBody.Height => Height;

    Vector3 IInteractiveCollider.Center => Center is null ? _position : Center.Position;

    public override void Clear()
    {
        base.Clear();
        Index = -1;
        ClearAll(BodyParts);
        ClearAll(WeakSpots);
    }

    public MovementResult Move(Vector3 velocity)
    {
        var move = TryMove(_position, velocity);
        Position = move.Position;
        return move;
    }

    public MovementResult TryMove(Vector3 from, Vector3 velocity)
    {
        if (World is null || Controller is null) return new MovementResult(false, from);

        var move = World.Move(_walker, LayerIds.WalkMask, from, velocity);
        return new MovementResult(move.IsGrounded, move.Position);
    }

    public Vector3 GetClosestPointTo(Vector3 point) => MainCollider?.ClosestPoint(point) ?? _position;

    public Transform? GetByFrameBoneIndex(int index) => GunBones[index];

    public void SetMountPoints(IReadOnlyList<IMountPoint> mountPoints) => MountPoints = mountPoints;

    protected override void OnCreated()
    {
        Type = GameObjectType.Tharn;
        if (Controller is not null)
        {
            _walker = Controller.Shape;
            if (Controller.SceneObject != SceneObject) Controller.SceneObject.Layer = LayerIds.Movement;
        }

        IndexAll(WeakSpots);
        IndexAll(BodyParts);
        foreach (var weakSpot in WeakSpots)
        {
            if (weakSpot.Target is not null) TargetingCollider?.AddChild(weakSpot.Target);
        }
    }
}

/// <summary>A part of a creature that shots hit.</summary>
public sealed class TharnBodyPart : GameplayObject, ITharnBodyPart
{
    /// <summary>The weak spots that lie on this part.</summary>
    public List<TharnWeakSpot> RelatedWeakSpots = [];

    public ITharnWeakSpot? GetWeakSpot(Vector3 point)
    {
        foreach (var weakSpot in RelatedWeakSpots)
        {
            if (weakSpot.Contains(point)) return weakSpot;
        }

        return null;
    }

    protected override void OnCreated() => Type = GameObjectType.TharnBodyPart;
}

/// <summary>A place on a creature where hits count more.</summary>
public sealed class TharnWeakSpot : GameplayObject, ITharnWeakSpot
{
    public TargetBehaviour? Target;
    public Collider? TriggerVolume;

    /// <summary>Where the weak spot faces, for its display.</summary>
    public Vector3 Orientation;
    public float MaxAngle = 90f;

    /// <summary>The key of its health and damage settings in the catalog.</summary>
    public string CatalogSettingsTag = "Default";

    ITharnTarget? ITharnWeakSpot.Target => Target;

    public bool Contains(Vector3 point) => TriggerVolume is not null && Vectors.AreSame(point, TriggerVolume.ClosestPoint(point));

    /// <summary>Before the colliders join a body: only then can one still become a trigger.</summary>
    protected override void OnLoaded()
    {
        if (TriggerVolume is not null) TriggerVolume.IsTrigger = true;
    }

    protected override void OnCreated() => Type = GameObjectType.TharnWeakSpot;
}
