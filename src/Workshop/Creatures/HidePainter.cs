using Engine;

namespace Workshop;

/// <summary>
/// Paints the hide as two views in one picture: from the side, and where that has only ground, from above. Each texel marches to the skin
/// and asks for the colour of that place, so the views agree where they meet.
/// </summary>
internal sealed class HidePainter
{
    private const int Width = 768;

    /// <summary>The height below which the view from above lies, with the spine at its upper edge. The lit shader knows it too.</summary>
    private const float Fold = -0.4f;

    private readonly Anatomy _anatomy;
    private readonly CreaturePlan _plan;
    private readonly HideMarks _marks;

    public HidePainter(Anatomy anatomy)
    {
        (_anatomy, _plan, _marks) = (anatomy, anatomy.Plan, new HideMarks(anatomy));
        var bottom = Fold - anatomy.Max.X;
        Area = new Vector4(anatomy.Min.Z, bottom, anatomy.Max.Z - anatomy.Min.Z, anatomy.Max.Y - bottom);
    }

    /// <summary>What the picture covers: lower corner (z, y) and size, in metres.</summary>
    public Vector4 Area { get; }

    /// <summary>Where a place of the skin lies in the picture, in the metres of <see cref="Area"/>.</summary>
    public static Vector2 PlaceOf(Vector3 point, Vector3 normal)
    {
        // From above, the body hides the feet.
        var isTop = point.Y > 0.5f && normal.Y * 1.2f > MathF.Max(MathF.Abs(normal.X), MathF.Abs(normal.Z));
        return new Vector2(point.Z, isTop ? Fold - MathF.Abs(point.X) : point.Y);
    }

    /// <summary>Alpha above a half tells how rough the scales are, and below it how much the place glows.</summary>
    public Texture Draw()
    {
        var height = Math.Clamp((int)(Width * Area.W / Area.Z), 64, Width);
        var pixels = new byte[Width * height * 4];
        Parallel.For(0, height, row =>
        {
            var y = Area.Y + ((row + 0.5f) / height * Area.W);
            for (var column = 0; column < Width;)
            {
                var z = Area.X + ((column + 0.5f) / Width * Area.Z);
                // The view from above goes on past the spine, so that no filter mixes the other view into it.
                var (skin, away) = y > Fold / 2
                    ? FindSkin(new Vector3(_anatomy.Max.X, y, z), -Vector3.UnitX)
                    : FindSkin(new Vector3(MathF.Abs(Fold - y), _anatomy.Max.Y, z), -Vector3.UnitY);
                var (color, alpha) = ColorOf(skin);
                // Far from the body one colour does for many texels: only a distant, blurred view ever sees them.
                var end = Math.Min(Width, column + 1 + (int)(MathF.Max(0, away - 0.03f) * 0.7f * Width / Area.Z));
                for (; column < end; column++) Pixels.Set(pixels, (row * Width) + column, color, alpha);
            }
        });
        return new Texture(Width, height, pixels);
    }

    /// <summary>A ray that misses takes the place where it came nearest.</summary>
    private (Vector3 At, float Away) FindSkin(Vector3 point, Vector3 way)
    {
        var (nearest, least) = (point, 9f);
        for (var step = 0; step < 60 && point is { X: >= 0, Y: > Fold }; step++)
        {
            var distance = _anatomy.Body(point);
            if (distance < least) (least, nearest) = (distance, point);
            if (distance < 0.006f) break;
            point += way * MathF.Max(distance * 0.7f, 0.01f);
        }

        return (nearest, least);
    }

    /// <summary>Above 0 where the skin curves away on all sides, below in a crease.</summary>
    private float Bulge(Vector3 point, float reach)
    {
        var sum = -6 * _anatomy.Body(point);
        foreach (var axis in (ReadOnlySpan<Vector3>)[Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ])
            sum += _anatomy.Body(point + (axis * reach)) + _anatomy.Body(point - (axis * reach));
        return (sum / reach) - 0.35f;
    }

    private (Vector3 Color, float Alpha) ColorOf(Vector3 point)
    {
        var (head, hide, spot) = (_plan.Head, _plan.Hide, _marks.Locate(point));
        var color = Vector3.Lerp(hide.Belly.ToVector() * 0.86f, hide.Flank.ToVector(), Solids.Step(128, 102, spot.Angle));
        color = Vector3.Lerp(color, hide.Back.ToVector(), Solids.Step(80, 22, spot.Angle));
        var glow = 0f;
        foreach (var mark in hide.Marks)
        {
            var depth = _marks.Depth(mark, spot);
            if (mark.Rim is { } rim) color = Vector3.Lerp(color, rim.ToVector(), Solids.Step(-0.52f, -0.34f, depth));
            var cover = Solids.Step(-0.1f, 0.1f, depth);
            color = Vector3.Lerp(color, mark.Paint.ToVector(), cover * 0.94f);
            glow = Solids.Mix(glow, mark.Glow, cover);
        }

        // Folds across the belly, and a skin that is nowhere even.
        color *= 1 - (0.14f * Solids.Step(112, 130, spot.Angle) * Solids.Step(0.4f, 1, MathF.Sin(spot.Along * 160 / _plan.Length)));
        color *= 1 + (0.14f * Noise.Layers(point * 9, 2)) + (0.2f * spot.Warp);
        var (near, next) = Noise.Cells(point * 17 / MathF.Sqrt(_plan.Length));
        color *= 1 + (Solids.Step(125, 85, spot.Angle) * (1 - glow) * (Solids.Step(0, 0.3f, next - near) - 0.7f) * 0.2f);
        // Hollows between muscles are darker, and what stands out is worn pale.
        color *= Math.Clamp(0.97f + (Bulge(point, MathF.Sqrt(_plan.Length) * 0.07f) * 0.5f), 0.7f, 1.08f);
        if (spot.Head > 0.5f)
        {
            var place = _anatomy.Skull.ToHead(point);
            var beak = head.Beak ? Solids.Step(0.62f, 0.68f, (place.Z / head.Length) + (0.08f * spot.Warp)) : 0;
            color = Vector3.Lerp(color, hide.Horn.ToVector() * 0.75f, beak);
            color *= 0.35f + (0.65f * Solids.Step(head.EyeSize * 1.1f, head.EyeSize * 2.4f, Vector3.Distance(place, _anatomy.Eye)));
        }

        return (color, (0.5f + (0.5f * Solids.Step(145, 80, spot.Angle))) * (1 - glow));
    }
}
