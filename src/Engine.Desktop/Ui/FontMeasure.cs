using System.Numerics;

namespace Engine.Desktop;

/// <summary>Answers layouts how much room a text takes in the game's own fonts. It needs no window.</summary>
internal sealed class FontMeasure(GlyphStore glyphs) : ITextMeasure
{
    private readonly TextLayout _layout = new(glyphs);

    public Vector2 Measure(Text text, float width)
    {
        // How wide it would like to be depends on how high it is: it grows no further than the lines that it has.
        var height = float.PositiveInfinity;
        if (float.IsInfinity(width) && text.Rect is { } rect) height = rect.Height - text.Margins.Y - text.Margins.W;
        _layout.Build(text, width, height, text.LegibleFontSize);
        return _layout.Size;
    }

    public float MeasureStart(Text text, int characters)
    {
        var (face, width) = (glyphs.Face(text.Font), 0f);
        foreach (var character in text.Characters[..characters].EnumerateRunes()) width += face.Advance(character.Value) * text.FontSize;
        return width;
    }
}
