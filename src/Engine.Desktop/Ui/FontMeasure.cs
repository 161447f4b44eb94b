using System.Numerics;

namespace Engine.Desktop;

/// <summary>Answers layouts how much room a text takes in the game's own fonts. It needs no window.</summary>
public sealed class FontMeasure : ITextMeasure
{
    /// <summary>A line may reach over its rectangle by such a share of its height, where no letter has anything.</summary>
    private const float Spare = 0.2f;

    private readonly GlyphStore _glyphs;
    private readonly TextLayout _layout;

    /// <summary>For tests: a window brings its own.</summary>
    public FontMeasure()
        : this(new GlyphStore(new InterfaceAtlas()))
    {
    }

    internal FontMeasure(GlyphStore glyphs) => (_glyphs, _layout) = (glyphs, new TextLayout(glyphs));

    public Vector2 Measure(Text text, float width)
    {
        _layout.Build(text, width, float.PositiveInfinity);
        return _layout.Size;
    }

    public float MeasureStart(Text text, int characters)
    {
        var (face, width) = (_glyphs.Face(text.Font), 0f);
        foreach (var character in text.Characters[..characters].EnumerateRunes()) width += face.Advance(character.Value) * text.FontSize;
        return width;
    }

    /// <summary>Whether its rectangle has room for all of it, as small as it may get.</summary>
    public bool Fits(Text text)
    {
        var margins = text.Margins;
        var room = text.Rect!.Size - new Vector2(margins.X + margins.Z, margins.Y + margins.W);
        _layout.Build(text, room.X, room.Y);
        return _layout.Size.X <= room.X + 1 && _layout.Size.Y <= room.Y + (text.FontSize * Spare);
    }
}
