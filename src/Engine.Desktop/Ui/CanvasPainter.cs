using System.Numerics;

namespace Engine.Desktop;

/// <summary>Draws all canvases over the finished picture, at its full resolution.</summary>
internal sealed class CanvasPainter
{
    private readonly Runtime _runtime;
    private readonly IGraphicsDevice _device;
    private readonly InterfaceAtlas _atlas = new();
    private readonly GlyphStore _glyphs;
    private readonly InterfaceBatch _batch;
    private readonly ImagePainter _images;
    private readonly TextLayout _layout;
    private Canvas[] _canvases = new Canvas[4];
    private bool _showsAreas;

    /// <summary>Pixels of the picture for one of the window's, in which canvases are laid out.</summary>
    private float _zoom = 1;

    public CanvasPainter(Runtime runtime, IGraphicsDevice device)
    {
        (_runtime, _device) = (runtime, device);
        _glyphs = new GlyphStore(_atlas);
        _layout = new TextLayout(_glyphs);
        _batch = new InterfaceBatch(device, _atlas);
        // What waits to be drawn needs its letters.
        _atlas.Renewing += _batch.Flush;
        _images = new ImagePainter(_batch, _atlas);
        runtime.TextMeasure = new FontMeasure(_glyphs);
    }

    /// <param name="scale">How many times larger the picture is than the window.</param>
    public void Draw(int scale)
    {
        var all = _runtime.Tracked<Canvas>();
        if (all.Length == 0) return;
        var screen = _runtime.Screen;
        _device.SetDepthTest(false);
        _device.SetGlobal(ShaderNames.ViewProjection,
            Matrix4x4.CreateOrthographicOffCenter(0, screen.Width * scale, 0, screen.Height * scale, -1000, 1000));
        _zoom = scale;
        _showsAreas = _runtime.Graphics.Pipeline is GGXRenderPipelineAsset { CurrentSettings.ProfilingOptions: var options }
            && options.HasFlag(GGXRenderPipelineAsset.ProfilingOptions.DebugUi);
        foreach (var canvas in Sort(all))
        {
            foreach (ref readonly var item in canvas.Items) Draw(item, canvas.ScaleFactor * scale, canvas.LegibleFontSize);
        }

        _batch.KeepWithin(default);
        _batch.Flush();
        _device.SetClip(null);
        _device.SetDepthTest(true);
    }

    /// <summary>By order; equal ones stay as they are. There are few.</summary>
    private Span<Canvas> Sort(ReadOnlySpan<Canvas> canvases)
    {
        if (canvases.Length > _canvases.Length) _canvases = new Canvas[canvases.Length * 2];
        for (var index = 0; index < canvases.Length; index++)
        {
            var place = index;
            for (; place > 0 && _canvases[place - 1].Order > canvases[index].Order; place--) _canvases[place] = _canvases[place - 1];
            _canvases[place] = canvases[index];
        }

        return _canvases.AsSpan(0, canvases.Length);
    }

    private void Draw(in DrawItem item, float scale, float legibleFontSize)
    {
        var graphic = item.Graphic;
        var color = graphic.Color * graphic.Tint;
        color = color.WithAlpha(color.A * item.Alpha);
        if (color.A <= 0.002f || item.Clip.X >= item.Clip.Z || item.Clip.Y >= item.Clip.W || graphic.Rect is not { } rect) return;
        var brush = new Brush(rect.LocalToWorld * Matrix4x4.CreateScale(_zoom, _zoom, 1), color, graphic.Material, item.Clip * _zoom);
        if (_showsAreas)
        {
            DrawArea(rect, brush);
            return;
        }

        IMeshModifier? depths = null;
        foreach (var component in graphic.SceneObject.Components)
        {
            if (component is IMaterialModifier modifier && component.Enabled)
                brush = brush with { Material = modifier.GetMaterial(brush.Material) };
            if (component is IMeshModifier reshaper && component.Enabled) depths = reshaper;
        }

        _batch.TakeDepthsFrom(depths, brush.Place);
        _batch.KeepWithin(new ClipCorners(item.Corners.Bounds * _zoom, item.Corners.Radius * _zoom));
        switch (graphic)
        {
            case Image image:
                _images.Draw(image, rect, brush, scale);
                break;
            case RawImage { Texture: { } texture } raw:
                var part = raw.Part;
                _images.DrawPicture(
                    texture, rect.Min, rect.Max, new Vector2(part.X, part.Y), new Vector2(part.X + part.Z, part.Y + part.W), brush);
                break;
            case Text text:
                Draw(text, rect, brush, scale, legibleFontSize * scale);
                break;
            case MeshGraphic mesh:
                Draw(mesh, brush, item.Alpha);
                break;
        }
    }

    private void DrawArea(RectTransform rect, in Brush brush)
    {
        var (low, high, place, color) = (rect.Min, rect.Max, brush.Place, new Color(1, 0.35f, 0.1f, 0.15f).ToBytes());
        _batch.TakeDepthsFrom(null, place);
        _batch.Use(null, null, brush.Clip);
        _batch.Add(Corner(low.X, low.Y), Corner(high.X, low.Y), Corner(high.X, high.Y), Corner(low.X, high.Y));

        StreamVertex Corner(float x, float y) =>
            new(Vector3.Transform(new Vector3(x, y, 0), place), new Vector4(_atlas.White, 0, 0), color, default);
    }

    private void Draw(MeshGraphic mesh, in Brush brush, float alpha)
    {
        mesh.Refresh();
        _batch.Use(mesh.Texture, brush.Material, brush.Clip);
        // Shaders of its own read the mesh's coordinates as they are.
        var isPlain = mesh.Texture is null && brush.Material is null;
        var (vertices, triangles, white) = (mesh.Vertices.Length, mesh.Triangles.Length, _atlas.White);
        for (var corner = 0; corner + 2 < triangles; corner += 3)
        {
            var (a, b, c) = (
                Corner(mesh.Triangles[corner], brush), Corner(mesh.Triangles[corner + 1], brush),
                Corner(mesh.Triangles[corner + 2], brush));
            _batch.Add(a, b, c, c);
        }

        StreamVertex Corner(int index, in Brush with)
        {
            ref readonly var vertex = ref mesh.Vertices[Math.Min(index, vertices - 1)];
            var spot = isPlain ? new Vector4(white, 0, 0) : vertex.Uv0;
            return new StreamVertex(
                Vector3.Transform(vertex.Position, with.Place), spot, vertex.Color.WithAlpha(vertex.Color.A * alpha).ToBytes(),
                with.Material is null ? default : vertex.Uv1);
        }
    }

    private void Draw(Text text, RectTransform rect, in Brush brush, float scale, float legiblePixels)
    {
        if (text.Characters.IsEmpty) return;
        var margins = text.Margins;
        var space = new Vector2(rect.Width - margins.X - margins.Z, rect.Height - margins.Y - margins.W);
        var pixelsPerUnit = brush.PixelsPerUnit;
        if (pixelsPerUnit <= 0) return;
        _layout.Build(text, space.X, space.Y, legiblePixels / pixelsPerUnit);
        text.Growth = _layout.Growth;
        var upper = rect.Max.Y - margins.Y - (text.Vertical switch
        {
            VerticalAlignment.Top => 0,
            VerticalAlignment.Middle => (space.Y - _layout.Size.Y) / 2,
            _ => space.Y - _layout.Size.Y,
        });
        _batch.Use(null, brush.Material, brush.Clip);
        // What flies at the viewer would need larger letters in each frame. It gets them once it stands.
        var enlargement = pixelsPerUnit / scale;
        if (text.Enlargement != enlargement) pixelsPerUnit = MathF.Min(pixelsPerUnit, scale);
        text.Enlargement = enlargement;
        var rim = text.OutlineWidth > 0 ? Math.Max(1, (int)MathF.Round(text.OutlineWidth * pixelsPerUnit)) : 0;
        if (rim > 0)
        {
            Draw(
                text, rect, upper, brush with { Color = text.OutlineColor.WithAlpha(text.OutlineColor.A * brush.Color.A) }, pixelsPerUnit,
                rim);
        }

        Draw(text, rect, upper, brush, pixelsPerUnit, 0);
    }

    private void Draw(Text text, RectTransform rect, float upper, in Brush brush, float pixelsPerUnit, int rim)
    {
        var isRim = rim > 0;
        foreach (ref readonly var line in _layout.Lines)
        {
            var free = rect.Width - text.Margins.X - text.Margins.Z - line.Width;
            var left = rect.Min.X + text.Margins.X
                + (text.Horizontal switch { HorizontalAlignment.Left => 0, HorizontalAlignment.Center => free / 2, _ => free });
            foreach (ref readonly var letter in _layout.Letters.Slice(line.First, line.Count))
            {
                if (letter.Character == Text.SoftHyphen) continue;
                var color = isRim || letter.Color is null ? brush.Color : letter.Color.Value.WithAlpha(brush.Color.A);
                color = color.WithAlpha(color.A * letter.Alpha);
                var at = new Vector2(left + letter.X + letter.Shift, upper - line.Ascent);
                if (letter.Sprite >= 0)
                {
                    if (isRim || text.Sprites[letter.Sprite] is not { Texture: not null } sprite) continue;
                    var low = at - new Vector2(0, letter.Size * 0.18f);
                    _images.DrawSprite(
                        sprite, low, low + new Vector2(letter.Advance, letter.Size),
                        brush with { Color = letter.Color is null ? Color.White.WithAlpha(color.A) : color });
                    _batch.Use(null, brush.Material, brush.Clip);
                    continue;
                }

                Draw(letter, at, brush with { Color = color }, pixelsPerUnit, rim);
            }

            upper -= line.Height;
        }
    }

    private void Draw(in Letter letter, Vector2 baseLine, in Brush brush, float pixelsPerUnit, int rim)
    {
        var pixels = (int)MathF.Round(letter.Size * pixelsPerUnit * letter.Face.LineHeight);
        if (pixels < 4) return;
        var glyph = _glyphs.Find(letter.Face, letter.Character, pixels, rim);
        if (glyph.Size == Vector2.Zero) return;
        var ascent = (int)(letter.Face.Ascent / letter.Face.LineHeight * pixels);
        var offset = new Vector2(glyph.Offset.X, ascent - glyph.Offset.Y - glyph.Size.Y);
        if (brush is { IsUpright: true, IsStretched: false } && pixelsPerUnit == brush.PixelsPerUnit)
        {
            // On whole pixels, else letters blur.
            var place = Vector2.Transform(baseLine, brush.Flat) + offset;
            _images.DrawPixels(new Vector2(MathF.Round(place.X), MathF.Round(place.Y)), glyph.Size, glyph.Place, brush.Color);
            return;
        }

        var low = baseLine + (offset / pixelsPerUnit);
        _images.DrawPlace(low, low + (glyph.Size / pixelsPerUnit), glyph.Place, brush);
    }
}

/// <summary>How a graphic is drawn: from its own space onto the screen, in one colour.</summary>
internal readonly record struct Brush(Matrix4x4 Place, Color Color, Material? Material, Vector4 Clip)
{
    /// <summary>Neither turned nor mirrored.</summary>
    public bool IsUpright => MathF.Abs(Place.M12) < 1e-4f && MathF.Abs(Place.M21) < 1e-4f && Place.M11 > 0 && Place.M22 > 0;

    /// <summary>Wider or narrower than it is high.</summary>
    public bool IsStretched => MathF.Abs(Place.M11 - Place.M22) > 1e-4f;

    /// <summary>The scale of the whole object also counts, so that what is enlarged stays sharp.</summary>
    public float PixelsPerUnit => new Vector2(Place.M21, Place.M22).Length();

    public Matrix3x2 Flat => new(Place.M11, Place.M12, Place.M21, Place.M22, Place.M41, Place.M42);
}
