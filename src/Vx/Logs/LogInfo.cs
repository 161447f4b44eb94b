using System.Text;

namespace VX.Logs.Infrastructure;

/// <summary>One log record, its text already put together.</summary>
public class LogInfo
{
    public const string ToStringFormat = "[{0}] {1}";

    private static readonly string[] LogLevelStrings = ["  Debug  ", "   Info  ", " Warning ", "  Error  "];

    public LogInfo()
    {
    }

    public LogInfo(LogLevel logLevel, string? message, string? stackTrace = "", object? engineContext = null)
    {
        (LogLevel, Message, StackTrace, EngineContext) = (logLevel, message, stackTrace, engineContext);
    }

    /// <summary>An error with the traces of the exception and of those inside it. A null message takes the exception's.</summary>
    public LogInfo(Exception exception, string? overrideExceptionMessage = "", object? engineContext = null)
        : this(LogLevel.Error, overrideExceptionMessage ?? exception.Message, CollectStackTrace(exception), engineContext)
    {
    }

    public LogLevel LogLevel { get; set; }

    public string? Message { get; set; }

    public string? StackTrace { get; set; }

    /// <summary>The object that the record is about.</summary>
    public object? EngineContext { get; set; }

    public override string ToString() => string.Format(ToStringFormat, LogLevelStrings[(int)LogLevel], Message);

    private static string CollectStackTrace(Exception exception)
    {
        var trace = new StringBuilder(exception.StackTrace);
        for (var inner = exception.InnerException; inner != null; inner = inner.InnerException)
            trace.AppendLine(inner.Message).AppendLine(inner.StackTrace);

        return trace.ToString();
    }
}
