using System.Numerics;
using Engine;
using Tharn.Common.Logger;

namespace Client.Effects;

/// <summary>Where a mesh keeps its marks.</summary>
public enum WireInside
{
    Color = 0,

    /// <summary>The mesh must have tangents of its own.</summary>
    Tangent = 1,
}

public enum GenerateType
{
    /// <summary>The corners as they are.</summary>
    Original = 0,

    /// <summary>Triangles that can't agree about a common corner get corners of their own.</summary>
    Advanced = 1,
}

/// <summary>
/// Makes wire meshes: each corner of a triangle is marked red, green or blue, so that a shader finds the edges by the mix. They are kept
/// for the next one who asks.
/// </summary>
public static class WireMeshes
{
    private const int MostVertices = 65000;
    private const uint Alpha = 0xFF000000;

    /// <summary>Two corners without a triangle, by which a shader's author tells a wire mesh.</summary>
    private static readonly Vector3 MarkerColor = new(0.2f, 0.4f, 0.6f), MarkerTangent = new(0.3f, 0.5f, 0.7f);

    private static readonly uint[] Marks = [0x0000FF, 0x00FF00, 0xFF0000];
    private static readonly Dictionary<Mesh, Mesh> Wires = [];

    /// <summary>Null for no mesh, and for one that grows too large.</summary>
    public static Mesh? GetWire(Mesh? mesh, WireInside inside)
    {
        if (mesh is null) return null;
        if (Wires.TryGetValue(mesh, out var known)) return known;
        if (Generate(mesh, GenerateType.Advanced, inside) is not { } wire) return null;
        wire.Name = "WIRE_" + mesh.Name.Replace("(Clone)", "");
        return Wires[mesh] = Wires[wire] = wire;
    }

    public static void RemoveMesh(Mesh mesh) => Wires.Remove(mesh);

    public static void Clear() => Wires.Clear();

    public static Mesh? Generate(Mesh? original, GenerateType type, WireInside inside)
    {
        if (original is null) return null;
        var mesh = Take(original, PartsOf(original));
        if (inside == WireInside.Color) Mark(mesh);
        if (type == GenerateType.Original) return mesh.Touch();
        var done = new List<Mesh>();
        while (true)
        {
            var parts = PartsOf(mesh);
            var good = parts.ConvertAll(part => part.FindAll(triangle => IsGood(mesh, triangle, inside)));
            var bad = parts.ConvertAll(part => part.FindAll(triangle => !IsGood(mesh, triangle, inside)));
            // Marks that came with the mesh never get better.
            if (bad.TrueForAll(part => part.Count == 0) || good.TrueForAll(part => part.Count == 0)) break;
            done.Add(Take(mesh, good));
            mesh = Take(mesh, bad);
            if (inside != WireInside.Color) break;
            mesh.Colors = [];
            Mark(mesh);
        }

        done.Add(mesh);
        var count = done.Sum(part => part.Positions.Length);
        if (count > MostVertices)
        {
            Log.Warning($"Wireframed mesh {original.Name} has {count} vertices. A mesh may not have more than {MostVertices} vertices.");
            return null;
        }

        return Merge(done, inside == WireInside.Color ? MarkerColor : MarkerTangent).Touch();
    }

    /// <summary>Marks corner by corner with what the triangle still lacks. A corner that has a mark keeps it.</summary>
    private static void Mark(Mesh mesh)
    {
        var marks = new int?[mesh.Positions.Length];
        foreach (var triangle in PartsOf(mesh).SelectMany(part => part))
        {
            foreach (var corner in triangle.Corners)
            {
                if (marks[corner] is null)
                    marks[corner] = Enumerable.Range(0, 3).First(mark => !triangle.Corners.Any(other => marks[other] == mark));
            }
        }

        var old = mesh.Colors;
        mesh.Colors = [.. marks.Select((mark, index) =>
            (mark is { } one ? Marks[one] : 0) | (old.Length > 0 ? old[index] & Alpha : Alpha))];
    }

    private static bool IsGood(Mesh mesh, Triangle triangle, WireInside inside) => inside == WireInside.Color
        ? triangle.Corners.Aggregate(0u, (sum, corner) => sum | (mesh.Colors[corner] & ~Alpha)) == ~Alpha
        : triangle.Corners.Aggregate(Vector4.Zero, (sum, corner) => sum + mesh.Tangents[corner]) is { X: 1, Y: 1, Z: 1 };

    private static List<List<Triangle>> PartsOf(Mesh mesh) =>
    [
        .. (mesh.Parts.Length > 0 ? mesh.Parts : [new MeshPart(0, mesh.Triangles.Length)])
            .Select(part =>
                mesh.Triangles.AsSpan(part.First, part.Count).ToArray().Chunk(3).Select(corners => new Triangle(corners)).ToList()),
    ];

    /// <summary>A mesh of these triangles alone, with only the corners that they need.</summary>
    private static Mesh Take(Mesh mesh, List<List<Triangle>> parts)
    {
        var sources = parts.SelectMany(part => part).SelectMany(triangle => triangle.Corners).Distinct().ToArray();
        var places = new int[mesh.Positions.Length];
        for (var index = 0; index < sources.Length; index++) places[sources[index]] = index;
        return WithParts(
            new Mesh
            {
                Name = mesh.Name, BindPoses = mesh.BindPoses, Positions = Pick(mesh.Positions), Normals = Pick(mesh.Normals),
                Tangents = Pick(mesh.Tangents),
                TextureCoordinates = Pick(mesh.TextureCoordinates), Colors = Pick(mesh.Colors), Surfaces = Pick(mesh.Surfaces),
                Bones = Pick(mesh.Bones),
                Weights = Pick(mesh.Weights),
            },
            parts.ConvertAll(part => part.SelectMany(triangle => triangle.Corners).Select(corner => places[corner])));

        T[] Pick<T>(T[] channel) => channel.Length == 0 ? channel : Array.ConvertAll(sources, source => channel[source]);
    }

    private static Mesh Merge(List<Mesh> meshes, Vector3 marker)
    {
        var first = meshes[0];
        var parts = Enumerable.Range(0, Math.Max(1, first.Parts.Length)).Select(part =>
        {
            var offset = 0;
            var corners = new List<int>();
            foreach (var mesh in meshes)
            {
                corners.AddRange(PartsOf(mesh)[part].SelectMany(triangle => triangle.Corners).Select(corner => corner + offset));
                offset += mesh.Positions.Length;
            }

            return (IEnumerable<int>)corners;
        }).ToList();
        return WithParts(
            new Mesh
            {
                Name = first.Name, BindPoses = first.BindPoses, Positions = [.. meshes.SelectMany(mesh => mesh.Positions), marker, -marker],
                Normals = Join(mesh => mesh.Normals), Tangents = Join(mesh => mesh.Tangents),
                TextureCoordinates = Join(mesh => mesh.TextureCoordinates),
                Colors = Join(mesh => mesh.Colors), Surfaces = Join(mesh => mesh.Surfaces), Bones = Join(mesh => mesh.Bones),
                Weights = Join(mesh => mesh.Weights),
            },
            parts);

        // The two markers have nothing but a place.
        T[] Join<T>(Func<Mesh, T[]> channel) where T : struct =>
            channel(first).Length == 0 ? [] : [.. meshes.SelectMany(channel), default, default];
    }

    private static Mesh WithParts(Mesh mesh, List<IEnumerable<int>> parts)
    {
        var triangles = new List<int>();
        mesh.Parts = [.. parts.Select(part =>
        {
            var start = triangles.Count;
            triangles.AddRange(part);
            return new MeshPart(start, triangles.Count - start);
        })];
        mesh.Triangles = [.. triangles];
        return mesh;
    }

    private sealed record Triangle(int[] Corners);
}
