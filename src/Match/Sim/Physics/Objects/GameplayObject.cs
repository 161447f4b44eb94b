using Engine;
using Engine.Physics;

namespace Tharn.Sim.Physics.Objects;

/// <summary>Base of the components that tell what a collider belongs to. They sit on the collider's own object.</summary>
public abstract class GameplayObject : Component, IGameplayObject
{
    public int Index { get; set; }

    public virtual int Layer => SceneObject.Layer;

    public GameObjectType Type { get; protected set; }

    public virtual uint EntityId { get; set; }

    public bool IsAlive => !IsDestroyed;

    /// <summary>The colliders on and below the object, for what moves.</summary>
    internal PhysicsBody? PhysicsBody { get; private set; }

    /// <summary>Handed out by its pool and not taken back since.</summary>
    internal bool IsTaken { get; set; }

    /// <summary>Forgets whom it stood for.</summary>
    public virtual void Clear() => EntityId = 0;

    protected static void ClearAll(IReadOnlyList<GameplayObject> objects)
    {
        for (var i = 0; i < objects.Count; i++) objects[i].Clear();
    }

    protected internal static void IndexAll(IReadOnlyList<GameplayObject> objects)
    {
        for (var i = 0; i < objects.Count; i++) objects[i].Index = i;
    }

    internal void CreatePhysicsBody() => PhysicsBody = ScenePhysics.CreateBody(SceneObject, FindOwner);

    /// <summary>What a query answers for a collider: the gameplay object beside it, or none for plain geometry.</summary>
    internal static object? FindOwner(Collider collider) => collider.GetComponent<IGameplayObject>();

    protected void Place(Vector3 position, Quaternion rotation)
    {
        Transform.SetPositionAndRotation(position, rotation);
        PhysicsBody?.Place(position, rotation);
    }
}
