/*
 * Paints ground, wall and cloud patterns by formula, one brightness for each colour channel. Soil
 * and Masonry are painted when first asked for and then shared, while Clouds paints a new texture
 * at each call. The patterns build on Layers for uneven tone and on Noise.Cells for tufts, stones
 * and cracks, and Blocks takes the face of its stones from Worn. Cell counts are whole numbers and
 * warps are themselves tileable, which lets the edges of a picture meet.
 */
using Engine;

namespace Workshop;

/// <summary>Tileable patterns for arenas. Each channel is a brightness around one half.</summary>
internal static class LandTextures
{
    private const int Side = 512;

    private static readonly Lazy<Texture> Soils = new(() => Pixels.Paint(
        Side, Side, (u, v) => new Vector4(Grass(u, v), Pebbles(u, v), Rock(u, v), 0.5f + Layers(u, v, 4, 3, 8)), repeats: true));

    private static readonly Lazy<Texture> Walls = new(() =>
        Pixels.Paint(Side, Side, (u, v) => new Vector4(Blocks(u, v), Worn(u, v), 0, 1), repeats: true));

    /// <summary>
    /// Tufts of grass in red, soil with pebbles in green, the face of a rock in blue, broad clouds in alpha. One for all arenas.
    /// </summary>
    public static Texture Soil => Soils.Value;

    /// <summary>Laid blocks in red, weathered stone in green. One for all arenas.</summary>
    public static Texture Masonry => Walls.Value;

    /// <summary>White where the sun comes through.</summary>
    public static Texture Clouds() =>
        Pixels.Paint(64, 64, (u, v) => new Vector4(Solids.Step(-0.24f, -0.02f, Layers(u, v, 5, 2, 31))), repeats: true, hasMipmaps: false);

    /// <summary>
    /// Each octave doubles the cells, which keeps them whole and the pattern tileable, and weighs
    /// 0.55 of the one before: 0.5, 0.275, 0.151.
    /// </summary>
    private static float Layers(float u, float v, int cells, int octaves, int seed)
    {
        var sum = 0f;
        for (var octave = 0; octave < octaves; octave++)
            sum += Noise.Tile(u, v, cells << octave, seed + octave) * 0.5f * MathF.Pow(0.55f, octave);
        return sum;
    }

    private static float Grass(float u, float v)
    {
        var (first, _, id) = Noise.Cells(u * 44, v * 44, 44);
        return 0.56f + (0.3f * Layers(u, v, 10, 2, 1)) + (0.2f * (id - 0.5f)) - (0.16f * first) + (0.13f * Noise.Tile(u, v, 170, 2));
    }

    private static float Pebbles(float u, float v)
    {
        var (first, _, id) = Noise.Cells(u * 24, v * 24, 24);
        // Only cells with a high id hold a stone: at most, an id of 1 gives a radius of 0.36,
        // while 0.6 gives 0.04, which is under the limit below. The step thins stones out in
        // patches.
        var radius = (id - 0.55f) * 0.8f * Solids.Step(-0.35f, 0.1f, Layers(u, v, 4, 1, 12));
        // Inside a stone both steps are 1, which leaves 0.5 - 0.32 = 0.18 of extra light; just
        // outside only the dark ring remains, gone after 0.12.
        var pebble = radius < 0.08f ? 0 : (0.5f * Solids.Step(radius, radius - 0.06f, first))
            - (0.32f * Solids.Step(radius + 0.12f, radius, first));
        var crust = Solids.Step(0.02f, 0.06f, Layers(u, v, 6, 5, 9));
        return 0.47f + (0.2f * Layers(u, v, 7, 4, 4)) + (0.07f * crust) + (0.09f * Noise.Tile(u, v, 200, 5)) + pebble;
    }

    /// <summary>Broken into slabs, each lighter at its top, and scored by thin beds.</summary>
    private static float Rock(float u, float v)
    {
        var warp = Layers(u, v, 6, 3, 15);
        var (first, second, id) = Noise.Cells((u * 7) + (warp * 0.3f), (v * 7) + (warp * 0.2f), 7);
        // The two nearest points are equally far on the border between cells, so a small
        // difference marks a crack. The second step lets cracks fade out in places.
        var crack = Solids.Step(0.05f, 0, second - first) * Solids.Step(-0.3f, 0.2f, Layers(u, v, 5, 1, 19));
        // A fixed first coordinate makes bands that run across; the id shifts them, so that they
        // break off from slab to slab.
        var beds = Noise.Tile(0, v + (warp * 0.012f) + (id * 0.3f), 46, 16);
        return 0.52f + (0.3f * (id - 0.5f)) + (0.13f * beds) + (0.16f * Layers(u, v, 20, 3, 17)) - (0.34f * crack);
    }

    private static float Worn(float u, float v)
    {
        var (first, second, id) = Noise.Cells((u * 5) + (0.4f * Layers(u, v, 8, 3, 23)), v * 5, 5);
        var crack = Solids.Step(0.025f, 0, second - first) * Solids.Step(-0.1f, 0.2f, Layers(u, v, 4, 1, 24));
        var lichen = Solids.Step(0.08f, 0.12f, Layers(u, v, 9, 5, 33));
        return 0.48f + (0.12f * (id - 0.5f)) + (0.24f * Layers(u, v, 6, 5, 25)) + (0.09f * lichen) - (0.3f * crack);
    }

    private static float Blocks(float u, float v)
    {
        const int courses = 8, across = 4;
        var course = (int)(v * courses);
        var along = (u * across) + (course * 0.5f) + (0.3f * Noise.Hash(course, 27));
        var (x, y) = (along - MathF.Floor(along), (v * courses) - course);
        // A block is twice as wide as it is high, so x counts double to make upright and level
        // joints equally thick.
        var edge = MathF.Min(MathF.Min(x, 1 - x) * 2, MathF.Min(y, 1 - y)) + (0.03f * Layers(u, v, 30, 2, 28));
        // The remainder gives the block cut by the right edge the same shade as its other part on
        // the left.
        var face = Worn(u, v) + (0.3f * (Noise.Hash((int)along % across, course, 29) - 0.5f)) + (0.14f * Solids.Step(0.75f, 0.9f, y));
        return Solids.Mix(0.1f, face, Solids.Step(0.015f, 0.06f, edge));
    }
}
