/*
 * Turns JSON bytes into a tree of nodes that cannot be changed from outside. Parse sets up one
 * Utf8JsonReader and one LineCounter and hands both by reference to Read, which calls itself for
 * nested values, so reader and counter move forward together through the text. Mistakes in the
 * text leave Parse as a JsonException, whose line counts from zero, while a node's Line counts
 * from one.
 */
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Engine;

public enum ContentKind
{
    Null,
    Bool,
    Number,
    Text,
    List,
    Object,
}

/// <summary>
/// A value of a content file: JSON with comments, each value with its line for error messages. A field of this type takes any
/// value as it is written.
/// </summary>
public sealed class ContentNode
{
    private ContentNode(ContentKind kind, int line, string text = "")
    {
        Kind = kind;
        Line = line;
        Text = text;
    }

    public ContentKind Kind { get; }

    /// <summary>
    /// The line where the value starts; for a list or an object, that of its opening bracket.
    /// </summary>
    public int Line { get; }

    /// <summary>A text's value; for numbers and truth values as they were written.</summary>
    public string Text { get; }

    public IReadOnlyList<ContentNode> Items { get; private init; } = [];

    /// <summary>
    /// In the order of the file, with no name twice; empty for a node that is not an object.
    /// </summary>
    public IReadOnlyList<KeyValuePair<string, ContentNode>> Members { get; private init; } = [];

    /// <summary>
    /// Compares names exactly, letter case included. Null means that the member is missing or this
    /// is no object; a written null comes back as a node of kind Null.
    /// </summary>
    public ContentNode? this[string name]
    {
        get
        {
            foreach (var (key, value) in Members)
            {
                if (key == name) return value;
            }

            return null;
        }
    }

    /// <summary>Throws a <see cref="JsonException"/> with the line where the text is no valid JSON.</summary>
    public static ContentNode Parse(ReadOnlySpan<byte> utf8)
    {
        // The JSON reader does not accept a byte order mark. It holds no line feed, so cutting it
        // off leaves the line numbers right.
        if (utf8.StartsWith("\uFEFF"u8)) utf8 = utf8[3..];
        var reader = new Utf8JsonReader(utf8,
            new JsonReaderOptions { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip });
        var lines = new LineCounter();
        if (!reader.Read()) throw new JsonException("The file is empty.", null, 0, 0);
        try
        {
            var node = Read(ref reader, utf8, ref lines);
            if (reader.Read()) throw new JsonException("There is more after the end.", null, lines.At(utf8, reader.TokenStartIndex) - 1, 0);
            return node;
        }
        catch (InvalidOperationException)
        {
            // GetString throws InvalidOperationException for bytes that it cannot decode. Turned
            // into a JsonException, it reaches callers in the same way as a syntax error, with a
            // line.
            throw new JsonException("This text is not in UTF-8: save the file so.", null, lines.At(utf8, reader.TokenStartIndex) - 1, 0);
        }
    }

    public static ContentNode Parse(string text) => Parse(Encoding.UTF8.GetBytes(text));

    public bool TryNumber(out double value)
    {
        value = 0;
        // A quoted "5" is of kind Text and gives false. The invariant culture reads 1.5 alike on
        // machines of every language.
        return Kind == ContentKind.Number && double.TryParse(Text, NumberStyles.Float, CultureInfo.InvariantCulture, out value);
    }

    public override string ToString() => Kind switch
    {
        ContentKind.List => "a list",
        ContentKind.Object => "an object",
        ContentKind.Null => "null",
        ContentKind.Text => $"\"{Text}\"",
        _ => Text,
    };

    private static ContentNode Read(ref Utf8JsonReader reader, ReadOnlySpan<byte> utf8, ref LineCounter lines)
    {
        // Taken before the reader moves on: reading the children carries both reader and counter
        // past this start.
        var line = lines.At(utf8, reader.TokenStartIndex);
        switch (reader.TokenType)
        {
            case JsonTokenType.StartObject:
                var members = new List<KeyValuePair<string, ContentNode>>();
                while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
                {
                    var name = reader.GetString()!;
                    // The reader itself lets repeated names pass, so {"a": 1, "a": 2} has to be
                    // refused here.
                    if (members.Exists(member => member.Key == name))
                    {
                        throw new JsonException(
                            $"\"{name}\" stands twice in one object.", null, lines.At(utf8, reader.TokenStartIndex) - 1, 0);
                    }
                    // Steps from the name to its value, since Read expects the reader to stand on
                    // the first token of a value. It returns with the reader on the last one.
                    reader.Read();
                    members.Add(new KeyValuePair<string, ContentNode>(name, Read(ref reader, utf8, ref lines)));
                }

                return new ContentNode(ContentKind.Object, line) { Members = members };
            case JsonTokenType.StartArray:
                var items = new List<ContentNode>();
                while (reader.Read() && reader.TokenType != JsonTokenType.EndArray) items.Add(Read(ref reader, utf8, ref lines));
                return new ContentNode(ContentKind.List, line) { Items = items };
            case JsonTokenType.String:
                return new ContentNode(ContentKind.Text, line, reader.GetString()!);
            case JsonTokenType.Number:
                // Keeps the number as written, so 1.50 stays "1.50"; TryNumber converts it when
                // asked.
                return new ContentNode(ContentKind.Number, line, Encoding.UTF8.GetString(reader.ValueSpan));
            case JsonTokenType.True or JsonTokenType.False:
                return new ContentNode(ContentKind.Bool, line, reader.TokenType == JsonTokenType.True ? "true" : "false");
            default:
                return new ContentNode(ContentKind.Null, line);
        }
    }

    /// <summary>
    /// Changes as it counts, so it must be passed by reference: a copy would lose its place.
    /// </summary>
    private struct LineCounter
    {
        private int _line;
        private int _offset;

        /// <summary>
        /// Counts only the line feeds since the last call, which spares a new scan from the start
        /// for each value. Offsets must therefore never go back. With two line feeds before the
        /// offset the answer is 3.
        /// </summary>
        public int At(ReadOnlySpan<byte> utf8, long offset)
        {
            _line += utf8[_offset..(int)offset].Count((byte)'\n');
            _offset = (int)offset;
            return _line + 1;
        }
    }
}
