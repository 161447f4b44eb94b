using System.Numerics;

namespace Engine.Physics;

/// <summary>
/// The solid part of a scene object. Size and place are read once, when <see cref="ScenePhysics"/> takes the object into a physics
/// world; from then on the collider follows its body, its layer and whether it is enabled.
/// </summary>
public abstract class Collider : Component
{
    private BodyCollider? _part;
    private PhysicsWorld? _world;
    private int _number;

    /// <summary>Relative to the object.</summary>
    public Vector3 Center;

    /// <summary>A further layer on which a map's collider is found; negative for none.</summary>
    public int SecondLayer = -1;

    /// <summary>Answers only queries that ask for triggers, and stands in nobody's way.</summary>
    public bool IsTrigger;

    /// <summary>The nearest point of the shape; the given point itself when it lies inside.</summary>
    public Vector3 ClosestPoint(Vector3 point) => _part?.ClosestPoint(point) ?? GetShape().ClosestPoint(point);

    private int LayerMask => (1 << SceneObject.Layer) | (SecondLayer < 0 ? 0 : 1 << SecondLayer);

    /// <summary>Call after the object moved to another layer.</summary>
    public void LayerChanged()
    {
        if (_part is not null) _part.Layer = SceneObject.Layer;
        else if (IsActiveAndEnabled) _world?.SetLayers(_number, LayerMask);
    }

    protected override void OnEnabled() => SetActive(true);

    protected override void OnDisabled() => SetActive(false);

    /// <summary>The shape where it stands in the world now.</summary>
    internal abstract ColliderShape GetShape();

    internal virtual int AddTo(StaticGeometryBuilder builder) => builder.Add(GetShape(), SceneObject.Layer, IsTrigger);

    internal BodyCollider JoinBody(Vector3 position, Quaternion rotation, object? owner)
    {
        var shape = GetShape();
        var back = Quaternion.Conjugate(rotation);
        shape.Center = Vector3.Transform(shape.Center - position, back);
        shape.X = Vector3.Transform(shape.X, back);
        shape.Y = Vector3.Transform(shape.Y, back);
        shape.Z = Vector3.Transform(shape.Z, back);
        return _part = new BodyCollider(shape, SceneObject.Layer, IsTrigger, owner) { Enabled = IsActiveAndEnabled };
    }

    internal void JoinWorld(PhysicsWorld world, int number)
    {
        _world = world;
        _number = number;
        SetActive(IsActiveAndEnabled);
    }

    /// <summary>Call after a measure changed that the shape is made of.</summary>
    protected void RadiusChanged()
    {
        if (_part is not null) _part.SetRadius(GetShape().Radius);
    }

    private void SetActive(bool isActive)
    {
        if (_part is not null)
        {
            _part.Enabled = isActive;
        }
        else if (_world is not null)
        {
            _world.SetActive(_number, isActive);
            if (isActive) _world.SetLayers(_number, LayerMask);
        }
    }
}

public sealed class BoxCollider : Collider
{
    public Vector3 Size = Vector3.One;

    internal override ColliderShape GetShape() =>
        ColliderShape.Box(Transform.TransformPoint(Center), Transform.Rotation, Size * Transform.WorldScale * 0.5f);
}

public sealed class SphereCollider : Collider
{
    private float _radius = 0.5f;

    [Authored]
    public float Radius
    {
        get => _radius;
        set
        {
            if (_radius == value) return;
            _radius = value;
            RadiusChanged();
        }
    }

    internal override ColliderShape GetShape()
    {
        var scale = Vector3.Abs(Transform.WorldScale);
        return ColliderShape.Sphere(Transform.TransformPoint(Center), _radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z)));
    }
}

/// <summary>Stands upright; turn the object to lay it down. The height includes both round ends.</summary>
public sealed class CapsuleCollider : Collider
{
    public float Radius = 0.5f;
    public float Height = 2f;

    internal override ColliderShape GetShape()
    {
        var scale = Vector3.Abs(Transform.WorldScale);
        return ColliderShape.Capsule(
            Transform.TransformPoint(Center), Transform.Rotation, Radius * MathF.Max(scale.X, scale.Z), Height * scale.Y);
    }
}

/// <summary>The triangles of a mesh, for what never moves. Nothing is inside a mesh: it is only a skin.</summary>
public sealed class MeshCollider : Collider
{
    public Mesh? Mesh;

    internal override ColliderShape GetShape() =>
        throw new InvalidOperationException($"The mesh collider on \"{Name}\" can't move: bodies carry boxes, balls and capsules.");

    internal override int AddTo(StaticGeometryBuilder builder) => builder.AddMesh(
        Mesh?.Positions, Mesh?.Triangles, Matrix4x4.CreateTranslation(Center) * Transform.LocalToWorld, SceneObject.Layer, IsTrigger);
}
