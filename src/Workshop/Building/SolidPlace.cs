using Engine;
using Engine.Physics;

namespace Workshop;

/// <summary>
/// Writes the colliders of a map into its template and collects the same shapes for the baking of ways, so that both know the same
/// ground.
/// </summary>
internal sealed class SolidPlace(TemplatePart root)
{
    private readonly StaticGeometryBuilder _geometry = new();

    public TemplatePart Root => root;

    public StaticGeometry Build() => _geometry.Build();

    /// <param name="blocksCamera">It can't give way to the camera that follows a creature.</param>
    public TemplatePart AddMesh(
        TemplatePart parent, string name, string file, Mesh mesh, in MeshCopy copy, int layer = PhysicsLayers.Geometry,
        bool blocksCamera = false)
    {
        var yaw = MathF.Atan2(copy.Sine, copy.Cosine);
        _geometry.AddMesh(
            mesh.Positions, mesh.Triangles,
            Matrix4x4.CreateScale(copy.Size) * Matrix4x4.CreateRotationY(yaw) * Matrix4x4.CreateTranslation(copy.At), layer);
        var (turn, size) = (new Vector3(0, yaw * 180 / MathF.PI, 0), new Vector3(copy.Size));
        return parent.Add(new TemplatePart(name, copy.At, layer) { Rotation = turn, Scale = size })
            .With("MeshCollider", ("Mesh", file), ("SecondLayer", SecondLayer(blocksCamera)));
    }

    /// <inheritdoc cref="AddMesh" path="/param"/>
    public TemplatePart AddBox(
        TemplatePart parent, string name, Vector3 at, Vector3 size, float yaw = 0, int layer = PhysicsLayers.Geometry,
        bool blocksCamera = false)
    {
        _geometry.Add(ColliderShape.Box(at, Rotations.Yaw(yaw), size / 2), layer);
        return parent.Add(new TemplatePart(name, at, layer) { Rotation = new Vector3(0, yaw, 0) })
            .With("BoxCollider", ("Size", size), ("SecondLayer", SecondLayer(blocksCamera)));
    }

    public TemplatePart AddPillar(TemplatePart parent, string name, Vector3 at, float radius, float height)
    {
        var middle = new Vector3(0, height / 2, 0);
        _geometry.Add(ColliderShape.Capsule(at + middle, Quaternion.Identity, radius, height), PhysicsLayers.Geometry);
        return parent.Add(new TemplatePart(name, at, PhysicsLayers.Geometry))
            .With("CapsuleCollider", ("Center", middle), ("Radius", radius), ("Height", height));
    }

    private static int SecondLayer(bool blocksCamera) => blocksCamera ? PhysicsLayers.CameraBlock : -1;
}
