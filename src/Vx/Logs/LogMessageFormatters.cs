/*
 * Builds the final text of a log record from its message and circumstances. LogManager.Record
 * calls FormatLogMessage on the logging thread; each formatter makes its own prefix and leaves the
 * rest of the line to the shared BuildResultString. Time and thread are therefore those of the log
 * call, not of the later batch write.
 */
using System.Globalization;
using System.Text;
using VX.Logs.Infrastructure;

namespace VX.Logs.Engine;

/// <summary>Puts time, place and tag in front of a message.</summary>
public interface ILogMessageFormatter
{
    string FormatLogMessage(
        LogLevel logLevel,
        string? message,
        string? tag = "",
        string? fileName = "",
        string? callerName = "",
        int callLine = -1);

    /// <summary>Prefix, place of the call where the verbosity asks for it, tag and message.</summary>
    static string BuildResultString(
        LogLevel logLevel,
        string? message,
        string? prefix,
        string? tag,
        string? fileName,
        string? callerName,
        int callLine,
        VerbosityLevel verbosityLevel)
    {
        var result = new StringBuilder();
        if (!string.IsNullOrEmpty(prefix)) result.Append(prefix).Append(' ');

        // A missing file or caller name drops the whole place, never half of it.
        if (verbosityLevel.EnabledFor(logLevel) && !string.IsNullOrEmpty(fileName) && !string.IsNullOrEmpty(callerName))
        {
            result.Append('[').Append(fileName).Append('.').Append(callerName);
            // Platform lines arrive with 0 and the default is -1; both mean that no line is known.
            if (callLine > 0) result.Append(':').Append(callLine);

            result.Append("] ");
        }

        if (!string.IsNullOrEmpty(tag)) result.Append('[').Append(tag).Append("] ");

        // With prefix "[P]", place Menu, Open and 12, tag "UI" and message "ready" the result is
        // "[P] [Menu.Open:12] [UI] ready". A null message adds nothing after the prefix parts.
        return result.Append(message).ToString();
    }
}

/// <summary>Time and thread.</summary>
public sealed class TimeLogMessageFormatter(VerbosityLevel verbosityLevel) : ILogMessageFormatter
{
    public TimeLogMessageFormatter()
        : this(VerbosityLevel.None)
    {
    }

    public string FormatLogMessage(
        LogLevel logLevel, string? message, string? tag = "", string? fileName = "", string? callerName = "", int callLine = -1)
    {
        // The date takes the form of the logging thread's culture, so lines from threads with
        // different cultures can differ.
        var prefix = string.Format(CultureInfo.CurrentCulture, "[{0}] [T:{1}]", DateTime.Now, Environment.CurrentManagedThreadId);
        return ILogMessageFormatter.BuildResultString(
            logLevel, message, prefix, tag, fileName, callerName, callLine, verbosityLevel);
    }
}

/// <summary>Time, frame, thread and seconds since the start. Make it on the main thread.</summary>
public sealed class EngineTimeLogMessageFormatter : ILogMessageFormatter
{
    private readonly VerbosityLevel _verbosityLevel;

    public EngineTimeLogMessageFormatter()
        : this(VerbosityLevel.None)
    {
    }

    public EngineTimeLogMessageFormatter(VerbosityLevel verbosityLevel)
    {
        _verbosityLevel = verbosityLevel;
        // Has to run before FormatLogMessage reads the frame count and the running time from the
        // same class.
        EngineTimeSingletoneBehavior.Initialize();
    }

    public string FormatLogMessage(
        LogLevel logLevel, string? message, string? tag = "", string? fileName = "", string? callerName = "", int callLine = -1)
    {
        var prefix = string.Format(
            CultureInfo.CurrentCulture,
            "[{0}] [F:{1} T:{2}] ({3})",
            DateTime.Now,
            EngineTimeSingletoneBehavior.FrameCount,
            Environment.CurrentManagedThreadId,
            EngineTimeSingletoneBehavior.RealTimeSinceStartup);
        return ILogMessageFormatter.BuildResultString(
            logLevel, message, prefix, tag, fileName, callerName, callLine, _verbosityLevel);
    }
}

/// <summary>The formatters that need no settings.</summary>
public static class LogMessageFormatters
{
    /// <summary>
    /// Built on first use, so the thread that first reads the property below runs the constructor;
    /// that read belongs on the main thread. Using only TimeLogMessageFormatter never builds it.
    /// </summary>
    private static readonly Lazy<EngineTimeLogMessageFormatter> _engineTime = new(static () => new EngineTimeLogMessageFormatter());

    public static EngineTimeLogMessageFormatter EngineTimeLogMessageFormatter => _engineTime.Value;

    public static TimeLogMessageFormatter TimeLogMessageFormatter { get; } = new();
}
