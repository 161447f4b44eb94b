using System.Numerics;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>Draws letters into the atlas when they are first written at a size.</summary>
internal sealed unsafe class GlyphStore(InterfaceAtlas atlas)
{
    private readonly Dictionary<string, FontFace> _faces = [];
    private readonly Dictionary<GlyphKey, Glyph> _glyphs = new(16384);
    private byte[] _canvas = new byte[256 * 256 * 4];
    private int _generation;

    public FontFace Face(string name)
    {
        if (name.Length == 0) name = FontFiles.Standard;
        if (!_faces.TryGetValue(name, out var face)) _faces[name] = face = new FontFace(name);
        return face;
    }

    /// <param name="character">As Unicode counts it.</param>
    /// <param name="pixels">Height of a line in pixels.</param>
    /// <param name="rim">Pixels that the letter grows on all sides, for dark edges.</param>
    public Glyph Find(FontFace face, int character, int pixels, int rim = 0)
    {
        if (_generation != atlas.Generation)
        {
            _glyphs.Clear();
            _generation = atlas.Generation;
        }

        var key = new GlyphKey(face, character, pixels, rim);
        if (_glyphs.TryGetValue(key, out var known)) return known;
        var glyph = Draw(face, character, pixels, rim);
        // Making room may have thrown all others out.
        if (_generation != atlas.Generation) return Find(face, character, pixels, rim);
        return _glyphs[key] = glyph;
    }

    private Glyph Draw(FontFace face, int character, int pixels, int rim)
    {
        if (character == ' ') return default;
        GlyphInfo* info;
        fixed (byte* data = face.Data) info = Raylib.LoadFontData(data, face.Data.Length, pixels, &character, 1, FontType.Default);
        if (info is null) return default;
        var glyph = info->Image.Width > 0 ? Draw(*info, rim) : default;
        Raylib.UnloadFontData(info, 1);
        return glyph;
    }

    private Glyph Draw(in GlyphInfo letter, int rim)
    {
        var image = letter.Image;
        var (width, height) = (image.Width + (2 * rim), image.Height + (2 * rim));
        if (_canvas.Length < width * height * 4) _canvas = new byte[width * height * 8];
        var drawn = _canvas.AsSpan(0, width * height * 4);
        var gray = new ReadOnlySpan<byte>(image.Data, image.Width * image.Height);
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                var at = ((((height - 1 - y) * width) + x) * 4) + 3;
                drawn[at - 3] = drawn[at - 2] = drawn[at - 1] = 255;
                drawn[at] = Cover(gray, image.Width, image.Height, x - rim, y - rim, rim);
            }
        }

        var offset = new Vector2(letter.OffsetX - rim, letter.OffsetY - rim);
        return new Glyph(atlas.Add(width, height, drawn), offset, new Vector2(width, height));
    }

    /// <summary>The strongest cover within a radius, softened at its end.</summary>
    private static byte Cover(ReadOnlySpan<byte> gray, int width, int height, int x, int y, int radius)
    {
        if (radius == 0) return gray[(y * width) + x];
        var strongest = 0f;
        for (var row = Math.Max(0, y - radius); row <= Math.Min(height - 1, y + radius); row++)
        {
            for (var column = Math.Max(0, x - radius); column <= Math.Min(width - 1, x + radius); column++)
            {
                var ink = gray[(row * width) + column];
                if (ink <= strongest) continue;
                var (i, j) = (column - x, row - y);
                strongest = MathF.Max(strongest, ink * Math.Clamp(radius + 0.5f - MathF.Sqrt((i * i) + (j * j)), 0, 1));
                if (strongest == byte.MaxValue) return byte.MaxValue;
            }
        }

        return (byte)strongest;
    }

    private readonly record struct GlyphKey(FontFace Face, int Character, int Pixels, int Rim);
}

/// <summary>A drawn letter: its picture, and where that lies from the upper left of the letter's line, in pixels.</summary>
internal readonly record struct Glyph(AtlasPlace Place, Vector2 Offset, Vector2 Size);
