using System.Numerics;
using Engine;
using Engine.Physics;
using Tharn.Sim.Physics;

namespace Client.Battle;

/// <summary>Makes flat shapes that lie on the real ground, for marks and borders. Texture coordinates go around and across.</summary>
public sealed class GroundShapes(ITharnWorld world)
{
    private const float Gap = 0.1f;

    /// <summary>Relative to the middle.</summary>
    public Mesh Ring(Vector3 middle, float radius, float width, int segments = 96)
    {
        var positions = new Vector3[(segments + 1) * 2];
        var coordinates = new Vector2[positions.Length];
        for (var index = 0; index <= segments; index++)
        {
            var share = index / (float)segments;
            var (sine, cosine) = MathF.SinCos(share * MathF.Tau);
            for (var side = 0; side < 2; side++)
            {
                var reach = radius + ((side - 0.5f) * width);
                var at = OnGround(middle + new Vector3(sine * reach, 0, cosine * reach));
                positions[(index * 2) + side] = at - middle;
                coordinates[(index * 2) + side] = new Vector2(share, side);
            }
        }

        return ToMesh("Ring", positions, coordinates, segments);
    }

    /// <summary>Stands on the ground along a circle.</summary>
    public Mesh Wall(Vector3 middle, float radius, float height, int segments = 64)
    {
        var positions = new Vector3[(segments + 1) * 2];
        var coordinates = new Vector2[positions.Length];
        for (var index = 0; index <= segments; index++)
        {
            var share = index / (float)segments;
            var (sine, cosine) = MathF.SinCos(share * MathF.Tau);
            var foot = OnGround(middle + new Vector3(sine * radius, 0, cosine * radius)) - middle;
            (positions[index * 2], positions[(index * 2) + 1]) = (foot - new Vector3(0, 0.5f, 0), foot + new Vector3(0, height, 0));
            (coordinates[index * 2], coordinates[(index * 2) + 1]) = (new Vector2(share, 0), new Vector2(share, 1));
        }

        return ToMesh("Wall", positions, coordinates, segments);
    }

    public Vector3 OnGround(Vector3 at)
    {
        const float above = 3.5f, below = 14;
        const int mostLayers = 4;
        // Down through walls and stones: a line runs under them, not over them.
        var from = at + new Vector3(0, above, 0);
        for (var layer = 0; layer < mostLayers; layer++)
        {
            if (!world.Raycast(from, -Vector3.UnitY, out RayHit hit, above + below, 1 << LayerIds.Geometry)) break;
            if (hit.Normal.Y > 0) at = hit.Point + new Vector3(0, Gap, 0);
            from = hit.Point - new Vector3(0, 0.05f, 0);
        }

        return at;
    }

    private static Mesh ToMesh(string name, Vector3[] positions, Vector2[] coordinates, int segments)
    {
        var triangles = new int[segments * 6];
        for (var index = 0; index < segments; index++)
        {
            var (corner, at) = (index * 2, index * 6);
            // A line on the ground ends at a cliff.
            var step = positions[corner + 2] - positions[corner];
            if (MathF.Abs(step.Y) > new Vector2(step.X, step.Z).Length()) continue;
            (triangles[at], triangles[at + 1], triangles[at + 2]) = (corner, corner + 1, corner + 2);
            (triangles[at + 3], triangles[at + 4], triangles[at + 5]) = (corner + 1, corner + 3, corner + 2);
        }

        var mesh = new Mesh { Name = name, Positions = positions, TextureCoordinates = coordinates, Triangles = triangles };
        mesh.Normals = new Vector3[positions.Length];
        Array.Fill(mesh.Normals, Vector3.UnitY);
        mesh.Colors = new uint[positions.Length];
        Array.Fill(mesh.Colors, 0x00FFFFFFu);
        mesh.Surfaces = new uint[positions.Length];
        return mesh.Touch();
    }
}
