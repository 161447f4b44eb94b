using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

public enum HorizontalAlignment
{
    Left,
    Center,
    Right,
}

public enum VerticalAlignment
{
    Top,
    Middle,
    Bottom,
}

/// <summary>
/// Written text. Tags that the drawn part knows: <c>&lt;color=#hex&gt;</c>, <c>&lt;alpha=#hh&gt;</c>, <c>&lt;size=n&gt;</c>,
/// <c>&lt;sprite=n&gt;</c>, <c>&lt;b&gt;</c>, <c>&lt;i&gt;</c>.
/// </summary>
public class Text : Graphic
{
    /// <summary>A character without width. After a "&lt;" it keeps what follows from being a tag.</summary>
    public const char TagBreaker = '\u2060';

    /// <summary>Unseen, until a line has to end there: then it is a hyphen. Long words of a language may need some.</summary>
    public const char SoftHyphen = '\u00AD';

    private const int ShortLength = 48;

    /// <summary>Null while what was written last is only in <see cref="_short"/>.</summary>
    private string? _value = "";
    private ShortText _short;
    private int _shortLength;
    private string _font = "";
    private float _fontSize = 24;
    private float _lineSpacing = 1;
    private bool _wraps = true;
    private bool _hasTags = true;
    private bool _hasEvenDigits;
    private Vector4 _margins;
    private Vector2 _preferred;
    private (int Version, float Width) _measured = (-1, 0);

    [Authored]
    public string Value
    {
        get => _value ??= Characters.ToString();
        set
        {
            var isSame = Characters.SequenceEqual(value);
            _value = value ?? "";
            if (!isSame) Changed();
        }
    }

    /// <summary>What it says, without making a string of it.</summary>
    public ReadOnlySpan<char> Characters => _value is null ? ((ReadOnlySpan<char>)_short)[.._shortLength] : _value;

    /// <summary>A font's file name; empty for the standard one.</summary>
    [Authored]
    public string Font
    {
        get => _font;
        set => Set(ref _font, value ?? "");
    }

    [Authored]
    public float FontSize
    {
        get => _fontSize;
        set => Set(ref _fontSize, value);
    }

    /// <summary>A factor on the font's own distance between lines.</summary>
    [Authored]
    public float LineSpacing
    {
        get => _lineSpacing;
        set => Set(ref _lineSpacing, value);
    }

    [Authored]
    public bool Wraps
    {
        get => _wraps;
        set => Set(ref _wraps, value);
    }

    [Authored]
    public bool HasTags
    {
        get => _hasTags;
        set => Set(ref _hasTags, value);
    }

    /// <summary>Gives every digit the room of a 0, so that running numbers don't tremble.</summary>
    [Authored]
    public bool HasEvenDigits
    {
        get => _hasEvenDigits;
        set => Set(ref _hasEvenDigits, value);
    }

    /// <summary>Free space inside the rectangle: left, top, right, bottom.</summary>
    [Authored]
    public Vector4 Margins
    {
        get => _margins;
        set => Set(ref _margins, value);
    }

    public HorizontalAlignment Horizontal = HorizontalAlignment.Center;

    public VerticalAlignment Vertical = VerticalAlignment.Middle;

    /// <summary>Shrinks the font so that the text fits, down to this size; 0 for never.</summary>
    public float SmallestFontSize;

    /// <summary>Draws a rim of this width around the letters, in canvas units.</summary>
    public float OutlineWidth;

    public Color OutlineColor = Color.Black;

    /// <summary>For the sprites in the text, by number.</summary>
    public Sprite?[] Sprites = [];

    /// <summary>How much larger than its font size the letters were drawn last; see <see cref="Canvas.LegibleFontSize"/>.</summary>
    [NotAuthored]
    public float Growth = 1;

    /// <summary>How much larger than it was laid out the whole text was drawn last.</summary>
    [NotAuthored]
    public float Enlargement = 1;

    /// <summary>Counts the changes that move letters.</summary>
    public int Version { get; private set; }

    /// <summary>The width without any wrapping.</summary>
    public float PreferredWidth => GetPreferredSize(0);

    /// <summary>Shows a number without garbage, for clocks and counters: <c>text.Write(points, "+0")</c>.</summary>
    public void Write(int number, string? format = null, IFormatProvider? provider = null)
    {
        // Not by interpolation: that boxes its numbers until the runtime has optimised it.
        Span<char> digits = stackalloc char[ShortLength];
        number.TryFormat(digits, out var length, format, provider);
        Write(digits[..length]);
    }

    /// <summary>Sets a short text without garbage.</summary>
    public void Write(ReadOnlySpan<char> text)
    {
        if (Characters.SequenceEqual(text)) return;
        (_value, _shortLength) = (text.TryCopyTo(_short) ? null : text.ToString(), text.Length);
        Changed();
    }

    public override float GetPreferredSize(int axis)
    {
        var width = axis == 0 || !_wraps || Rect is null ? float.PositiveInfinity : Math.Max(Rect.Width - _margins.X - _margins.Z, 0);
        if (_measured != (Version, width))
        {
            _preferred = Runtime.TextMeasure.Measure(this, width);
            _measured = (Version, width);
        }

        return _preferred[axis] + _margins[axis] + _margins[axis + 2];
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Changed();
    }

    private void Changed()
    {
        Version++;
        ContentChanged();
    }

    [InlineArray(ShortLength)]
    private struct ShortText
    {
        private char _first;
    }
}

/// <summary>Knows how much room letters take. The drawn part installs one that reads the fonts.</summary>
public interface ITextMeasure
{
    /// <summary>Width and height without the text's margins, when lines may be as long as the given width.</summary>
    Vector2 Measure(Text text, float width);

    /// <summary>How far the first characters of a text without tags reach in its line.</summary>
    float MeasureStart(Text text, int characters);
}

/// <summary>Gives every letter half its height as width, so that headless layouts are the same everywhere.</summary>
public sealed class EvenTextMeasure : ITextMeasure
{
    public float MeasureStart(Text text, int characters) => characters * text.FontSize * 0.5f;

    public Vector2 Measure(Text text, float width)
    {
        if (text.Characters.IsEmpty) return new Vector2(0, text.FontSize * 1.2f * text.LineSpacing);
        var letter = text.FontSize * 0.5f;
        var (lines, longest, line, word) = (1, 0f, 0f, 0f);
        var inTag = false;
        foreach (var character in text.Characters)
        {
            if (text.HasTags && character == '<') inTag = true;
            if (inTag)
            {
                inTag = character != '>';
                continue;
            }

            if (character == '\n')
            {
                (longest, line, word) = (Math.Max(longest, line), 0, 0);
                lines++;
                continue;
            }

            if (character == Text.SoftHyphen) continue;
            word = character == ' ' ? 0 : word + letter;
            line += letter;
            if (line <= width || character == ' ' || line <= word) continue;
            longest = Math.Max(longest, line - word);
            line = word;
            lines++;
        }

        return new Vector2(Math.Max(longest, line), lines * text.FontSize * 1.2f * text.LineSpacing);
    }
}
