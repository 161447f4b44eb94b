/*
 * Grows the meshes of a broad-crowned tree and a palm, each near or, with fewer corners, far. The
 * broad tree gets its crown from the field in Crown, which is meshed, thinned and coloured before
 * loose leaves and bark tubes are added; the palm follows formulas along a bent trunk line. Both
 * draw with one pen whose colour and surface stay set until changed, so paint has to be chosen
 * before the corners or tubes that need it.
 */
namespace Workshop;

/// <summary>The forms of trees. Their trunks stay near the middle for the first five metres, where the collider is.</summary>
internal static class Trees
{
    private static readonly Paint Bark = 0x5E4838;

    /// <summary>
    /// The second and third clouds sit just above the ends of Umbrella's two branches, so move them
    /// together. Before noise the crown tops out near 8.2 + 1.5 / 2.2 = 8.9, which must stay inside
    /// the box given to Skin.
    /// </summary>
    private static readonly (Vector3 At, float Radius)[] Clouds =
    [
        (new(0.5f, 7.1f, 0.2f), 2.6f), (new(-1.9f, 5.7f, 1.2f), 1.8f), (new(2.5f, 5.6f, -1.5f), 1.7f),
        (new(0.1f, 8.2f, -0.4f), 1.5f), (new(-1, 6.3f, -2.2f), 1.4f),
    ];

    /// <summary>A leaning trunk under stacked flat crowns, whose outlines fray into single leaves.</summary>
    public static MeshPen Umbrella(GrowthPlan growth, bool isFar)
    {
        // Extension methods such as Skin can't be called on a bare method name, only on a
        // delegate.
        Solid crown = Crown;
        var pen = new MeshPen();
        var skin = crown.Skin(new Vector3(-5.5f, 3, -5.5f), new Vector3(5.5f, 10.5f, 5.5f), 0.2f, 2.5f);
        // Leaves grow from the full skin, not the thinned one, and skip the flattest tops and the
        // underside.
        var tips = skin.Points.Where(point => crown.Outward(point, 0.25f).Y is > -0.35f and < 0.9f).ToArray();
        pen.Append(Thinner.Thin(skin, isFar ? 90 : 150), point => Dress(point, 0));
        for (var leaf = 0; leaf < (isFar ? 0 : 130); leaf++)
        {
            var at = tips[(int)(Noise.Hash(leaf, 21) * (tips.Length - 1))];
            var corner = Dress(at, 0.45f * Noise.Hash(leaf, 22));
            // The leaf points away from the crown, turned by its hash less half a radian so that
            // neighbours don't line up.
            var (sine, cosine) = MathF.SinCos(MathF.Atan2(corner.Normal.Z, corner.Normal.X) + Noise.Hash(leaf, 23) - 0.5f);
            var (outward, side) = (new Vector3(cosine, 0, sine), new Vector3(-sine, 0, cosine) * 0.3f);
            (pen.Color, pen.Surface) = (corner.Color, corner.Surface);
            var first = pen.Add(at - side + new Vector3(0, 0.16f, 0), corner.Normal);
            pen.Add(at + side + new Vector3(0, 0.1f, 0), corner.Normal);
            pen.Surface = Surface.Of(glow: 1);
            pen.Add(at + (outward * 0.55f) + new Vector3(0, -0.42f * Noise.Hash(leaf, 24), 0), corner.Normal);
            pen.Triangle(first, first + 1, first + 2);
        }

        pen.With(Bark, 0.05f);
        pen.Tube(
            [new(-0.2f, -0.6f, 0), new(0, 1.2f, 0.1f), new(0.25f, 3.2f, 0), new(0.4f, 7, 0.1f)], [0.5f, 0.27f, 0.22f, 0.1f], isFar ? 3 : 6);
        pen.Tube([new(0.2f, 3.1f, 0), new(-0.8f, 4.5f, 0.6f), new(-1.9f, 5.6f, 1.2f)], [0.15f, 0.11f, 0.06f], 3);
        pen.Tube([new(0.25f, 3.6f, 0), new(1.4f, 4.6f, -0.8f), new(2.5f, 5.5f, -1.5f)], [0.14f, 0.1f, 0.06f], 3);
        return pen;

        Vertex Dress(Vector3 point, float lighter)
        {
            // The upward push before normalizing makes the crown take light, and the lighter
            // paint, more from above.
            var normal = Vector3.Normalize(crown.Outward(point, 0.35f) + new Vector3(0, 0.35f, 0));
            var open = crown.Openness(point, normal, 1.4f);
            var paint = Paint.Mix(growth.Dark, growth.Light, (Solids.Step(-0.7f, 0.9f, normal.Y) * open * 0.75f) + lighter);
            return new Vertex(point, normal, paint.ToVertex(), Surface.Of(open: open));
        }
    }

    /// <summary>A ringed trunk that bends away at its top, under two whorls of feathered fronds.</summary>
    public static MeshPen Palm(GrowthPlan growth, bool isFar)
    {
        var (rings, fronds, feathers) = isFar ? (3, 10, 3) : (6, 12, 5);
        var pen = new MeshPen();
        for (var ring = 0; ring < rings; ring++)
        {
            // Each ring widens upwards and the next starts narrower, which makes the steps: near
            // ring 1 has girth 0.252 and runs from 0.214 to 0.277, then ring 2 starts at 0.198.
            var girth = 0.27f - (0.11f * ring / rings);
            pen.With(Paint.Mix(Bark, 0x8E7A5C, 0.4f + (0.4f * (ring % 2))), 0.05f);
            pen.Tube([Trunk(ring), Trunk(ring + 1)], [ring == 0 ? 0.42f : girth * 0.85f, girth * 1.1f], isFar ? 3 : 5);
        }

        for (var frond = 0; frond < fronds; frond++)
        {
            // 2.4 radians is about the golden angle, so fronds spread around the trunk without
            // stacking up.
            var (sine, cosine) = MathF.SinCos(frond * 2.4f);
            var (outward, side) = (new Vector3(cosine, 0, sine), new Vector3(-sine, 0, cosine));
            // Later fronds stand higher and reach less far. Near, the first has rise 0.4 and its
            // tip ends 1.9 below the trunk's top; the last has 3.7 and ends 1.4 above it.
            var rise = 0.4f + (3.6f * frond / fronds);
            for (var feather = 0; feather < feathers; feather++)
            {
                var (from, to) = (feather / (float)feathers, (feather + 1f) / feathers);
                // Feathers are widest halfway along, at 0.9, and narrow to 0.45 at the tip.
                var width = 0.25f + (0.65f * MathF.Sin(MathF.PI * (0.1f + (0.8f * to))));
                foreach (var hand in (ReadOnlySpan<int>)[-1, 1])
                {
                    var normal = Vector3.UnitY + (side * hand * 0.5f) + (outward * from);
                    pen.With(Paint.Mix(growth.Dark, growth.Light, (from * 0.4f) + (rise * 0.12f)), glow: from);
                    var first = pen.Add(Rib(from), normal);
                    pen.With(Paint.Mix(growth.Dark, growth.Light, (to * 0.4f) + (rise * 0.12f)), glow: to).Add(Rib(to), normal);
                    pen.With(growth.Light, glow: to).Add(Rib(to) + (side * hand * width) - new Vector3(0, width * 0.65f, 0), normal);
                    pen.Triangle(first, first + 1, first + 2);
                }
            }

            Vector3 Rib(float along) =>
                Trunk(rings) + (outward * (3.7f - (rise * 0.25f)) * along) + new Vector3(0, (rise - (2.3f * along)) * along, 0);
        }

        return pen;

        Vector3 Trunk(int ring) => new(1.1f * MathF.Pow(ring / (float)rings, 3), (8.4f * ring / rings) - 0.5f, 0);
    }

    private static float Crown(Vector3 point)
    {
        var distance = 99f;
        foreach (var (at, radius) in Clouds)
        {
            // Stretching the height flattens each cloud, more below its middle than above: radius
            // 2.6 reaches 1.18 up but only 0.62 down.
            var away = (point - at) * new Vector3(1, point.Y < at.Y ? 4.2f : 2.2f, 1);
            distance = Solids.Blend(distance, away.Length() - radius, 0.25f);
        }

        // The last factor leaves the zero surface where it is and only lowers the slope that the
        // stretched height made steeper.
        return (distance + (0.34f * Noise.At(point * 1.7f))) * 0.36f;
    }
}
