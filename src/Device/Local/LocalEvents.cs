using VX.Common.Utils;

namespace VX.NativeServices;

/// <summary>Takes what a phone would send to the services that count: a file for each run, of which only the newest are kept.</summary>
/// <param name="folder">Null to keep nothing.</param>
public sealed class LocalEvents(string? folder) : IDisposable
{
    private const int KeptRuns = 10;

    private readonly EventFiles? _files = folder is null ? null : new(folder, NameRun(), KeptRuns);

    /// <summary>From any thread.</summary>
    public void Add(string service, string name, IReadOnlyDictionary<string, object?> properties) =>
        AddText(service, name, JavaJson.Write(properties));

    /// <param name="properties">As JSON.</param>
    public void AddText(string service, string name, string properties) => _files?.Write(
        $$"""{"time":"{{DateTime.UtcNow:O}}","service":{{JavaJson.Write(service)}},"name":{{JavaJson.Write(name)}},"properties":{{properties}}}""");

    public void Dispose() => _files?.Dispose();

    private static Func<string> NameRun()
    {
        var run = $"{DateTime.UtcNow:yyyy-MM-dd HH-mm-ss-fff}";
        return () => run;
    }
}
