/*
 * Asks the physics world what lies within a box, capsule or sphere placed on a map object. Each
 * shape works out its scaled size once in OnCreated, and Overlap passes that with the current
 * position, the caller's layer mask and the caller's result span. Changing a size or scale after
 * creation therefore has no effect on queries.
 */
using Engine;
using Engine.Physics;

namespace Tharn.Sim.Physics.Objects;

/// <summary>
/// An area authored on a map object. Its size is taken when the object comes to life, its place is read at every query.
/// </summary>
public abstract class OverlapShapeBehaviour : Component, IOverlapShape
{
    public abstract int Overlap(PhysicsWorld physics, int layerMask, Span<object> results);
}

public sealed class BoxOverlap : OverlapShapeBehaviour
{
    private Vector3 _scaledHalfExtents;

    public Vector3 Size = Vector3.One;

    public override int Overlap(PhysicsWorld physics, int layerMask, Span<object> results) =>
        physics.OverlapBox(Transform.Position, _scaledHalfExtents, Transform.Rotation, layerMask, false, results);

    /// <summary>
    /// The query takes half extents: a Size of (4, 2, 6) at scale 1 gives (2, 1, 3).
    /// </summary>
    protected override void OnCreated() => _scaledHalfExtents = Transform.WorldScale * Size * 0.5f;
}

public sealed class CapsuleOverlap : OverlapShapeBehaviour
{
    private Vector3 _scaledOffset;
    private float _scaledRadius;

    public float Radius = 1f;

    /// <summary>Between the centres of the round ends.</summary>
    public float Height = 3f;

    public override int Overlap(PhysicsWorld physics, int layerMask, Span<object> results)
    {
        var position = Transform.Position;
        return physics.OverlapCapsule(position + _scaledOffset, position - _scaledOffset, _scaledRadius, layerMask, false, results);
    }

    protected override void OnCreated()
    {
        var scale = Transform.WorldScale;
        // Half the height along the object's own up axis: Height 3 at scale 2 puts the centres 3
        // to either side of the position.
        _scaledOffset = Vector3.Transform(new Vector3(0f, scale.Y * Height * 0.5f, 0f), Transform.Rotation);
        // Y already stretches the length, so only X and Z widen it: radius 1 at scale (2, 5, 3)
        // gives 3.
        _scaledRadius = Radius * MathF.Max(scale.X, scale.Z);
    }
}

public sealed class SphereOverlap : OverlapShapeBehaviour
{
    private float _scaledRadius;

    public float Radius = 1f;

    public override int Overlap(PhysicsWorld physics, int layerMask, Span<object> results) =>
        physics.OverlapSphere(Transform.Position, _scaledRadius, layerMask, false, results);

    protected override void OnCreated()
    {
        var scale = Transform.WorldScale;
        // One radius has to serve three axes, so the largest scale wins: radius 0.5 at scale (1,
        // 4, 2) gives 2.
        _scaledRadius = Radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z));
    }
}
