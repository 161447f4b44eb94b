namespace VX.Logs.Infrastructure;

/// <summary>One log record, its text already put together.</summary>
public class LogInfo
{
    private static readonly string[] _levels = ["  Debug  ", "   Info  ", " Warning ", "  Error  "];

    public LogLevel LogLevel { get; set; }

    public string? Message { get; set; }

    public string? StackTrace { get; set; }

    /// <summary>The object that the record is about.</summary>
    public object? EngineContext { get; set; }

    public override string ToString() => $"[{_levels[(int)LogLevel]}] {Message}";
}
