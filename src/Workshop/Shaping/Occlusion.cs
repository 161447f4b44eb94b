using System.Numerics;
using Engine;

namespace Workshop;

/// <summary>Darkens the corners of a mesh that its own parts keep the sky from, so that a machine shows its depth in any light.</summary>
internal static class Occlusion
{
    private const int Rays = 20;

    /// <param name="mesh">Its colours are changed.</param>
    /// <param name="reach">Parts further away than this don't count.</param>
    public static void Bake(Mesh mesh, float reach) => Parallel.For(0, mesh.Positions.Length, corner =>
    {
        // What shines needs no sky.
        if ((mesh.Surfaces[corner] >> 16 & 255) > 100) return;
        var normal = mesh.Normals[corner];
        var from = mesh.Positions[corner] + (normal * reach * 0.04f);
        var open = Enumerable.Range(0, Rays).Count(ray => !Meets(mesh, from, Vector3.Normalize((normal * 1.05f) + Spread(ray)), reach));
        var (color, light) = (mesh.Colors[corner], 0.5f + (0.5f * open / Rays));
        mesh.Colors[corner] = (color & 0xFF000000) | Dim(0) | Dim(8) | Dim(16);
        mesh.Surfaces[corner] = (mesh.Surfaces[corner] & 0xFFFFFF) | ((uint)(255 * open / Rays) << 24);

        uint Dim(int shift) => (uint)((color >> shift & 255) * light) << shift;
    });

    /// <summary>Directions evenly over a ball, along a spiral.</summary>
    private static Vector3 Spread(int ray)
    {
        var height = 1 - (((ray * 2) + 1f) / Rays);
        var (sine, cosine) = MathF.SinCos(ray * 2.4f);
        return (new Vector3(sine, 0, cosine) * MathF.Sqrt(1 - (height * height))) with { Y = height };
    }

    private static bool Meets(Mesh mesh, Vector3 from, Vector3 way, float reach)
    {
        for (var corner = 0; corner < mesh.Triangles.Length; corner += 3)
        {
            var first = mesh.Positions[mesh.Triangles[corner]];
            var (left, right) = (mesh.Positions[mesh.Triangles[corner + 1]] - first, mesh.Positions[mesh.Triangles[corner + 2]] - first);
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
}
