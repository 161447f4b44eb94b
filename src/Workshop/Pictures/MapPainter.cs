using System.Numerics;
using Engine;

namespace Workshop;

/// <summary>Paints an arena as seen from high above, for the minimap: north is up, west is left.</summary>
internal static class MapPainter
{
    private static readonly Vector3 Sun = Vector3.Normalize(new Vector3(-0.6f, 0.62f, 0.5f));

    public static Texture Draw(Model arena, float half, int size)
    {
        // Looks straight down: x stays x, z points up in the picture, and what is high is near.
        var easel = new Easel(size, size, new Matrix4x4(1 / half, 0, 0, 0, 0, 0, -0.01f, 0, 0, 1 / half, 0, 0, 0, 0, 0.5f, 1));
        var ground = arena.Textures["Ground"];
        foreach (var (name, mesh) in arena.Meshes)
        {
            if (name.StartsWith("Land.", StringComparison.Ordinal)) easel.Draw(mesh, Matrix4x4.Identity, spot => Land(spot, ground, half));
            if (!arena.Copies.TryGetValue(name, out var copies) || !(name.StartsWith("Stone.", StringComparison.Ordinal) || name.StartsWith("Tree.", StringComparison.Ordinal))) continue;
            foreach (var copy in copies)
            {
                var place = Matrix4x4.CreateScale(copy.Size) * Matrix4x4.CreateRotationY(MathF.Atan2(copy.Sine, copy.Cosine)) * Matrix4x4.CreateTranslation(copy.At);
                easel.Draw(mesh, place, spot => Thing(spot, copy.Shade));
            }
        }

        if (arena.Meshes.TryGetValue("Water.River", out var water)) easel.Draw(water, Matrix4x4.Identity, Water);
        return easel.Finish(Daylight.Finish);
    }

    private static Vector4 Land(Spot spot, Texture ground, float half)
    {
        var (at, normal) = (spot.World, spot.Normal);
        var color = Daylight.Sample(ground, ((at.X / half) + 1) / 2, ((at.Z / half) + 1) / 2);
        // Whatever is too steep to walk on is drawn as rock, and the heights beyond as one calm colour.
        color = Vector3.Lerp(color * 1.15f, new Vector3(0.40f, 0.34f, 0.36f), Solids.Step(0.86f, 0.62f, normal.Y));
        color = Vector3.Lerp(color, new Vector3(0.24f, 0.23f, 0.27f), Solids.Step(7, 13, at.Y));
        return new Vector4(color * color * Daylight.Light(normal, Sun, 1), 1);
    }

    private static Vector4 Thing(Spot spot, float shade)
    {
        var tint = spot.Color;
        var color = new Vector3(tint.X, tint.Y, tint.Z) * shade;
        return new Vector4(color * color * Daylight.Light(spot.Normal, Sun, spot.Surface.W), 1);
    }

    /// <summary>The surface channel holds the depth.</summary>
    private static Vector4 Water(Spot spot)
    {
        var depth = spot.Surface.W;
        var color = Vector3.Lerp(new Vector3(0.36f, 0.68f, 0.66f), new Vector3(0.10f, 0.42f, 0.52f), Solids.Step(0.05f, 0.6f, depth));
        return new Vector4(color * color * 1.6f, Solids.Step(0, 0.12f, depth) * 0.9f);
    }
}
