using System.Text;
using Engine;

namespace VX.Common.Utils;

/// <summary>
/// Keeps events for a person to read and to delete, one in a line. When the name changes, a new file begins, and of the folder's files only
/// the newest stay.
/// </summary>
/// <param name="name">Of the file for what happens now. Later ones come later in the alphabet.</param>
public sealed class EventFiles(string folder, Func<string> name, int kept) : IDisposable
{
    private readonly Lock _gate = new();
    private StreamWriter? _writer;
    private string _name = "";
    private bool _isOver;

    /// <summary>From any thread.</summary>
    public void Write(string line)
    {
        lock (_gate)
        {
            if (_isOver) return;
            try
            {
                var now = name();
                if (now != _name) Open(now);
                _writer?.WriteLine(line);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                // A full disk must not stop the game, nor fill its log. The next file tries again.
                Close();
                EngineLog.Warning($"Events are not written any more: {exception.Message}");
            }
        }
    }

    public void Dispose()
    {
        lock (_gate)
        {
            _isOver = true;
            Close();
        }
    }

    private void Open(string next)
    {
        Close();
        _name = next;
        Directory.CreateDirectory(folder);
        foreach (var old in Directory.GetFiles(folder, "*.jsonl").Order(StringComparer.Ordinal).SkipLast(kept - 1)) File.Delete(old);
        // What came last before a process broke off tells most of it.
        _writer = new StreamWriter(Path.Combine(folder, next + ".jsonl"), append: true, new UTF8Encoding(false)) { AutoFlush = true };
    }

    private void Close()
    {
        var writer = _writer;
        _writer = null;
        try
        {
            writer?.Dispose();
        }
        catch (IOException)
        {
            // What could not be written then can't be now.
        }
    }
}
