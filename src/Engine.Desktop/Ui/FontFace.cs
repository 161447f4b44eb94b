using System.Buffers.Binary;

namespace Engine.Desktop;

/// <summary>A TrueType font's measures, in shares of its size: exact, unlike those of drawn letters, which are whole pixels.</summary>
internal sealed class FontFace
{
    private readonly byte[] _data;
    private readonly Dictionary<int, float> _advances = new(256);
    private readonly int _characters;
    private readonly int _widths;
    private readonly int _widthCount;
    private readonly float _unitsPerEm;

    public FontFace(string name)
    {
        Name = name;
        _data = FontFiles.Find(name);
        _unitsPerEm = Word(Table("head") + 18);
        var lines = Table("hhea");
        Ascent = (short)Word(lines + 4) / _unitsPerEm;
        Descent = -(short)Word(lines + 6) / _unitsPerEm;
        _widthCount = Word(lines + 34);
        _widths = Table("hmtx");
        _characters = FindCharacters(Table("cmap"));
    }

    public string Name { get; }

    public byte[] Data => _data;

    /// <summary>From the base line up to the tallest letters.</summary>
    public float Ascent { get; }

    /// <summary>From the base line down.</summary>
    public float Descent { get; }

    public float LineHeight => Ascent + Descent;

    public float Advance(int character)
    {
        if (!_advances.TryGetValue(character, out var advance))
            _advances[character] = advance = Word(_widths + (Math.Min(GlyphOf(character), _widthCount - 1) * 4)) / _unitsPerEm;
        return advance;
    }

    private int Word(int at) => BinaryPrimitives.ReadUInt16BigEndian(_data.AsSpan(at));

    private int Long(int at) => BinaryPrimitives.ReadInt32BigEndian(_data.AsSpan(at));

    private int Table(string name)
    {
        for (var entry = 12; entry < 12 + (Word(4) * 16); entry += 16)
        {
            if (name.AsSpan().SequenceEqual([(char)_data[entry], (char)_data[entry + 1], (char)_data[entry + 2], (char)_data[entry + 3]]))
                return Long(entry + 8);
        }

        throw new InvalidDataException($"The font {Name} has no table \"{name}\".");
    }

    /// <summary>The table for all of Unicode where there is one, else the one for its first plane.</summary>
    private int FindCharacters(int table)
    {
        var found = 0;
        for (var entry = table + 4; entry < table + 4 + (Word(table + 2) * 8); entry += 8)
        {
            var at = table + Long(entry + 4);
            if (Word(at) == 12) return at;
            if (Word(at) == 4) found = at;
        }

        return found;
    }

    private int GlyphOf(int character)
    {
        if (_characters == 0) return 0;
        if (Word(_characters) == 12)
        {
            for (var group = _characters + 16; group < _characters + 16 + (Long(_characters + 12) * 12); group += 12)
            {
                if (character >= Long(group) && character <= Long(group + 4)) return Long(group + 8) + character - Long(group);
            }

            return 0;
        }

        var segments = Word(_characters + 6);
        for (var segment = 0; segment < segments; segment += 2)
        {
            var end = _characters + 14 + segment;
            if (character > Word(end)) continue;
            var start = end + segments + 2;
            if (character < Word(start)) return 0;
            var (delta, offset) = (Word(start + segments), Word(start + (segments * 2)));
            if (offset == 0) return (character + delta) & 0xFFFF;
            var glyph = Word(start + (segments * 2) + offset + ((character - Word(start)) * 2));
            return glyph == 0 ? 0 : (glyph + delta) & 0xFFFF;
        }

        return 0;
    }
}
