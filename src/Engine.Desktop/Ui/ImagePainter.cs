using System.Numerics;

namespace Engine.Desktop;

/// <summary>Draws pictures in all the ways an image knows: plain, with a frame that keeps its size, repeated, or partly filled.</summary>
internal sealed class ImagePainter(InterfaceBatch batch, InterfaceAtlas atlas)
{
    public void Draw(Image image, RectTransform rect, in Brush brush, float scale)
    {
        var (min, max) = (rect.Min, rect.Max);
        if (image.Sprite is not { Texture: not null } sprite)
        {
            DrawPlain(image, min, max, brush, scale);
            return;
        }

        if (image.PreservesAspect && image.Kind is ImageKind.Simple or ImageKind.Filled)
            (min, max) = Fit(min, max, sprite.Size, image.Horizontal);
        switch (image.Kind)
        {
            case ImageKind.Sliced when sprite.Border != Vector4.Zero:
                DrawSliced(sprite, image.FrameScale, min, max, min.X + ((max.X - min.X) * Math.Clamp(image.FillAmount, 0, 1)), brush);
                break;
            case ImageKind.Tiled:
                DrawTiled(sprite, min, max, brush);
                break;
            case ImageKind.Filled when image.FillAmount < 1:
                DrawFilled(image, Look(sprite, DotSize(sprite, min, max), brush), min, max, brush);
                break;
            default:
                DrawSprite(sprite, min, max, brush);
                break;
        }
    }

    public void DrawSprite(Sprite sprite, Vector2 min, Vector2 max, in Brush brush) =>
        DrawPlace(min, max, Look(sprite, DotSize(sprite, min, max), brush), brush);

    public void DrawPicture(Texture texture, Vector2 min, Vector2 max, Vector2 from, Vector2 to, in Brush brush)
    {
        batch.Use(texture, brush.Material, brush.Clip);
        DrawPlace(min, max, new AtlasPlace(from, to), brush);
    }

    /// <summary>In the space of the brush, from the texture that the batch uses now.</summary>
    public void DrawPlace(Vector2 min, Vector2 max, AtlasPlace place, in Brush brush)
    {
        var color = brush.Color.ToBytes();
        batch.Add(
            Corner(min, place.Min, color, brush), Corner(new Vector2(min.X, max.Y), new Vector2(place.Min.X, place.Max.Y), color, brush),
            Corner(max, place.Max, color, brush), Corner(new Vector2(max.X, min.Y), new Vector2(place.Max.X, place.Min.Y), color, brush));
    }

    /// <summary>In screen pixels.</summary>
    public void DrawPixels(Vector2 at, Vector2 size, AtlasPlace place, Color color) =>
        DrawPlace(at, at + size, place, new Brush(Matrix4x4.Identity, color, null, default));

    private static StreamVertex Corner(
        Vector2 at, Vector2 spot, uint color, in Brush brush, Vector4 extra = default, Vector2 local = default) =>
        new(Vector3.Transform(new Vector3(at, 0), brush.Place), new Vector4(spot, local.X, local.Y), color, extra);

    /// <summary>Of the direction in which the sprite is stretched more.</summary>
    private static float DotSize(Sprite sprite, Vector2 min, Vector2 max)
    {
        var share = (max - min) / (sprite.Size * sprite.PixelsPerUnit);
        return MathF.Max(share.X, share.Y);
    }

    private static (Vector2 Min, Vector2 Max) Fit(Vector2 min, Vector2 max, Vector2 size, HorizontalAlignment horizontal)
    {
        if (size.X <= 0 || size.Y <= 0) return (min, max);
        var room = max - min;
        size *= MathF.Min(room.X / size.X, room.Y / size.Y);
        min += (room - size) * new Vector2((int)horizontal / 2f, 0.5f);
        return (min, min + size);
    }

    /// <summary>A coloured rectangle. Its edges lie on whole pixels, so that thin lines neither blur nor vanish.</summary>
    private void DrawPlain(Image image, Vector2 min, Vector2 max, in Brush brush, float scale)
    {
        if (max.X <= min.X || max.Y <= min.Y) return;
        batch.Use(null, brush.Material, brush.Clip);
        var white = new AtlasPlace(atlas.White, atlas.White);
        if (image.Kind == ImageKind.Filled && image.FillAmount < 1)
        {
            DrawFilled(image, white, min, max, brush);
            return;
        }

        if (!brush.IsUpright)
        {
            DrawPlace(min, max, white, brush);
            return;
        }

        var (low, high) = (Vector2.Transform(min, brush.Flat), Vector2.Transform(max, brush.Flat));
        low = new Vector2(MathF.Round(low.X), MathF.Round(low.Y));
        high = Vector2.Max(new Vector2(MathF.Round(high.X), MathF.Round(high.Y)), low + Vector2.One);
        var onScreen = new Brush(Matrix4x4.Identity, brush.Color, null, default);
        if (image.CornerRadius <= 0)
        {
            DrawPlace(low, high, white, onScreen);
            return;
        }

        var half = (high - low) / 2;
        var shape = new Vector4(half, MathF.Min(image.CornerRadius * scale, MathF.Min(half.X, half.Y)), 0);
        var color = brush.Color.ToBytes();
        batch.Add(
            Corner(low, atlas.White, color, onScreen, shape, -half),
            Corner(new Vector2(low.X, high.Y), atlas.White, color, onScreen, shape, new Vector2(-half.X, half.Y)),
            Corner(high, atlas.White, color, onScreen, shape, half),
            Corner(new Vector2(high.X, low.Y), atlas.White, color, onScreen, shape, new Vector2(half.X, -half.Y)));
    }

    /// <summary>Where the sprite's picture lies, with the batch turned to its texture.</summary>
    /// <param name="dot">How large one dot of the picture is drawn, in the space of the brush.</param>
    private AtlasPlace Look(Sprite sprite, float dot, in Brush brush)
    {
        var texture = sprite.Texture!;
        var shared = atlas.Find(texture, texture.Density / (dot * brush.PixelsPerUnit));
        batch.Use(shared is null ? texture : null, brush.Material, brush.Clip);
        var whole = shared ?? new AtlasPlace(Vector2.Zero, Vector2.One);
        if (sprite.Part.Z <= 0) return whole;
        var size = new Vector2(texture.Width, texture.Height) / texture.Density;
        var (from, to) = (
            new Vector2(sprite.Part.X, sprite.Part.Y) / size,
            new Vector2(sprite.Part.X + sprite.Part.Z, sprite.Part.Y + sprite.Part.W) / size);
        var span = whole.Max - whole.Min;
        return new AtlasPlace(whole.Min + (span * from), whole.Min + (span * to));
    }

    /// <summary>Corners keep their size. What lies right of the end is left out, so that a bar fills without being squeezed.</summary>
    private void DrawSliced(Sprite sprite, float frameScale, Vector2 min, Vector2 max, float end, in Brush brush)
    {
        var (picture, room, dot) = (sprite.Size * sprite.PixelsPerUnit, max - min, frameScale / sprite.PixelsPerUnit);
        // A frame never grows larger than the rectangle.
        var least = new Vector2(sprite.Border.X + sprite.Border.Z, sprite.Border.Y + sprite.Border.W) * dot;
        dot *= MathF.Min(1, MathF.Min(room.X / MathF.Max(least.X, 0.001f), room.Y / MathF.Max(least.Y, 0.001f)));
        var (place, frame) = (Look(sprite, dot, brush), sprite.Border * dot);
        var span = (place.Max - place.Min) / picture;
        ReadOnlySpan<float> x = [min.X, min.X + frame.X, max.X - frame.Z, max.X], y = [min.Y, min.Y + frame.Y, max.Y - frame.W, max.Y];
        ReadOnlySpan<float> u = [place.Min.X, place.Min.X + (sprite.Border.X * span.X), place.Max.X - (sprite.Border.Z * span.X),
            place.Max.X];
        ReadOnlySpan<float> v = [place.Min.Y, place.Min.Y + (sprite.Border.Y * span.Y), place.Max.Y - (sprite.Border.W * span.Y),
            place.Max.Y];
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
            {
                var (right, width) = (MathF.Min(x[column + 1], end), x[column + 1] - x[column]);
                if (right <= x[column] || y[row + 1] <= y[row]) continue;
                var edge = u[column] + ((u[column + 1] - u[column]) * (right - x[column]) / width);
                DrawPlace(
                    new Vector2(x[column], y[row]), new Vector2(right, y[row + 1]),
                    new AtlasPlace(new Vector2(u[column], v[row]), new Vector2(edge, v[row + 1])), brush);
            }
        }
    }

    private void DrawTiled(Sprite sprite, Vector2 min, Vector2 max, in Brush brush)
    {
        var (place, size) = (Look(sprite, 1 / sprite.PixelsPerUnit, brush), Vector2.Max(sprite.Size, Vector2.One));
        for (var y = min.Y; y < max.Y; y += size.Y)
        {
            for (var x = min.X; x < max.X; x += size.X)
            {
                var (low, high) = (new Vector2(x, y), Vector2.Min(new Vector2(x, y) + size, max));
                DrawPlace(low, high, new AtlasPlace(place.Min, place.Min + ((place.Max - place.Min) * (high - low) / size)), brush);
            }
        }
    }

    private void DrawFilled(Image image, AtlasPlace place, Vector2 min, Vector2 max, in Brush brush)
    {
        var amount = Math.Clamp(image.FillAmount, 0, 1);
        if (amount <= 0) return;
        if (image.FillMethod is FillMethod.Horizontal or FillMethod.Vertical)
        {
            var axis = image.FillMethod == FillMethod.Horizontal ? Vector2.UnitX : Vector2.UnitY;
            var cut = axis * (1 - amount);
            var (from, to) = image.FillOrigin == 0 ? (Vector2.Zero, Vector2.One - cut) : (cut, Vector2.One);
            var (room, span) = (max - min, place.Max - place.Min);
            DrawPlace(min + (room * from), min + (room * to), new AtlasPlace(place.Min + (span * from), place.Min + (span * to)), brush);
            return;
        }

        DrawFan(RadialFill.Of(image.FillMethod, image.FillOrigin, image.FillsClockwise), amount, place, min, max, brush);
    }

    /// <summary>A fan of triangles around the fill's centre, from one edge point to the next.</summary>
    private void DrawFan(in RadialFill fill, float amount, AtlasPlace place, Vector2 min, Vector2 max, in Brush brush)
    {
        var (color, room, span) = (brush.Color.ToBytes(), max - min, place.Max - place.Min);
        var middle = Corner(min + (room * fill.Centre), place.Min + (span * fill.Centre), color, brush);
        var end = fill.Sweep * amount;
        var angle = 0f;
        var last = Edge(0, fill, brush);
        while (angle < end)
        {
            angle = MathF.Min(fill.NextCorner(angle), end);
            var next = Edge(angle, fill, brush);
            batch.Add(middle, last, next, next);
            last = next;
        }

        StreamVertex Edge(float at, in RadialFill by, in Brush with)
        {
            var share = by.EdgeAt(at);
            return Corner(min + (room * share), place.Min + (span * share), color, with);
        }
    }
}

/// <summary>A hand that sweeps over a unit square. Angles are degrees from the start.</summary>
internal readonly record struct RadialFill(Vector2 Centre, float Start, float Sweep, float Direction)
{
    public static RadialFill Of(FillMethod method, int origin, bool isClockwise)
    {
        var direction = isClockwise ? -1 : 1;
        return method switch
        {
            // Origins: bottom, right, top, left.
            FillMethod.Radial360 => new RadialFill(new Vector2(0.5f), -90 + (origin * 90), 360, direction),
            FillMethod.Radial180 => new RadialFill(
                origin switch { 0 => new(0.5f, 0), 1 => new(1, 0.5f), 2 => new(0.5f, 1), _ => new(0, 0.5f) },
                (isClockwise ? 180 : 0) + (origin * 90), 180, direction),
            // Corners: lower left, upper left, upper right, lower right.
            _ => new RadialFill(
                origin switch { 0 => new(0, 0), 1 => new(0, 1), 2 => new(1, 1), _ => new(1, 0) }, (isClockwise ? 90 : 0) - (origin * 90),
                90, direction),
        };
    }

    /// <summary>The next angle at which the hand points to a corner, or its end.</summary>
    public float NextCorner(float angle)
    {
        // From the middle or from a corner they lie at multiples of 45 degrees, from the middle of a side they don't.
        if (Sweep != 180) return (MathF.Floor((angle / 45) + 0.001f) + 1) * 45;
        return angle < 63.4f ? 63.435f : angle < 116.5f ? 116.565f : 180;
    }

    /// <summary>Where the hand leaves the square.</summary>
    public Vector2 EdgeAt(float angle)
    {
        var (sine, cosine) = MathF.SinCos((Start + (angle * Direction)) * Vectors.RadiansPerDegree);
        var reach = float.MaxValue;
        if (MathF.Abs(cosine) > 1e-5f) reach = MathF.Min(reach, ((cosine > 0 ? 1 : 0) - Centre.X) / cosine);
        if (MathF.Abs(sine) > 1e-5f) reach = MathF.Min(reach, ((sine > 0 ? 1 : 0) - Centre.Y) / sine);
        return Vector2.Clamp(Centre + (new Vector2(cosine, sine) * reach), Vector2.Zero, Vector2.One);
    }
}
