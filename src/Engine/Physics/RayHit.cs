using System.Numerics;

namespace Engine.Physics;

/// <summary>Where a ray or a thrown ball met a collider.</summary>
public struct RayHit
{
    public Vector3 Point;

    /// <summary>Of the surface, facing the origin of the ray.</summary>
    public Vector3 Normal;

    public float Distance;

    /// <summary>The ray met the inner side of a mesh: it began within what the mesh surrounds, such as under the ground.</summary>
    public bool IsFromWithin;

    /// <summary>Whatever the collider was given as its owner; null for plain geometry.</summary>
    public object? Owner;

    /// <summary>Bodies first, then the map, each in the order in which they were added: so equal distances have a fixed order.</summary>
    internal int Order;
}
