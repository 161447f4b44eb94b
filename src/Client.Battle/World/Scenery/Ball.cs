using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Gives the renderer beside it a ball that is 2 across, for shields of light.</summary>
public sealed class Ball : Component
{
    protected override void OnCreated()
    {
        if (GetComponent<MeshRenderer>() is { } renderer) renderer.Mesh = Create(40, 24);
    }

    internal static Mesh Create(int around, int up)
    {
        var positions = new Vector3[(around + 1) * (up + 1)];
        var coordinates = new Vector2[positions.Length];
        var triangles = new List<int>(around * up * 6);
        for (var row = 0; row <= up; row++)
        {
            var (ring, height) = MathF.SinCos(row * MathF.PI / up);
            for (var column = 0; column <= around; column++)
            {
                var (sine, cosine) = MathF.SinCos(column * MathF.Tau / around);
                var corner = (row * (around + 1)) + column;
                positions[corner] = new Vector3(sine * ring, height, cosine * ring);
                coordinates[corner] = new Vector2((float)column / around, (float)row / up);
                if (row < up && column < around)
                    triangles.AddRange([corner, corner + around + 1, corner + 1, corner + 1, corner + around + 1, corner + around + 2]);
            }
        }

        var colors = new uint[positions.Length];
        Array.Fill(colors, 0x00FFFFFFu);
        return new Mesh
        {
            Name = "Ball", Positions = positions, Normals = positions, TextureCoordinates = coordinates, Triangles = [.. triangles],
            Colors = colors, Surfaces = new uint[positions.Length],
        }.Touch();
    }
}
