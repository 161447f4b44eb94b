using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>A box whose texture coordinates go around it and up.</summary>
public static class BlockMesh
{
    public static Mesh Create(Vector3 size)
    {
        var (positions, normals, coordinates, triangles) = (new List<Vector3>(), new List<Vector3>(), new List<Vector2>(), new List<int>());
        foreach (var normal in (ReadOnlySpan<Vector3>)[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ,
            -Vector3.UnitZ])
        {
            var up = MathF.Abs(normal.Y) > 0.5f ? Vector3.UnitZ : Vector3.UnitY;
            var right = Vector3.Cross(up, normal);
            var first = positions.Count;
            foreach (var (x, y) in (ReadOnlySpan<(int, int)>)[(-1, -1), (-1, 1), (1, 1), (1, -1)])
            {
                var corner = (normal + (right * x) + (up * y)) * size / 2;
                positions.Add(corner);
                normals.Add(normal);
                coordinates.Add(new Vector2((x + 1) / 2f, (corner.Y / size.Y) + 0.5f));
            }

            triangles.AddRange([first, first + 2, first + 1, first, first + 3, first + 2]);
        }

        var colors = new uint[positions.Count];
        Array.Fill(colors, 0x00FFFFFFu);
        return new Mesh
        {
            Name = "Block", Positions = [.. positions], Normals = [.. normals], TextureCoordinates = [.. coordinates],
            Triangles = [.. triangles],
            Colors = colors, Surfaces = new uint[positions.Count],
        }.Touch();
    }
}
