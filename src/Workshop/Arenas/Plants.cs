using System.Numerics;

namespace Workshop;

/// <summary>Umbrella trees, crown ferns and tufts of grass. Their glow channel carries how far a corner sways.</summary>
internal sealed class Plants(Scenery scenery, Terrain terrain, ArenaPlan plan)
{
    private static readonly (Vector3 At, float Radius)[] Clouds =
    [
        (new(0.5f, 6.3f, 0.2f), 2.5f), (new(-1.3f, 5.3f, 0.9f), 1.6f), (new(1.9f, 5.2f, -1.2f), 1.5f),
        (new(0.2f, 7.2f, -0.4f), 1.5f), (new(-0.6f, 5.6f, -1.7f), 1.25f),
    ];

    /// <summary>Of a thicket at size 1.</summary>
    public const float ThicketRadius = 4.5f;

    /// <summary>Reeds and fronds, high enough to hide an animal of middle size.</summary>
    public static MeshPen Thicket()
    {
        const int clumps = 19;
        var pen = new MeshPen();
        for (var clump = 0; clump < clumps; clump++)
        {
            // Sunflower seeds lie like this: evenly, without rows.
            var away = MathF.Sqrt((clump + 0.5f) / clumps) * ThicketRadius * 0.92f;
            var (sine, cosine) = MathF.SinCos(clump * 2.4f);
            var (height, dark) = (2.3f + (1.1f * Noise.Hash(clump, 81)) - (away * 0.12f), Noise.Hash(clump, 82));
            for (var leaf = 0; leaf < 7; leaf++)
            {
                var (turnSine, turnCosine) = MathF.SinCos((leaf * MathF.Tau / 7) + clump);
                Vector3 outward = new(turnCosine, 0, turnSine), side = new Vector3(-turnSine, 0, turnCosine) * 0.2f;
                var (root, lean) = (new Vector3(cosine * away, -0.1f, sine * away), 0.35f + (0.5f * Noise.Hash(clump, leaf, 83)));
                var tall = height * (0.75f + (0.3f * Noise.Hash(clump, leaf, 84)));
                var first = pen.Vertices.Count;
                for (var station = 0; station < 3; station++)
                {
                    var along = station / 2f;
                    var rib = root + (outward * lean * along * along * 1.4f) + new Vector3(0, tall * along * (1.15f - (0.15f * along)), 0);
                    pen.Color = Paint.Mix(Paint.Mix(0x2E5238, 0x4A6A3A, dark), 0xA4B45A, along * along).ToVertex();
                    pen.Surface = Surface.Of(0, 0.1f, along * 0.8f, 0.35f + (0.65f * along));
                    var width = side * (station == 1 ? 1.25f : 0.6f);
                    if (station == 2)
                    {
                        pen.Add(rib, Vector3.UnitY + (outward * 0.4f));
                        continue;
                    }

                    pen.Add(rib - width, Vector3.UnitY + (outward * 0.4f) - side);
                    pen.Add(rib + width, Vector3.UnitY + (outward * 0.4f) + side);
                }

                pen.Triangle(first, first + 2, first + 3);
                pen.Triangle(first, first + 3, first + 1);
                pen.Triangle(first + 2, first + 4, first + 3);
            }
        }

        return pen;
    }

    public void Add()
    {
        for (var grove = 0; grove < plan.Trees.Length; grove++) Add(plan.Trees[grove], grove);
        scenery.AddKind("Fern.Crown", Fern(), 1.3f, 75);
        for (var index = 0; index < plan.Ferns * 4 && scenery.CountOf("Fern.Crown") < plan.Ferns; index++)
        {
            var at = Scatter(index, 41);
            if (terrain.Meadow(at.X, at.Y) < 0.35f || IsWet(at)) continue;
            var (size, shade) = (0.7f + (0.9f * Noise.Hash(index, 43)), 0.85f + (0.3f * Noise.Hash(index, 44)));
            scenery.Scatter("Fern.Crown", at, 0.05f, size, index, shade, index);
        }

        scenery.AddKind("Grass.Tuft", Tuft(), 0.5f, 25);
        for (var index = 0; index < plan.Grass * 2.4f && scenery.CountOf("Grass.Tuft") < plan.Grass; index++)
        {
            var at = Scatter(index, 61);
            var green = terrain.Meadow(at.X, at.Y);
            if (green < 0.25f + (0.5f * Noise.Hash(index, 63)) || IsWet(at)) continue;
            scenery.Scatter("Grass.Tuft", at, 0.04f, 0.75f + (0.9f * Noise.Hash(index, 64) * green), index, 0, index);
        }
    }

    private Vector2 Scatter(int index, int seed) =>
        terrain.Stretch(new Vector2(Noise.Hash(index, seed) - 0.5f, Noise.Hash(index, seed + 1) - 0.5f) * plan.Rim.Radius * 1.82f);

    private bool IsWet(Vector2 at) => terrain.Height(at.X, at.Y) < plan.Water + 0.22f;

    private void Add(GrovePlan grove, int number)
    {
        var name = $"Tree.{number}";
        scenery.AddKind(name, Tree(grove), 8, 220);
        for (var index = 0; index < grove.Count * 8 && scenery.CountOf(name) < grove.Count; index++)
        {
            var angle = Noise.Hash(index, number, 31) * MathF.Tau;
            var (sine, cosine) = MathF.SinCos(angle);
            var at = terrain.Stretch(new Vector2(cosine, sine) * plan.Rim.Radius * (0.41f + (0.59f * Noise.Hash(index, number, 32))));
            if (terrain.Steepness(at.X, at.Y, 1) > 1.1f || terrain.Height(at.X, at.Y) < -0.3f || terrain.Worn(at.X, at.Y) > 0.3f) continue;
            if (terrain.IsKeptFree(at, 2)) continue;
            var (size, shade) = (0.75f + (0.55f * Noise.Hash(index, number, 33)), 0.9f + (0.2f * Noise.Hash(index, 6)));
            scenery.Scatter(name, at, 0, size, angle * 3, shade, index, 0.8f);
        }
    }

    /// <summary>A leaning trunk and stacked flat crowns.</summary>
    private static MeshPen Tree(GrovePlan grove)
    {
        Solid crown = Crown;
        var pen = new MeshPen();
        pen.Append(Thinner.Thin(crown.Skin(new Vector3(-5, 3, -5), new Vector3(5, 9.5f, 5), 0.2f, 2.5f), 230), point =>
        {
            var normal = Vector3.Normalize(crown.Outward(point, 0.25f) + new Vector3(0, 0.25f, 0));
            var open = crown.Openness(point, normal, 1.4f);
            var paint = Paint.Mix(grove.Dark, grove.Light, (Solids.Step(-0.5f, 0.9f, normal.Y) * open) + (0.25f * Noise.At(point * 2)));
            return new Vertex(point, normal, paint.ToVertex(), Surface.Of(open: open));
        });
        pen.With(0x6B5748, 0.05f);
        pen.Tube([new(-0.2f, -0.6f, 0), new(0.05f, 1.4f, 0.1f), new(0.4f, 3.2f, 0), new(0.35f, 5, 0.1f), new(0.4f, 6.2f, 0.1f)], [0.42f, 0.24f, 0.19f, 0.15f, 0.08f], 6);
        pen.Tube([new(0.3f, 3.1f, 0), new(-0.5f, 4.3f, 0.5f), new(-1.3f, 5.2f, 0.9f)], [0.13f, 0.09f, 0.05f], 4);
        pen.Tube([new(0.35f, 3.6f, 0), new(1.2f, 4.4f, -0.7f), new(1.9f, 5, -1.2f)], [0.12f, 0.08f, 0.05f], 4);
        return pen;
    }

    private static float Crown(Vector3 point)
    {
        var distance = 99f;
        foreach (var (at, radius) in Clouds)
        {
            var away = (point - at) * new Vector3(1, point.Y < at.Y ? 3.4f : 1.9f, 1);
            distance = Solids.Blend(distance, away.Length() - radius, 0.35f);
        }

        return (distance + (0.34f * Noise.At(point * 1.7f)) + (0.16f * Noise.At(point * 4))) * 0.42f;
    }

    /// <summary>Arching fronds around a low heart.</summary>
    private static MeshPen Fern()
    {
        var pen = new MeshPen();
        for (var frond = 0; frond < 9; frond++)
        {
            var (sine, cosine) = MathF.SinCos((frond * MathF.Tau / 9) + (0.3f * Noise.Hash(frond, 1)));
            Vector3 outward = new(cosine, 0, sine), side = new(-sine, 0, cosine);
            var reach = 0.9f + (0.35f * Noise.Hash(frond, 2));
            var first = pen.Vertices.Count;
            for (var station = 0; station <= 3; station++)
            {
                var along = station / 3f;
                var width = 0.17f * MathF.Sin(MathF.PI * MathF.Min(0.97f, (along * 0.88f) + 0.12f));
                var rib = (outward * reach * along) + new Vector3(0, 0.12f + (1.15f * along) - (1.05f * along * along) - (width * 0.5f), 0);
                pen.Color = Paint.Mix(0x4E7A4C, 0xA9BE62, along).ToVertex();
                pen.Surface = Surface.Of(0, 0.1f, along, 0.6f + (0.4f * along));
                pen.Add(rib - (side * width), Vector3.UnitY + (outward * 0.3f) - (side * 0.5f));
                pen.Add(rib + (side * width), Vector3.UnitY + (outward * 0.3f) + (side * 0.5f));
                if (station == 0) continue;
                var a = first + (station * 2) - 2;
                pen.Triangle(a, a + 2, a + 3);
                pen.Triangle(a, a + 3, a + 1);
            }
        }

        return pen;
    }

    private static MeshPen Tuft()
    {
        var pen = new MeshPen();
        for (var blade = 0; blade < 7; blade++)
        {
            var (sine, cosine) = MathF.SinCos(blade * 2.4f);
            var (sideSine, sideCosine) = MathF.SinCos(blade * 1.7f);
            Vector3 outward = new(cosine, 0, sine), side = new Vector3(sideCosine, 0, sideSine) * 0.028f;
            var foot = outward * (0.06f + (0.26f * Noise.Hash(blade, 50)));
            var tip = foot + (outward * (0.05f + (0.13f * Noise.Hash(blade, 51)))) + new Vector3(0, 0.16f + (0.22f * Noise.Hash(blade, 52)), 0);
            pen.Color = new Paint(0xB4B4B4).ToVertex();
            pen.Surface = Surface.Of(open: 0.8f);
            var first = pen.Add(foot - side, Vector3.UnitY);
            pen.Add(foot + side, Vector3.UnitY);
            pen.Color = new Paint(0xDCE2BE).ToVertex();
            pen.Surface = Surface.Of(glow: 1);
            pen.Add(tip, Vector3.UnitY);
            pen.Triangle(first, first + 1, first + 2);
        }

        return pen;
    }
}
