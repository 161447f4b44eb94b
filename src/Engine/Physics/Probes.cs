/*
 * Each probe gives PhysicsWorld.Overlap its world bounds for the coarse search, then answers exact
 * touch tests. For a moving body the probe is first copied into that body's space, where the
 * collider shapes are; map shapes and triangles are tested with the world probe.
 */
using System.Numerics;

namespace Engine.Physics;

/// <summary>The shape that an overlap query asks about.</summary>
internal interface IProbe<out TSelf>
{
    /// <summary>
    /// Must enclose the whole probe, or the search misses colliders.
    /// </summary>
    Bounds Bounds { get; }

    TSelf InSpaceOf(PhysicsBody body);

    bool Touches(in ColliderShape shape);

    bool Touches(in Triangle triangle);
}

internal readonly struct SphereProbe(Vector3 center, float radius) : IProbe<SphereProbe>
{
    public Bounds Bounds => Bounds.Around(center, new Vector3(radius));

    public SphereProbe InSpaceOf(PhysicsBody body) => new(body.ToLocal(center), radius);

    public bool Touches(in ColliderShape shape) => shape.OverlapsSphere(center, radius);

    /// <summary>
    /// Squares are compared to save the root, and bare contact counts as touching.
    /// </summary>
    public bool Touches(in Triangle triangle) => Vector3.DistanceSquared(center, Distances.OnTriangle(center, triangle)) <= radius * radius;
}

internal readonly struct CapsuleProbe(Vector3 end0, Vector3 end1, float radius) : IProbe<CapsuleProbe>
{
    public Bounds Bounds => Bounds.Of(end0, end1).Grow(radius);

    public CapsuleProbe InSpaceOf(PhysicsBody body) => new(body.ToLocal(end0), body.ToLocal(end1), radius);

    public bool Touches(in ColliderShape shape) => shape.OverlapsCapsule(end0, end1, radius);

    /// <summary>
    /// The distance is squared, hence the squared radius.
    /// </summary>
    public bool Touches(in Triangle triangle) => Distances.SegmentToTriangle(end0, end1, triangle, out _, out _) <= radius * radius;
}

internal readonly struct BoxProbe(ColliderShape box) : IProbe<BoxProbe>
{
    public Bounds Bounds => box.Bounds;

    public BoxProbe InSpaceOf(PhysicsBody body)
    {
        // Changes a copy, so the world probe stays usable for the next body.
        var local = box;
        // The conjugate of a unit quaternion is its inverse, so this undoes the body's rotation.
        var back = Quaternion.Conjugate(body.Rotation);
        local.Center = body.ToLocal(box.Center);
        local.X = Vector3.Transform(box.X, back);
        local.Y = Vector3.Transform(box.Y, back);
        local.Z = Vector3.Transform(box.Z, back);
        return new BoxProbe(local);
    }

    public bool Touches(in ColliderShape shape) => shape.OverlapsBox(box);

    public bool Touches(in Triangle triangle) => Distances.BoxTouches(box, triangle);
}
