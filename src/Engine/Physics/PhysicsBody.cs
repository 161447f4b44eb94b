/*
 * Groups colliders under one position and rotation and keeps a ball around them in world space,
 * made of Center and Reach, with the layers of the enabled ones in LayerBits. Place moves only the
 * centre of that ball. When a BodyCollider changes its layer, radius or enabled state, it updates
 * its own bit and then has its body run Refresh.
 */
using System.Numerics;

namespace Engine.Physics;

/// <summary>
/// Colliders that move together. They are kept in the body's own space and queries are turned into it, so moving a body costs
/// the same whatever it carries.
/// </summary>
public sealed class PhysicsBody
{
    private readonly BodyCollider[] _colliders;
    /// <summary>
    /// Fixed when the body is made. Later radius changes alter Reach, measured from this same
    /// point, so the ball still covers the shapes.
    /// </summary>
    private readonly Vector3 _localCenter;
    private Quaternion _rotation = Quaternion.Identity;
    private Vector3 _position;

    public PhysicsBody(params ReadOnlySpan<BodyCollider> colliders)
    {
        _colliders = colliders.ToArray();
        var bounds = _colliders.Length == 0 ? default : Bounds.Empty;
        foreach (var collider in _colliders)
        {
            bounds = bounds.Include(collider.Shape.Bounds);
            // The link through which a collider reports changes. It holds one body, so a collider
            // given to a second one no longer reports to the first.
            collider.Body = this;
        }

        _localCenter = bounds.Center;
        Refresh();
    }

    public ReadOnlySpan<BodyCollider> Colliders => _colliders;

    public Vector3 Position => _position;

    public Quaternion Rotation => _rotation;

    internal Vector3 Center { get; private set; }

    /// <summary>
    /// Disabled colliders count here too, though not in LayerBits. A ball of radius 1 whose centre
    /// is 2 away from the local centre needs a reach of 3.
    /// </summary>
    internal float Reach { get; private set; }

    internal int LayerBits { get; private set; }

    /// <summary>
    /// Reach stays as it is, because turning and moving don't change distances from the centre. The
    /// rotation must have unit length, since ToLocal undoes it with the conjugate.
    /// </summary>
    public void Place(Vector3 position, Quaternion rotation)
    {
        _position = position;
        _rotation = rotation;
        Center = position + Vector3.Transform(_localCenter, rotation);
    }

    public Vector3 ToLocal(Vector3 point) => Vector3.Transform(point - _position, Quaternion.Conjugate(_rotation));

    public Vector3 ToWorld(Vector3 local) => Vector3.Transform(local, _rotation) + _position;

    internal void Refresh()
    {
        Reach = 0f;
        LayerBits = 0;
        foreach (var collider in _colliders)
        {
            Reach = MathF.Max(Reach, Vector3.Distance(collider.Shape.Center, _localCenter) + collider.Shape.Reach);
            LayerBits |= collider.LayerBit;
        }

        Center = ToWorld(_localCenter);
    }
}

/// <summary>One collider of a body, placed relative to it.</summary>
public sealed class BodyCollider(ColliderShape shape, int layer, bool isTrigger = false, object? owner = null)
{
    private int _layer = layer;
    private bool _enabled = true;
    private ColliderShape _shape = shape;

    public object? Owner { get; set; } = owner;

    public bool IsTrigger { get; } = isTrigger;

    public PhysicsBody? Body { get; internal set; }

    /// <summary>
    /// Zero while disabled, which keeps the collider out of the body's LayerBits. Layers run from 0
    /// to 31; a shift by 32 would wrap round to layer 0.
    /// </summary>
    internal int LayerBit { get; private set; } = 1 << layer;

    public ref readonly ColliderShape Shape => ref _shape;

    public int Layer
    {
        get => _layer;
        set
        {
            _layer = value;
            Change();
        }
    }

    public bool Enabled
    {
        get => _enabled;
        set
        {
            _enabled = value;
            Change();
        }
    }

    public void SetRadius(float radius)
    {
        if (_shape.Radius == radius) return;

        _shape.Radius = radius;
        Change();
    }

    public Vector3 ClosestPoint(Vector3 point)
    {
        // Without a body, the point is taken to be in the shape's own outer space.
        if (Body is null) return _shape.ClosestPoint(point);

        var local = Body.ToLocal(point);
        var closest = _shape.ClosestPoint(local);
        // An unchanged point means inside, and the caller's own value is returned without the
        // rounding of the way back.
        return closest == local ? point : Body.ToWorld(closest);
    }

    private void Change()
    {
        // Set before Refresh, which reads it to gather the body's layers.
        LayerBit = _enabled ? 1 << _layer : 0;
        Body?.Refresh();
    }
}
