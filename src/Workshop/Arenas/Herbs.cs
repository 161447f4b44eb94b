namespace Workshop;

/// <summary>The forms of all that grows low. The glow channel of a plant carries how far a corner sways.</summary>
internal static class Herbs
{
    /// <summary>Of a thicket at size 1.</summary>
    public const float ThicketRadius = 4.5f;

    /// <summary>Sunflower seeds follow each other by this angle: evenly, without rows.</summary>
    private const float Golden = 2.4f;

    /// <summary>From the root of a leaf to its tip, in shares of its measures.</summary>
    private static readonly (float Along, float Away, float Up, float Wide)[] LeafStations =
        [(0, 0, 0, 0), (0.45f, 0.22f, 0.62f, 0.85f), (0.8f, 0.62f, 0.94f, 1), (1, 1.3f, 0.98f, 0)];

    /// <summary>Broad leaves, high enough to hide an animal of middle size.</summary>
    public static MeshPen Thicket(GroundPaints paints)
    {
        const int clumps = 15, leaves = 7;
        var pen = new MeshPen();
        for (var clump = 0; clump < clumps; clump++)
        {
            var root = Around(clump * Golden) * MathF.Sqrt((clump + 0.5f) / clumps) * ThicketRadius * 0.85f;
            var height = 2.8f + (0.9f * Noise.Hash(clump, 81)) - (root.Length() * 0.15f);
            var (dark, light) = (Paint.Mix(paints.Moss, 0x10302C, 0.5f), Paint.Mix(paints.Moss, paints.Dry, 0.4f + Noise.Hash(clump, 82)));
            for (var leaf = 0; leaf < leaves; leaf++)
            {
                var lean = (leaf + 0.5f) / leaves;
                var (reach, tall) = (0.5f + (1.5f * lean), height * (1.15f - (0.6f * lean)));
                Leaf(pen, root - new Vector3(0, 0.6f, 0), (leaf * Golden) + clump, reach, tall, 0.26f, dark, light);
            }
        }

        return pen;
    }

    /// <summary>Arching fronds around a low heart.</summary>
    public static MeshPen Fern(GrowthPlan growth)
    {
        var pen = new MeshPen();
        for (var frond = 0; frond < 9; frond++)
            Leaf(pen, default, frond * Golden, 0.55f + (0.08f * frond), 0.85f - (0.07f * frond), 0.13f, growth.Dark, growth.Light);
        return pen;
    }

    public static MeshPen Agave(GrowthPlan growth)
    {
        var pen = new MeshPen();
        for (var blade = 0; blade < 16; blade++)
        {
            var tip = (Around(blade * Golden) * (0.15f + (0.055f * blade))) + new Vector3(0, 1.15f - (0.05f * blade), 0);
            Blade(pen, default, tip, Around((blade * Golden) + 1.57f) * 0.17f, growth.Dark, growth.Light, sway: 0);
        }

        return pen;
    }

    public static MeshPen Flowers(GrowthPlan growth)
    {
        var pen = new MeshPen();
        for (var flower = 0; flower < 4; flower++)
        {
            var foot = Around(flower * Golden) * (0.15f + (0.15f * flower));
            var head = (foot * 1.15f) + new Vector3(0, 0.2f + (0.2f * Noise.Hash(flower, 61)), 0);
            Blade(pen, foot, head, Around(flower) * 0.035f, growth.Dark, growth.Dark);
            pen.Place = Matrix4x4.CreateFromAxisAngle(Around(flower * 1.9f), 0.7f) * Matrix4x4.CreateTranslation(head);
            Cup(pen, default, 0.075f, 0.035f, 5, growth.Light, sway: 1);
            pen.Place = Matrix4x4.Identity;
        }

        return pen;
    }

    public static MeshPen Reeds(GrowthPlan growth)
    {
        var pen = new MeshPen();
        for (var blade = 0; blade < 11; blade++)
        {
            var foot = Around(blade * Golden) * (0.08f + (0.04f * blade));
            var tip = (foot * 1.8f) + new Vector3(0, 0.8f + (0.7f * Noise.Hash(blade, 71)), 0);
            Blade(pen, foot, tip, Around(blade * 1.7f) * 0.05f, growth.Dark, growth.Light);
        }

        return pen;
    }

    public static MeshPen Lilies(GrowthPlan growth)
    {
        var pen = new MeshPen();
        for (var pad = 0; pad < 3; pad++)
            Cup(pen, Around(pad * Golden) * (0.35f + (0.2f * pad)), 0.42f - (0.07f * pad), 0.02f, 7, growth.Dark);
        Cup(pen, new Vector3(0.3f, 0.03f, 0), 0.17f, 0.18f, 4, growth.Light);
        return pen;
    }

    /// <summary>Grey, to be tinted by the ground.</summary>
    public static MeshPen Tuft()
    {
        var pen = new MeshPen();
        for (var blade = 0; blade < 7; blade++)
        {
            var foot = Around(blade * Golden) * (0.04f + (0.2f * Noise.Hash(blade, 50)));
            var tip = (foot * 1.9f) + new Vector3(0, 0.18f + (0.22f * Noise.Hash(blade, 52)), 0);
            Blade(pen, foot, tip, Around(blade * 1.7f) * 0.038f, 0xBCC4C4, 0xFFFFD8);
        }

        return pen;
    }

    public static MeshPen Crystals(GrowthPlan growth)
    {
        var pen = new MeshPen();
        for (var shard = 0; shard < 5; shard++)
        {
            var (outward, length) = (Around(shard * Golden), 1.7f - (0.26f * shard));
            pen.With(Paint.Mix(growth.Light, growth.Dark, shard * 0.22f), 0.9f, 0.5f);
            pen.Turn(
                (outward * 0.1f * shard) - new Vector3(0, 0.2f, 0), Vector3.UnitY + (outward * (0.1f + (0.2f * shard))), 4, false,
                new(0, length * 0.1f), new(length * 0.75f, length * 0.17f), new(length, 0));
        }

        return pen;
    }

    private static Vector3 Around(float angle) => new(MathF.Cos(angle), 0, MathF.Sin(angle));

    private static void Blade(MeshPen pen, Vector3 foot, Vector3 tip, Vector3 side, Paint dark, Paint light, float sway = 1)
    {
        var normal = Vector3.UnitY + ((tip - foot) with { Y = 0 } * 0.6f);
        var first = pen.With(dark).Add(foot - side, normal);
        pen.Add(foot + side, normal);
        pen.With(light, glow: sway).Add(tip, normal);
        pen.Triangle(first, first + 1, first + 2);
    }

    /// <summary>Rises from its root, widens, and bows to a point.</summary>
    private static void Leaf(MeshPen pen, Vector3 root, float turn, float reach, float height, float width, Paint dark, Paint light)
    {
        var (outward, side, first) = (Around(turn), Around(turn + 1.57f), pen.Vertices.Count);
        foreach (var (along, away, up, wide) in LeafStations)
        {
            var rib = root + (outward * reach * away) + new Vector3(0, height * up, 0);
            (pen.Color, pen.Surface) =
                (Paint.Mix(dark, light, along * along).ToVertex(), Surface.Of(0, 0.1f, along, 0.4f + (0.6f * along)));
            pen.Add(rib - (side * width * wide), Vector3.UnitY + (outward * 0.4f) - (side * 0.6f * wide));
            if (wide > 0) pen.Add(rib + (side * width * wide), Vector3.UnitY + (outward * 0.4f) + (side * 0.6f * wide));
        }

        for (var corner = first; corner < first + 4; corner++) pen.Triangle(corner, corner + 1, corner + 2);
    }

    /// <summary>A blossom, or flat a floating leaf.</summary>
    private static void Cup(MeshPen pen, Vector3 at, float radius, float height, int sides, Paint paint, float sway = 0)
    {
        var middle = pen.With(Paint.Mix(paint, 0x302010, 0.45f), glow: sway).Add(at, Vector3.UnitY);
        pen.With(paint, glow: sway);
        for (var side = 0; side < sides; side++)
        {
            pen.Add(at + (Around(side * MathF.Tau / sides) * radius) + new Vector3(0, height, 0), Vector3.UnitY);
            pen.Triangle(middle, middle + 1 + side, middle + 1 + ((side + 1) % sides));
        }
    }
}
