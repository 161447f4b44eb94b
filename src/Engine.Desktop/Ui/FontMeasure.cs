using System.Numerics;

namespace Engine.Desktop;

/// <summary>Answers layouts how much room a text takes in the game's own fonts. It needs no window.</summary>
internal sealed class FontMeasure(GlyphStore glyphs) : ITextMeasure
{
    private readonly TextLayout _layout = new(glyphs);

    public Vector2 Measure(Text text, float width)
    {
        _layout.Build(text, width, float.PositiveInfinity);
        return _layout.Size;
    }

    public float MeasureStart(Text text, int characters)
    {
        var (face, width) = (glyphs.Face(text.Font), 0f);
        foreach (var character in text.Characters[..characters].EnumerateRunes()) width += face.Advance(character.Value) * text.FontSize;
        return width;
    }
}
