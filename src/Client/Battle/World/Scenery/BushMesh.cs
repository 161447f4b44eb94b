using System.Numerics;
using Engine;

namespace Client.Battle;

/// <summary>Many copies of one plant, grown together into a thicket that hides a creature.</summary>
internal static class BushMesh
{
    private const int Plants = 60;

    /// <param name="plant">Whose copies it is made of.</param>
    /// <param name="middle">Positions are relative to it.</param>
    /// <param name="radius">Of the whole thicket.</param>
    /// <param name="height">Of its tallest plants.</param>
    /// <param name="ground">What it stands on.</param>
    /// <param name="seed">No two are alike.</param>
    public static Mesh Grow(Mesh plant, Vector3 middle, float radius, float height, GroundShapes ground, int seed)
    {
        var random = new SeededRandom(seed + 7);
        var (positions, normals, colors, triangles) = (new List<Vector3>(), new List<Vector3>(), new List<uint>(), new List<int>());
        var tall = MathF.Max(plant.Max.Y, 0.1f);
        for (var index = 0; index < Plants; index++)
        {
            // Evenly over the disc, from the middle outwards.
            var away = MathF.Sqrt((index + 0.5f) / Plants) * radius * 0.92f;
            var (sine, cosine) = MathF.SinCos((index * 2.4f) + (random.Value() * 0.5f));
            var foot = ground.OnGround(middle + new Vector3(sine * away, 0, cosine * away)) - middle;
            var size = height / tall * (1.05f - (0.5f * away / radius)) * (0.7f + (0.45f * random.Value()));
            var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, random.Value() * MathF.Tau);
            var first = positions.Count;
            for (var corner = 0; corner < plant.Positions.Length; corner++)
            {
                positions.Add(foot + Vector3.Transform(plant.Positions[corner] * new Vector3(size * 0.5f, size, size * 0.5f), turn));
                normals.Add(Vector3.Transform(plant.Normals[corner], turn));
                colors.Add(plant.Colors[corner]);
            }

            foreach (var corner in plant.Triangles) triangles.Add(first + corner);
        }

        // Open to the sky, and without the sway that only scattered plants know.
        var surfaces = new uint[positions.Count];
        Array.Fill(surfaces, 0xD0000000u);
        return new Mesh
        {
            Name = "Bush", Positions = [.. positions], Normals = [.. normals], Colors = [.. colors], Surfaces = surfaces, Triangles = [.. triangles],
        }.Touch();
    }
}
