using System.Text;

namespace MatchGenerator;

/// <summary>Writes indented lines of C#.</summary>
public sealed class CodeWriter
{
    private readonly StringBuilder _text = new();
    private int _depth;

    public void Line(string line = "")
    {
        if (line.Length > 0) _text.Append(' ', _depth * 4).Append(line);

        _text.Append('\n');
    }

    /// <summary>Writes the line and an opening brace; dispose the result to close it.</summary>
    public Scope Block(string line)
    {
        Line(line);
        Line("{");
        _depth++;
        return new Scope(this);
    }

    public override string ToString() => _text.ToString();

    public readonly struct Scope : IDisposable
    {
        private readonly CodeWriter _code;

        internal Scope(CodeWriter code) => _code = code;

        public void Dispose()
        {
            _code._depth--;
            _code.Line("}");
        }
    }
}
