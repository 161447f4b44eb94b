namespace VelCheats.Log;

/// <summary>What the log view in the developer tools shows.</summary>
public interface ILogProvider
{
    IReadOnlyList<LogEntry> LogEntries { get; }

    event Action? Changed;

    void Clear();

    void Terminate();
}
