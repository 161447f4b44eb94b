using VX.Logs.Engine;

namespace VelCheats.Log;

/// <summary>One line of the log view in the developer tools.</summary>
public readonly struct LogEntry(EngineLogType type, string message, string? stacktrace)
{
    public EngineLogType Type { get; } = type;

    public string Message { get; } = message;

    public string? Stacktrace { get; } = stacktrace;
}
