using System.Numerics;
using Engine;
using Engine.Physics;
using Tharn.Sim.Physics;
using Tharn.Sim.Physics.Objects;
using Workshop;

namespace Tharnfall.Gallery;

/// <summary>
/// Lays what the simulation knows over what is drawn: red stops walkers, yellow only shots, blue belongs to bodies, green are areas.
/// </summary>
internal static class SolidView
{
    private static readonly Material Wall = Paint(0xFF3020, 0.3f);
    private static readonly Material Sight = Paint(0xFFD020, 0.45f);
    private static readonly Material Body = Paint(0x2090FF, 0.4f);
    private static readonly Material Area = Paint(0x30E060, 0.16f);

    public static void Show(SceneObject template)
    {
        var body = template.GetComponent<TharnBody>();
        foreach (var collider in template.GetComponentsInChildren<Collider>(true))
        {
            if (collider == body?.MainCollider || collider.IsTrigger || collider.GetComponent<InvisibleWall>() is not null) continue;
            var material = collider.SceneObject.Layer switch { LayerIds.Geometry => Wall, LayerIds.BulletsBlock => Sight, _ => Body };
            if (Draw(collider) is { } mesh) Add(mesh, collider.Transform, material);
        }

        foreach (var area in template.GetComponentsInChildren<SphereOverlap>(true))
        {
            var pen = new MeshPen();
            AddBall(pen, default, area.Radius, 0);
            Add(pen.ToMesh("Area"), area.Transform, Area);
        }
    }

    private static Material Paint(uint color, float alpha)
    {
        var (red, green, blue) = ((byte)(color >> 16), (byte)(color >> 8), (byte)color);
        return new Material("unlit-transparent")
        {
            Queue = Material.TransparentQueue,
            Color = Color.FromBytes(red, green, blue).WithAlpha(alpha)
        };
    }

    private static void Add(Mesh mesh, Transform at, Material material)
    {
        var renderer = new SceneObject("Solid").AddComponent<MeshRenderer>();
        renderer.Transform.SetPositionAndRotation(at.Position, at.Rotation);
        renderer.Transform.LocalScale = at.WorldScale;
        (renderer.Mesh, renderer.SharedMaterial, renderer.CastsShadows) = (mesh, material, false);
    }

    private static Mesh? Draw(Collider collider)
    {
        var pen = new MeshPen().With(0xFFFFFF);
        switch (collider)
        {
            case MeshCollider { Mesh: { } mesh }:
                // A little outside, or it would hide in what it stands for.
                for (var corner = 0; corner < mesh.Triangles.Length; corner += 3)
                {
                    var (a, b) = (mesh.Positions[mesh.Triangles[corner]], mesh.Positions[mesh.Triangles[corner + 1]]);
                    var c = mesh.Positions[mesh.Triangles[corner + 2]];
                    var lift = Vectors.Normalize(Vector3.Cross(b - a, c - a)) * 0.03f;
                    pen.Face(a + lift, b + lift, c + lift);
                }

                break;
            case BoxCollider box:
                pen.Box(box.Center, box.Size);
                break;
            case CapsuleCollider capsule:
                AddBall(pen, capsule.Center, capsule.Radius, MathF.Max(0, (capsule.Height / 2) - capsule.Radius));
                break;
            case SphereCollider ball:
                AddBall(pen, ball.Center, ball.Radius, 0);
                break;
            default:
                return null;
        }

        return pen.ToMesh("Solid");
    }

    private static void AddBall(MeshPen pen, Vector3 center, float radius, float stretch)
    {
        Span<Vector2> profile = stackalloc Vector2[10];
        for (var ring = 0; ring < profile.Length; ring++)
        {
            var (sine, cosine) = MathF.SinCos(ring / (profile.Length - 1f) * MathF.PI);
            profile[ring] = new Vector2((-cosine * radius) + (ring < profile.Length / 2 ? -stretch : stretch), sine * radius);
        }

        pen.Turn(center, Vector3.UnitY, 14, true, profile);
    }
}
