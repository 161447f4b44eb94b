namespace Tharn.Common.Logger;

/// <summary>Appends each exception to a local file, where there is no service that collects them.</summary>
public sealed class FileCrashReporter(string path) : ICrashReporter
{
    private readonly Lock _lock = new();

    public void RecordCustomException(string name, string reason, string? stackTrace)
    {
        lock (_lock)
        {
            File.AppendAllText(path, $"{DateTime.UtcNow:O} {name}: {reason}\n{stackTrace}\n");
        }
    }
}
