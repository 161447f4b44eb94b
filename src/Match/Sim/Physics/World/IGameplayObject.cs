namespace Tharn.Sim.Physics;

/// <summary>What a collider belongs to: the way from a hit back to the world state.</summary>
public interface IGameplayObject
{
    /// <summary>The place in the list that the object belongs to, such as the towers of the map.</summary>
    int Index { get; }

    int Layer { get; }

    GameObjectType Type { get; }

    /// <summary>The entity of the world state that it stands for; 0 for none.</summary>
    uint EntityId { get; set; }

    bool IsAlive { get; }
}

/// <summary>A gameplay object that abilities search for by distance.</summary>
public interface IInteractiveCollider : IGameplayObject
{
    Vector3 Center { get; }

    /// <summary>The point itself when it lies inside.</summary>
    Vector3 GetClosestPointTo(Vector3 point);
}
