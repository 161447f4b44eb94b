using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Engine.Desktop;

/// <summary>One letter or sprite of a text: where it stands, in canvas units from its line's start, and how it looks.</summary>
internal struct Letter
{
    public int Character;

    /// <summary>Number of a sprite; -1 for letters.</summary>
    public int Sprite;

    public int Line;
    public float X;
    public float Advance;

    /// <summary>From the start of its room to its own.</summary>
    public float Shift;
    public float Size;
    public FontFace Face;

    /// <summary>Null for the text's own.</summary>
    public Color? Color;

    public float Alpha;
}

internal record struct TextLine(float Width, float Height, float Ascent, int First, int Count);

/// <summary>
/// Breaks a text into lines. Understands the tags color, alpha, size, sprite, b and i; what looks like a tag but is none stays text.
/// Reused for each text, so that running numbers cost no memory.
/// </summary>
internal sealed class TextLayout(GlyphStore glyphs)
{
    private const float MostGrowth = 1.7f;

    /// <summary>A line may reach over its room by such a share of its height, where no letter has anything.</summary>
    private const float Spare = 0.2f;

    private const char Ellipsis = '…';

    private readonly List<Letter> _letters = new(512);
    private readonly List<TextLine> _lines = new(16);
    private bool _hasBrokenWord;

    public ReadOnlySpan<Letter> Letters => CollectionsMarshal.AsSpan(_letters);

    public ReadOnlySpan<TextLine> Lines => CollectionsMarshal.AsSpan(_lines);

    public Vector2 Size { get; private set; }

    /// <summary>Too long at its smallest size, the line ends in an ellipsis.</summary>
    public bool IsShortened { get; private set; }

    /// <summary>What legible letters made of the font size; never below 1.</summary>
    public float Growth { get; private set; }

    /// <param name="text">What to lay out.</param>
    /// <param name="width">Longest line.</param>
    /// <param name="height">Space for all lines; only texts that may shrink or grow care.</param>
    /// <param name="legible">The size up to which its letters grow if there is room.</param>
    public void Build(Text text, float width, float height, float legible = 0)
    {
        var factor = 1f;
        IsShortened = false;
        BuildAt(text, width, factor);
        Growth = 1;
        if (legible > text.FontSize && Grow(text, width, height, legible / text.FontSize)) return;
        // Factors are compared, not sizes: 26 * (14 / 26) is a little more than 14, and the loop would never end.
        var least = text.SmallestFontSize / text.FontSize;
        while (least > 0 && factor > least && (_hasBrokenWord || Size.X > width + 0.01f || Size.Y > height + 0.01f))
        {
            factor = MathF.Max(factor * 0.92f, least);
            BuildAt(text, width, factor);
        }

        if (least > 0 && !text.HasTags && !text.Wraps && _lines.Count == 1 && Size.X > width + 0.01f) Shorten(text, width);
    }

    private void Shorten(Text text, float width)
    {
        var letters = CollectionsMarshal.AsSpan(_letters);
        var last = letters.Length - 1;
        while (last > 0 && (letters[last].X + AdvanceOf(Ellipsis, letters[last]) > width || letters[last - 1].Character == ' ')) last--;
        letters[last] = letters[last] with { Character = Ellipsis, Sprite = -1, Advance = AdvanceOf(Ellipsis, letters[last]), Shift = 0 };
        _lines.Clear();
        EndLine(text, 0, last + 1);
        (Size, IsShortened) = (Size with { X = _lines[0].Width }, true);
    }

    /// <summary>A single line stays one.</summary>
    private bool Grow(Text text, float width, float height, float factor)
    {
        var isLine = _lines.Count == 1;
        for (factor = MathF.Min(factor, MostGrowth); factor > 1; factor *= 0.94f)
        {
            BuildAt(text, width, factor);
            var isTooHigh = Size.Y > height + (text.FontSize * factor * Spare);
            if (!_hasBrokenWord && !isTooHigh && Size.X <= width + 0.01f && (!isLine || _lines.Count == 1))
            {
                Growth = factor;
                return true;
            }
        }

        BuildAt(text, width, 1);
        return false;
    }

    private void BuildAt(Text text, float width, float factor)
    {
        _letters.Clear();
        _lines.Clear();
        Read(text, factor);
        Break(text, width);
    }

    private void Read(Text text, float factor)
    {
        var plain = glyphs.Face(text.Font);
        var pen = new Letter { Sprite = -1, Size = text.FontSize * factor, Face = plain, Alpha = 1 };
        var value = text.Characters;
        for (var index = 0; index < value.Length; index++)
        {
            if (value[index] == '<' && text.HasTags && value[index..].IndexOf('>') is var length and > 0)
            {
                var tag = value.Slice(index + 1, length - 1);
                if (TryTag(tag, text, factor, plain, ref pen))
                {
                    index += length;
                    continue;
                }
            }

            // A name that was cut in the middle of an emoji still has the rest of it, which is shown as an unknown letter.
            Rune.DecodeFromUtf16(value[index..], out var rune, out var units);
            var character = rune.Value;
            index += units - 1;
            if (character is '\r' or Text.TagBreaker) continue;
            var advance = character is '\n' or Text.SoftHyphen ? 0 : pen.Face.Advance(character == '\t' ? ' ' : character) * pen.Size;
            var room = text.HasEvenDigits && character is >= '0' and <= '9' ? pen.Face.Advance('0') * pen.Size : advance;
            _letters.Add(pen with { Character = character, Advance = room, Shift = (room - advance) / 2 });
        }
    }

    private bool TryTag(ReadOnlySpan<char> tag, Text text, float factor, FontFace plain, ref Letter pen)
    {
        var sign = tag.IndexOf('=');
        var name = sign < 0 ? tag : tag[..sign];
        var value = sign < 0 ? default : tag[(sign + 1)..].Trim('"');
        switch (name)
        {
            case "b":
                pen.Face = glyphs.Face(FontFiles.Bold);
                return true;
            case "/b":
                pen.Face = plain;
                return true;
            case "i" or "/i" or "/sprite":
                return true;
            case "color" when Color.TryParse(value, out var color):
                (pen.Color, pen.Alpha) = (color, color.A);
                return true;
            case "/color":
                (pen.Color, pen.Alpha) = (null, 1);
                return true;
            case "alpha" when value.Length == 3
                && byte.TryParse(value[1..], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var alpha):
                pen.Alpha = alpha / 255f;
                return true;
            case "/alpha":
                pen.Alpha = 1;
                return true;
            case "size" when TrySize(value, text.FontSize, out var size):
                pen.Size = size * factor;
                return true;
            case "/size":
                pen.Size = text.FontSize * factor;
                return true;
            case "sprite" when int.TryParse(value, CultureInfo.InvariantCulture, out var number):
                var sprite = number >= 0 && number < text.Sprites.Length ? text.Sprites[number] : null;
                if (sprite is not null)
                    _letters.Add(pen with { Sprite = number, Advance = pen.Size * sprite.Size.X / MathF.Max(1, sprite.Size.Y) });
                return true;
            default:
                return false;
        }
    }

    private static bool TrySize(ReadOnlySpan<char> value, float normal, out float size)
    {
        var isShare = value.EndsWith("%");
        if (!float.TryParse(isShare ? value[..^1] : value, CultureInfo.InvariantCulture, out size)) return false;
        if (isShare) size *= normal / 100;
        return size > 0;
    }

    private void Break(Text text, float width)
    {
        var letters = CollectionsMarshal.AsSpan(_letters);
        var (first, space, x) = (0, -1, 0f);
        _hasBrokenWord = false;
        for (var index = 0; index < letters.Length; index++)
        {
            ref var letter = ref letters[index];
            if (letter.Character == '\n' && letter.Sprite < 0)
            {
                EndLine(text, first, index);
                (first, space, x) = (index + 1, -1, 0);
                continue;
            }

            if (letter.Character == ' ' || (letter.Character == Text.SoftHyphen && x + AdvanceOf('-', letter) <= width)) space = index;
            if (text.Wraps && x + letter.Advance > width + 0.01f && index > first && letter.Character != ' ')
            {
                // At the last space, or in the middle of a word that is longer than a line.
                var end = space > first ? space : index;
                _hasBrokenWord |= end == index;
                var isHyphen = end == space && letters[end].Character == Text.SoftHyphen;
                if (isHyphen) letters[end] = letters[end] with { Character = '-', Advance = AdvanceOf('-', letters[end]) };
                EndLine(text, first, isHyphen ? end + 1 : end);
                first = index = end == space ? end + 1 : end;
                (space, x) = (-1, 0);
                if (index >= letters.Length) break;
                letter = ref letters[index];
            }

            (letter.X, letter.Line) = (x, _lines.Count);
            x += letter.Advance;
        }

        EndLine(text, first, letters.Length);
        var size = Vector2.Zero;
        foreach (var line in _lines) size = new Vector2(MathF.Max(size.X, line.Width), size.Y + line.Height);
        Size = size;
    }

    private static float AdvanceOf(char character, in Letter letter) => letter.Face.Advance(character) * letter.Size;

    private void EndLine(Text text, int first, int end)
    {
        var face = glyphs.Face(text.Font);
        var (width, largest) = (0f, 0f);
        for (var index = first; index < end; index++)
        {
            ref readonly var letter = ref CollectionsMarshal.AsSpan(_letters)[index];
            largest = MathF.Max(largest, letter.Size);
            if (letter.Character != ' ' || letter.Sprite >= 0) width = letter.X + letter.Advance;
        }

        if (largest == 0) largest = text.FontSize;
        _lines.Add(new TextLine(width, largest * face.LineHeight * text.LineSpacing, largest * face.Ascent, first, end - first));
    }
}
