/*
 * Checks the meshes made for drawing wires, in which the corners of a triangle carry different
 * marks in their colours or tangents. Results are cached in static state, which the first test
 * clears at its end.
 */
using System.Numerics;
using Client.Effects;
using Engine;

namespace Client.Tests.Effects;

public sealed class WireMeshTests
{
    /// <summary>Every triangle has all three marks, whatever corners it shares; two places more tell that it is a wire mesh.</summary>
    [Theory]
    [InlineData(new[] { 0, 1, 2 }, 5)]
    [InlineData(new[] { 0, 1, 2, 2, 1, 3 }, 6)]
    [InlineData(new[] { 0, 1, 2, 0, 3, 1, 1, 3, 2, 2, 3, 0 }, 11)]
    public void EveryTriangleHasAllMarks(int[] triangles, int mostVertices)
    {
        var mesh = new Mesh { Positions = [Vector3.Zero, Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ], Triangles = triangles };
        var wire = WireMeshes.GetWire(mesh, WireInside.Color)!;
        // The limit includes the two extra places: one triangle may use 3 + 2 = 5, and two with a
        // common edge 4 + 2 = 6, so the edge is not doubled.
        Assert.InRange(wire.Positions.Length, 3, mostVertices);
        Assert.Equal(triangles.Length, wire.Triangles.Length);
        Assert.All(wire.Triangles.Chunk(3),
            triangle => Assert.Equal(0xFFFFFFFF, triangle.Aggregate(0u, (sum, corner) => sum | wire.Colors[corner])));
        // Triangles are compared as a set of corner sums, which leaves the order of triangles and
        // corners free.
        Assert.Equal(
            triangles.Select(corner => mesh.Positions[corner]).Chunk(3).Select(triangle => triangle.Aggregate(Vector3.Add)).ToHashSet(),
            wire.Triangles.Select(corner => wire.Positions[corner]).Chunk(3).Select(triangle => triangle.Aggregate(Vector3.Add))
                .ToHashSet());
        Assert.Same(wire, WireMeshes.GetWire(mesh, WireInside.Color));
        Assert.Same(wire, WireMeshes.GetWire(wire, WireInside.Color));
        WireMeshes.Clear();
    }

    [Fact]
    public void MarksThatCameWithTheMeshAreNotWaitedFor()
    {
        var mesh = new Mesh { Positions = new Vector3[3], Tangents = new Vector4[3], Triangles = [0, 1, 2] };
        // Tangents are already there, so the first call must give a mesh and not null.
        Assert.Equal(3, WireMeshes.Generate(mesh, GenerateType.Advanced, WireInside.Tangent)!.Triangles.Length);
    }
}
