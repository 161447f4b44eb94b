using System.Numerics;
using Engine;

namespace Workshop;

/// <summary>Paints an arena as seen from high above, for the minimap: north is up, west is left.</summary>
internal static class MapPainter
{
    private static readonly Vector3 Sun = Vector3.Normalize(new Vector3(-0.6f, 0.62f, 0.5f));

    /// <param name="arena">Its model.</param>
    /// <param name="half">Half its side.</param>
    /// <param name="cliffs">Height of what closes it in.</param>
    /// <param name="size">Of the picture.</param>
    public static Texture Draw(Model arena, float half, float cliffs, int size)
    {
        // Looks straight down: x stays x, z points up in the picture, and what is high is near.
        var easel = new Easel(size, size, new Matrix4x4(1 / half, 0, 0, 0, 0, 0, -0.01f, 0, 0, 1 / half, 0, 0, 0, 0, 0.5f, 1));
        DrawLand(easel, arena, half, (light, _) => light, cliffs);
        return easel.Finish(Daylight.Finish);
    }

    /// <summary>A view from the first team's side, for the time in which the map loads.</summary>
    public static Texture DrawView(Model arena, Model tower, Texture sky, AirPlan air, float half, Vector3 from, Vector3 to)
    {
        const int width = 1280, height = 720;
        var view = Easel.Camera(from, to, 50, width / (float)height);
        var easel = new Easel(width, height, view, 2);
        Matrix4x4.Invert(view, out var back);
        easel.Fill(place =>
        {
            var far = Vector4.Transform(new Vector4(place, 0.9f, 1), back);
            var way = Vector3.Normalize((new Vector3(far.X, far.Y, far.Z) / far.W) - from);
            var across = (MathF.Atan2(way.X, way.Z) / MathF.Tau) + 1;
            return Daylight.Unfinish(Daylight.Sample(sky, across - MathF.Floor(across), (MathF.Asin(way.Y) + 0.10f) / 1.28f));
        });
        DrawLand(easel, arena, half, Haze);
        foreach (var copy in arena.Copies["Tower"])
            easel.Draw(tower.Meshes["Body0"], Matrix4x4.CreateTranslation(copy.At), spot => Haze(Thing(spot, 1), spot.World));
        return easel.Finish(Daylight.Finish);

        // Far things pale into the colour of the sky's foot.
        Vector4 Haze(Vector4 light, Vector3 at)
        {
            var near = 1 / (1 + (MathF.Max(0, Vector3.Distance(at, from) - 14) * air.Haze));
            return new Vector4(Vector3.Lerp(air.Horizon * 0.86f, new Vector3(light.X, light.Y, light.Z), near), light.W);
        }
    }

    private static void DrawLand(Easel easel, Model arena, float half, Func<Vector4, Vector3, Vector4> finish, float? cliffs = null)
    {
        var ground = arena.Textures["Ground"];
        foreach (var (name, mesh) in arena.Meshes)
        {
            if (name.StartsWith("Land.", StringComparison.Ordinal))
                easel.Draw(mesh, Matrix4x4.Identity, spot => finish(cliffs is { } high ? Land(spot, ground, half, high) : Cliff(spot, ground, half), spot.World));
            if (!arena.Copies.TryGetValue(name, out var copies) || !IsShown(name, cliffs is not null)) continue;
            foreach (var copy in copies)
            {
                var turn = Matrix4x4.CreateRotationY(MathF.Atan2(copy.Sine, copy.Cosine));
                var place = Matrix4x4.CreateScale(copy.Size) * turn * Matrix4x4.CreateTranslation(copy.At);
                easel.Draw(mesh, place, spot => finish(Thing(spot, copy.Shade), spot.World));
            }
        }

        if (arena.Meshes.TryGetValue("Water.River", out var water))
            easel.Draw(water, Matrix4x4.Identity, spot => finish(Water(spot), spot.World));
    }

    private static bool IsShown(string name, bool isMap) => name[..name.IndexOf('.')] switch
    {
        "Stone" or "Tree" => true,
        "Fern" => !isMap,
        _ => false,
    };

    /// <summary>Painted ground where it is flat, beds of stone where it is steep.</summary>
    private static Vector4 Cliff(Spot spot, Texture ground, float half)
    {
        var (at, normal) = (spot.World, spot.Normal);
        var painted = Daylight.Sample(ground, ((at.X / half) + 1) / 2, ((at.Z / half) + 1) / 2);
        var height = at.Y + (1.2f * Noise.Layers(at * 0.35f, 2));
        var (broad, pale, seam) = (Wave(height * 0.247f), Wave((height * 0.132f) + 0.16f), Wave((height * 0.43f) + 0.06f));
        var rock = Vector3.Lerp(new Vector3(0.72f, 0.58f, 0.46f), new Vector3(0.47f, 0.41f, 0.49f), Solids.Step(0, 1, broad));
        rock = Vector3.Lerp(rock, new Vector3(0.84f, 0.74f, 0.60f), Math.Clamp((pale * 5) - 3.6f, 0, 1));
        rock = Vector3.Lerp(rock, new Vector3(0.36f, 0.29f, 0.38f), Math.Clamp((seam * 9) - 7.6f, 0, 1) * 0.7f);
        rock *= new Vector3(spot.Color.X, spot.Color.Y, spot.Color.Z) * (0.9f + (0.35f * Noise.At(at * 2)));
        var color = Vector3.Lerp(painted, rock, Math.Clamp((0.80f - normal.Y) * 5.6f, 0, 1)) * 0.92f;
        return new Vector4(color * color * Daylight.Light(normal, Kiln.Sun, spot.Surface.W), 1);

        static float Wave(float along) => MathF.Abs(((along - MathF.Floor(along)) * 2) - 1);
    }

    private static Vector4 Land(Spot spot, Texture ground, float half, float cliffs)
    {
        var (at, normal) = (spot.World, spot.Normal);
        var color = Daylight.Sample(ground, ((at.X / half) + 1) / 2, ((at.Z / half) + 1) / 2);
        // Whatever is too steep to walk on is drawn as rock, and the heights beyond as one calm colour.
        color = Vector3.Lerp(color * 1.15f, new Vector3(0.40f, 0.34f, 0.36f), Solids.Step(0.86f, 0.62f, normal.Y));
        color = Vector3.Lerp(color, new Vector3(0.24f, 0.23f, 0.27f), Solids.Step(cliffs * 0.4f, cliffs * 0.72f, at.Y));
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
