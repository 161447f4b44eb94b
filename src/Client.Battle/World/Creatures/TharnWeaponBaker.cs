using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

namespace Client.Battle;

/// <summary>
/// Joins the separate meshes of a creature's weapons into one that is drawn at once. Its bones are the weapons' own objects, so that all
/// of them go on moving. All weapons share one material.
/// </summary>
public static class TharnWeaponBaker
{
    // One bake at a time: these serve all of them.
    private static readonly List<Vector3> Vertices = new(20000);
    private static readonly List<Vector3> Normals = new(20000);
    private static readonly List<Vector4> Tangents = new(20000);
    private static readonly List<Vector2> Coordinates = new(20000);
    private static readonly List<uint> Colors = new(20000);
    private static readonly List<uint> Surfaces = new(20000);
    private static readonly List<uint> BoneNumbers = new(20000);
    private static readonly List<int> Triangles = new(20000);
    private static readonly List<Transform?> Bones = new(10);

    /// <param name="renderers">The weapons; the body among them is left out.</param>
    /// <param name="transform">Gets the new object.</param>
    /// <param name="self">The creature's body.</param>
    public static SkinnedMeshRenderer Bake(IReadOnlyList<Renderer?> renderers, Transform transform, SkinnedMeshRenderer self)
    {
        Clear();
        Material? material = null;
        foreach (var renderer in renderers)
        {
            if (renderer is not MeshRenderer { Mesh: { } mesh } weapon || weapon == self) continue;
            material = weapon.SharedMaterial;
            Add(mesh, weapon.Transform);
            weapon.Enabled = false;
        }

        var baked = new Mesh
        {
            Name = "Baked weapons",
            Positions = [.. Vertices], Normals = [.. Normals], Tangents = [.. Tangents], TextureCoordinates = [.. Coordinates],
            Colors = [.. Colors], Surfaces = [.. Surfaces], Bones = [.. BoneNumbers], Triangles = [.. Triangles],
            Weights = [.. Enumerable.Repeat(255u, Vertices.Count)],
            BindPoses = [.. Enumerable.Repeat(Matrix4x4.Identity, Bones.Count)],
        };
        var result = new SceneObject("Baked weapons", transform) { Layer = self.SceneObject.Layer }.AddComponent<SkinnedMeshRenderer>();
        (result.Mesh, result.SharedMaterial, result.Bones) = (baked.Touch(), material, [.. Bones]);
        (result.RootBone, result.CastsShadows, result.ReceivesShadows) = (self.RootBone, self.CastsShadows, self.ReceivesShadows);
        return result;
    }

    private static void Clear()
    {
        Vertices.Clear();
        Normals.Clear();
        Tangents.Clear();
        Coordinates.Clear();
        Colors.Clear();
        Surfaces.Clear();
        BoneNumbers.Clear();
        Triangles.Clear();
        Bones.Clear();
    }

    private static void Add(Mesh mesh, Transform weapon)
    {
        var first = Vertices.Count;
        Vertices.AddRange(mesh.Positions);
        Fill(Normals, mesh.Normals, mesh);
        Fill(Tangents, mesh.Tangents, mesh);
        Fill(Coordinates, mesh.TextureCoordinates, mesh);
        Fill(Colors, mesh.Colors, mesh);
        Fill(Surfaces, mesh.Surfaces, mesh);
        CollectionsMarshal.SetCount(BoneNumbers, Vertices.Count);
        CollectionsMarshal.AsSpan(BoneNumbers)[first..].Fill((uint)Bones.Count);
        foreach (var corner in mesh.Triangles) Triangles.Add(corner + first);
        Bones.Add(weapon);
    }

    /// <summary>A mesh may lack a channel that another one has.</summary>
    private static void Fill<T>(List<T> all, T[] own, Mesh mesh)
    {
        all.AddRange(own);
        var filled = all.Count;
        CollectionsMarshal.SetCount(all, filled + mesh.Positions.Length - own.Length);
        CollectionsMarshal.AsSpan(all)[filled..].Clear();
    }
}
