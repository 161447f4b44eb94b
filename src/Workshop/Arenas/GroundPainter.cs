using System.Numerics;
using Engine;

namespace Workshop;

/// <summary>Paints the ground as seen from above; alpha tells how much sky a place sees.</summary>
internal sealed class GroundPainter(ArenaPlan plan, Terrain terrain)
{
    private const int Side = 1024;
    private const float SlabWidth = 1.55f;

    private readonly Solid _solid = terrain.Solid;
    private readonly GroundPaints _paints = plan.Paints;

    public Texture Draw()
    {
        var pixels = new byte[Side * Side * 4];
        Parallel.For(0, Side, row =>
        {
            for (var column = 0; column < Side; column++)
            {
                var x = ((column + 0.5f) / Side * 2 * plan.Half) - plan.Half;
                var z = ((row + 0.5f) / Side * 2 * plan.Half) - plan.Half;
                Pixels.Set(pixels, (row * Side) + column, ColorOf(x, z), Openness(x, z));
            }
        });
        return new Texture(Side, Side, pixels) { HasMipmaps = false };
    }

    private Vector3 ColorOf(float x, float z)
    {
        var fine = Noise.Layers(new Vector3(x * 0.8f, 1, z * 0.8f), 3);
        var broad = Noise.Layers(new Vector3(x * 0.11f, 5, z * 0.11f), 3);
        var sand = _paints.Sand.ToVector();
        var bare = Vector3.Lerp(_paints.Rock.ToVector(), sand, 0.45f + (broad * 0.5f));
        var grown = Vector3.Lerp(_paints.Moss.ToVector(), _paints.Dry.ToVector(), Solids.Step(-0.25f, 0.4f, broad + (fine * 0.3f)));
        var color = Vector3.Lerp(bare, grown, Solids.Step(0.12f, 0.5f, terrain.Meadow(x, z) + (fine * 0.25f)));
        color = Vector3.Lerp(color, sand, terrain.Worn(x, z) * (0.75f + (0.35f * fine)));
        foreach (var tower in plan.Towers) color = AddSlabs(color, tower, x, z, fine);
        var depth = plan.Water - terrain.Height(x, z);
        color = Vector3.Lerp(color, _paints.Wet.ToVector(), Solids.Step(-0.75f, -0.1f, depth + (fine * 0.3f)) * 0.8f);
        color = Vector3.Lerp(color, _paints.Bed.ToVector(), Solids.Step(0.1f, 0.9f, depth));
        foreach (var spot in plan.Scorches)
        {
            var away = Vector2.Distance(new Vector2(spot.X, spot.Z), new Vector2(x, z)) + (fine * 1.6f);
            color = Vector3.Lerp(color, _paints.Soot.ToVector(), Solids.Step(spot.Radius, spot.Radius * 0.3f, away) * 0.7f);
        }

        return color * (1 + (0.16f * fine));
    }

    /// <summary>Rings of slabs around a tower, lost where the ground took them back.</summary>
    private Vector3 AddSlabs(Vector3 color, TowerPlan tower, float x, float z, float fine)
    {
        var (east, north) = (x - tower.X, z - tower.Z);
        var away = MathF.Sqrt((east * east) + (north * north));
        if (away > tower.Radius + 8) return color;
        var ring = MathF.Floor(away / SlabWidth);
        var count = MathF.Max(6, MathF.Floor(ring * 5.5f));
        var angle = ((MathF.Atan2(north, east) / MathF.Tau) + Noise.Hash((int)ring, 77)) * count;
        var (slab, along, across) = (MathF.Floor(angle), angle - MathF.Floor(angle), (away / SlabWidth) - ring);
        var joint = MathF.Min(MathF.Min(along, 1 - along) * away * MathF.Tau / count, MathF.Min(across, 1 - across) * SlabWidth);
        var tone = Noise.Hash((int)slab, (int)ring, 5);
        var there = Solids.Step(tower.Radius + 2.2f, tower.Radius - 0.8f, away + (2.4f * fine) + (3 * (tone - 0.5f)));
        var stone = Vector3.Lerp(_paints.Joint.ToVector(), _paints.Slab.ToVector() * (0.84f + (0.26f * tone)), Solids.Step(0.03f, 0.11f, joint));
        return Vector3.Lerp(color, stone * (1 + (0.25f * fine)), there * 0.92f);
    }

    private float Openness(float x, float z)
    {
        var open = _solid.Openness(new Vector3(x, terrain.Height(x, z) + 0.05f, z), Vector3.UnitY, 6);
        foreach (var (at, radius) in terrain.Obstacles)
        {
            var near = Vector2.Distance(at, new Vector2(x, z)) / ((radius * 1.5f) + 0.3f);
            if (near < 1) open *= 0.55f + (0.45f * Solids.Step(0.2f, 1, near));
        }

        return open;
    }
}
