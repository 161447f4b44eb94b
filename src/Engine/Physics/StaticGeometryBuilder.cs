using System.Numerics;

namespace Engine.Physics;

/// <summary>Collects the colliders of a map in authored order. The number that each call returns names the collider in a world.</summary>
public sealed class StaticGeometryBuilder
{
    private readonly List<StaticCollider> _colliders = [];
    private readonly List<Triangle> _triangles = [];
    private readonly List<Primitive> _primitives = [];

    public int Add(in ColliderShape shape, int layer, bool isTrigger = false)
    {
        _primitives.Add(new Primitive(_colliders.Count, -1));
        _colliders.Add(new StaticCollider(shape, layer, isTrigger));
        return _colliders.Count - 1;
    }

    /// <summary>Three indices make a triangle. Triangles without an area are dropped.</summary>
    public int AddMesh(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> indices, in Matrix4x4 placement, int layer, bool isTrigger = false)
    {
        for (var i = 0; i + 2 < indices.Length; i += 3)
        {
            var triangle = new Triangle(
                Vector3.Transform(vertices[indices[i]], placement),
                Vector3.Transform(vertices[indices[i + 1]], placement),
                Vector3.Transform(vertices[indices[i + 2]], placement));
            if (Vector3.Cross(triangle.B - triangle.A, triangle.C - triangle.A).LengthSquared() < 1e-12f) continue;

            _primitives.Add(new Primitive(_colliders.Count, _triangles.Count));
            _triangles.Add(triangle);
        }

        _colliders.Add(new StaticCollider(default, layer, isTrigger));
        return _colliders.Count - 1;
    }

    public StaticGeometry Build() => new([.. _colliders], [.. _triangles], [.. _primitives]);
}
