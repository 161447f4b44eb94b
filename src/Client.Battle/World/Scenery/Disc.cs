using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Gives the renderer beside it a flat disc or ring. Texture coordinates go around, with 0 straight ahead, and outwards.</summary>
public sealed class Disc : Component
{
    private const int Around = 96;

    [Authored]
    private float _inner = 0;

    [Authored]
    private float _outer = 1;

    protected override void OnCreated()
    {
        if (GetComponent<MeshRenderer>() is not { } renderer) return;
        var positions = new Vector3[(Around + 1) * 2];
        var (coordinates, normals, triangles) = (new Vector2[positions.Length], new Vector3[positions.Length], new int[Around * 6]);
        for (var index = 0; index <= Around; index++)
        {
            var (sine, cosine) = MathF.SinCos(index * MathF.Tau / Around);
            for (var side = 0; side < 2; side++)
            {
                positions[(index * 2) + side] = new Vector3(sine, 0, cosine) * (side == 0 ? _inner : _outer);
                // In the middle a corner belongs to one slice alone, and points to the middle of that.
                var turn = side == 0 && _inner == 0 ? index - 0.5f : index;
                coordinates[(index * 2) + side] = new Vector2(turn / Around, side);
            }

            if (index == Around) continue;
            var (corner, at) = (index * 2, index * 6);
            (triangles[at], triangles[at + 1], triangles[at + 2]) = (corner, corner + 1, corner + 2);
            (triangles[at + 3], triangles[at + 4], triangles[at + 5]) = (corner + 1, corner + 3, corner + 2);
        }

        Array.Fill(normals, Vector3.UnitY);
        var colors = new uint[positions.Length];
        Array.Fill(colors, 0x00FFFFFFu);
        renderer.Mesh = new Mesh
        {
            Name = "Disc", Positions = positions, Normals = normals, TextureCoordinates = coordinates, Triangles = triangles,
            Colors = colors,
            Surfaces = new uint[positions.Length],
        }.Touch();
    }
}
