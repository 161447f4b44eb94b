using System.Runtime.InteropServices;
using Engine;

namespace Workshop;

/// <summary>Darkens the corners of a mesh that its own parts keep the sky from, so that a machine shows its depth in any light.</summary>
internal static class Occlusion
{
    private const int Rays = 20;

    /// <param name="mesh">Its colours are changed.</param>
    /// <param name="reach">Parts further away than this don't count.</param>
    public static void Bake(Mesh mesh, float reach)
    {
        var (faces, ways) = (FacesOf(mesh), Enumerable.Range(0, Rays).Select(Spread).ToArray());
        Parallel.For(0, mesh.Positions.Length, () => new List<Face>(), (corner, _, near) =>
        {
            Bake(mesh, corner, reach, faces, ways, near);
            return near;
        }, _ => { });
    }

    private static void Bake(Mesh mesh, int corner, float reach, Face[] faces, Vector3[] ways, List<Face> near)
    {
        // What shines needs no sky.
        if ((mesh.Surfaces[corner] >> 16 & 255) > 100) return;
        var normal = mesh.Normals[corner];
        var from = mesh.Positions[corner] + (normal * reach * 0.04f);
        near.Clear();
        foreach (ref readonly var face in faces.AsSpan())
        {
            var far = (reach * 1.01f) + face.Radius;
            if (Vector3.DistanceSquared(face.Middle, from) < far * far) near.Add(face);
        }

        var open = 0;
        foreach (var way in ways)
        {
            if (!Meets(CollectionsMarshal.AsSpan(near), from, Vector3.Normalize((normal * 1.05f) + way), reach)) open++;
        }

        var (color, light) = (mesh.Colors[corner], 0.5f + (0.5f * open / Rays));
        mesh.Colors[corner] = (color & 0xFF000000) | Dim(0) | Dim(8) | Dim(16);
        mesh.Surfaces[corner] = (mesh.Surfaces[corner] & 0xFFFFFF) | ((uint)(255 * open / Rays) << 24);

        uint Dim(int shift) => (uint)((color >> shift & 255) * light) << shift;
    }

    private static Face[] FacesOf(Mesh mesh)
    {
        var (positions, corners) = (mesh.Positions, mesh.Triangles);
        var faces = new Face[corners.Length / 3];
        for (var face = 0; face < faces.Length; face++)
        {
            var (a, b, c) = (positions[corners[face * 3]], positions[corners[(face * 3) + 1]], positions[corners[(face * 3) + 2]]);
            var middle = (a + b + c) / 3;
            var radius = MathF.Max(Vector3.Distance(a, middle), MathF.Max(Vector3.Distance(b, middle), Vector3.Distance(c, middle)));
            faces[face] = new Face(a, b - a, c - a, middle, radius);
        }

        return faces;
    }

    /// <summary>Directions evenly over a ball, along a spiral.</summary>
    private static Vector3 Spread(int ray)
    {
        var height = 1 - (((ray * 2) + 1f) / Rays);
        var (sine, cosine) = MathF.SinCos(ray * 2.4f);
        return (new Vector3(sine, 0, cosine) * MathF.Sqrt(1 - (height * height))) with { Y = height };
    }

    private static bool Meets(ReadOnlySpan<Face> faces, Vector3 from, Vector3 way, float reach)
    {
        foreach (ref readonly var face in faces)
        {
            var (first, left, right) = (face.First, face.Left, face.Right);
            var (across, turned) = (Vector3.Cross(way, right), Vector3.Cross(from - first, left));
            // Only faces that look at the ray count: parts stick in each other.
            var area = Vector3.Dot(left, across);
            if (area < 1e-9f) continue;
            var (u, v) = (Vector3.Dot(from - first, across) / area, Vector3.Dot(way, turned) / area);
            var far = Vector3.Dot(right, turned) / area;
            if (u >= 0 && v >= 0 && u + v <= 1 && far > 0 && far < reach) return true;
        }

        return false;
    }

    /// <param name="First">One corner.</param>
    /// <param name="Left">From there to the second.</param>
    /// <param name="Right">And to the third.</param>
    /// <param name="Middle">Of the ball that holds it.</param>
    /// <param name="Radius">Of that ball.</param>
    private readonly record struct Face(Vector3 First, Vector3 Left, Vector3 Right, Vector3 Middle, float Radius);
}
