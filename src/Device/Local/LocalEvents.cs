using System.Text;
using Engine;

namespace VX.NativeServices;

/// <summary>
/// Takes what a phone would send to the services that count: one file for each run, one line of JSON for each event, for a person to read
/// and to delete. Only the newest runs are kept.
/// </summary>
/// <param name="folder">Null to keep nothing.</param>
public sealed class LocalEvents(string? folder) : IDisposable
{
    private const int KeptRuns = 10;

    private readonly Lock _gate = new();
    private StreamWriter? _writer;

    /// <summary>The game ends, or the disk takes no more.</summary>
    private bool _isOver;

    /// <summary>From any thread.</summary>
    public void Add(string service, string name, IReadOnlyDictionary<string, object?> properties) =>
        AddText(service, name, JavaJson.Write(properties));

    /// <param name="properties">As JSON.</param>
    public void AddText(string service, string name, string properties)
    {
        lock (_gate)
        {
            if (folder is null || _isOver) return;
            try
            {
                _writer ??= Open(folder);
                _writer.WriteLine($$"""{"time":"{{DateTime.UtcNow:O}}","service":{{JavaJson.Write(service)}},"name":{{JavaJson.Write(name)}},"properties":{{properties}}}""");
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                // A full disk must not stop the game, nor fill its log.
                EngineLog.Warning($"Events are not written any more: {exception.Message}");
                End();
            }
        }
    }

    public void Dispose()
    {
        lock (_gate) End();
    }

    private void End()
    {
        _isOver = true;
        try
        {
            _writer?.Dispose();
        }
        catch (IOException)
        {
            // What the disk did not take before, it does not take at the end.
        }

        _writer = null;
    }

    private static StreamWriter Open(string folder)
    {
        Directory.CreateDirectory(folder);
        foreach (var old in Directory.GetFiles(folder, "*.jsonl").Order(StringComparer.Ordinal).SkipLast(KeptRuns - 1)) File.Delete(old);
        return new StreamWriter(
            Path.Combine(folder, $"{DateTime.UtcNow:yyyy-MM-dd HH-mm-ss-fff}.jsonl"), append: true, new UTF8Encoding(false))
        {
            // What came last before a game broke off tells most of it.
            AutoFlush = true,
        };
    }
}
