/*
 * Funnels log calls, tagged or not, and the platform's own lines into Record, which filters them,
 * joins in an exception's message, formats the text and hands a LogInfo to the current Logger.
 * Initialize has to come before AddTarget, since targets live in the logger. Initialize also puts
 * LogManagerLogHandler in EngineLog.Target and keeps the previous target, which DisposeLogger puts
 * back. Lock serialises only Initialize and DisposeLogger; the other methods read the volatile
 * logger field without it.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;
using Engine;
using VX.Logs.Infrastructure;
using VX.Logs.Utils;

namespace VX.Logs.Engine;

/// <summary>
/// The process's one <see cref="Logger"/>. While it is initialised, the platform's own log lines go through it too. Calls exist only
/// in projects built with the symbol of their level: without it, their arguments are not even evaluated.
/// </summary>
public static class LogManager
{
    public const string LOGS_DEBUG = "LOGS_DEBUG";
    public const string LOGS_INFO = "LOGS_INFO";
    public const string LOGS_WARNING = "LOGS_WARNING";
    public const string LOGS_ERROR = "LOGS_ERROR";

    private static readonly Lock Lock = new();
    /// <summary>
    /// Null stands for not initialised. Methods outside the lock read the field once per call, so a
    /// DisposeLogger in between can't turn it to null under them.
    /// </summary>
    private static volatile Logger? _logger;
    private static volatile ILogMessageFormatter? _formatter;
    /// <summary>
    /// Goes up per AddTarget call, so a console target that is added twice counts twice and takes
    /// two removals.
    /// </summary>
    private static int _engineConsoleTargets;

    /// <summary>Hears of what no console target shows: text, stack trace, kind, and whether it comes from the main thread.</summary>
    public delegate void LogCallback(string text, string stackTrace, EngineLogType logType, bool isMainThread);

    /// <summary>Where the platform's log lines went before; none while the manager is not initialised.</summary>
    public static IEngineLogTarget? DefaultEngineLogHandler { get; private set; }

    /// <summary>Who wants to hear of log messages, such as a crash reporter.</summary>
    public static LogCallback? AppCallLogCallback { get; set; }

    public static bool Disabled { get; set; }

    /// <summary>Records below this level are dropped.</summary>
    public static LogLevel LogsSeverity { get; set; }

    public static ILogMessageFormatter? LogMessageFormatter
    {
        get => _formatter;
        set => _formatter = value;
    }

    public static bool IsInitialized => _logger != null;

    /// <summary>
    /// While true, Record keeps plain messages from AppCallLogCallback; exceptions are reported
    /// there either way.
    /// </summary>
    public static bool HasEngineConsoleTarget => Volatile.Read(ref _engineConsoleTargets) > 0;

    public static LoadingNotifier? LoggerLoadingNotifier => _logger?.LoadingNotifier;

    /// <summary>Takes over the platform's log, or only the new settings when it did before.</summary>
    [Conditional(LOGS_DEBUG), Conditional(LOGS_INFO), Conditional(LOGS_WARNING), Conditional(LOGS_ERROR)]
    public static void Initialize(
        ILogMessageFormatter? logMessageFormatter = null,
        int flushAtAge = Logger.FlushAtAgeDefaultValue,
        int flushAtCount = Logger.FlushAtCountDefaultValue,
        int flushAtStrSize = Logger.FlushAtStringSizeDefaultValue)
    {
        lock (Lock)
        {
            // Set on repeat calls too, so a second Initialize without a formatter removes the
            // first one's.
            _formatter = logMessageFormatter;
            // A repeat keeps the logger, its targets and the saved platform target. Saving
            // EngineLog.Target again would store the manager's own handler, whose Close would then
            // call itself.
            if (_logger is { } logger)
            {
                (logger.FlushAtAge, logger.FlushAtCount, logger.FlushAtStrSize) = (flushAtAge, flushAtCount, flushAtStrSize);
                return;
            }

            DefaultEngineLogHandler = EngineLog.Target;
            _engineConsoleTargets = 0;
            // Made before the handler goes in, so that the first platform line to arrive finds a
            // logger in Record.
            _logger = new Logger(flushAtAge, flushAtCount, flushAtStrSize);
            EngineLog.Target = new LogManagerLogHandler();
        }
    }

    [Conditional(LOGS_DEBUG), Conditional(LOGS_INFO), Conditional(LOGS_WARNING), Conditional(LOGS_ERROR)]
    public static void AddTarget(ILogTarget target, bool instantFlush = false)
    {
        // Without a logger the target is dropped: neither kept for a later Initialize nor
        // disposed.
        if (_logger is { } logger)
        {
            logger.AddTarget(target, instantFlush);
            if (target is EngineConsoleTarget) Interlocked.Increment(ref _engineConsoleTargets);
        }
    }

    [Conditional(LOGS_DEBUG), Conditional(LOGS_INFO), Conditional(LOGS_WARNING), Conditional(LOGS_ERROR)]
    public static void RemoveTarget(ILogTarget target, bool disposeTarget = true)
    {
        // Counts down only when the logger really held the target, so removing an unknown one
        // can't push the count below the truth.
        if (_logger?.RemoveTarget(target, disposeTarget) == true && target is EngineConsoleTarget)
            Interlocked.Decrement(ref _engineConsoleTargets);
    }

    /// <summary>
    /// LogManagerConfig calls this between Initialize and its AddTarget calls, so a repeated start
    /// doesn't double the targets.
    /// </summary>
    public static void ClearTargets(bool disposeTarget = true)
    {
        if (_logger is { } logger)
        {
            logger.ClearTargets(disposeTarget);
            Volatile.Write(ref _engineConsoleTargets, 0);
        }
    }

    /// <summary>
    /// Looks through the batch targets before the instant ones and gives the first match, or null
    /// when nothing matches or no logger exists.
    /// </summary>
    public static T? GetLogTarget<T>()
        where T : class, ILogTarget => _logger?.GetTarget<T>();

    /// <summary>Writes what waits for a batch.</summary>
    [Conditional(LOGS_DEBUG), Conditional(LOGS_INFO), Conditional(LOGS_WARNING), Conditional(LOGS_ERROR)]
    public static void Flush() => _logger?.Flush();

    /// <summary>Writes what waits, closes the targets and gives the platform its log back.</summary>
    [Conditional(LOGS_DEBUG), Conditional(LOGS_INFO), Conditional(LOGS_WARNING), Conditional(LOGS_ERROR)]
    public static void DisposeLogger()
    {
        lock (Lock)
        {
            // Comes first, so platform lines go straight to their former target while the logger
            // shuts down. On a second call nothing is saved and EngineLog.Target is left alone.
            if (DefaultEngineLogHandler is { } handler) EngineLog.Target = handler;

            Volatile.Write(ref _engineConsoleTargets, 0);
            // Waits for the writer thread's last batch, then disposes the targets. The field turns
            // null only afterwards; records that arrive meanwhile are ignored by the disposed
            // logger.
            _logger?.Dispose();
            _logger = null;
            DefaultEngineLogHandler = null;
        }
    }

    /// <summary>
    /// The compiler fills in file, member and line at the call site, so a wrapper that doesn't pass
    /// on its own caller's values is logged as the place itself.
    /// </summary>
    [Conditional(LOGS_DEBUG)]
    public static void Debug(
        string? message, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Record(LogLevel.Debug, message, false, null, null, engineContext, file, member, line);

    /// <summary>
    /// Debug("x", true) binds here, because bool fits better than object: the true asks for a stack
    /// trace and is not taken as the engineContext.
    /// </summary>
    [Conditional(LOGS_DEBUG)]
    public static void Debug(
        string? message, bool addStackTrace, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Record(LogLevel.Debug, message, addStackTrace, null, null, engineContext, file, member, line);

    [Conditional(LOGS_INFO)]
    public static void Info(
        string? message, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Record(LogLevel.Info, message, false, null, null, engineContext, file, member, line);

    [Conditional(LOGS_INFO)]
    public static void Info(
        string? message, bool addStackTrace, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Record(LogLevel.Info, message, addStackTrace, null, null, engineContext, file, member, line);

    [Conditional(LOGS_WARNING)]
    public static void Warning(
        string? message, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Record(LogLevel.Warning, message, false, null, null, engineContext, file, member, line);

    [Conditional(LOGS_WARNING)]
    public static void Warning(
        string? message, bool addStackTrace, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Record(LogLevel.Warning, message, addStackTrace, null, null, engineContext, file, member, line);

    [Conditional(LOGS_ERROR)]
    public static void Error(
        string? message, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Record(LogLevel.Error, message, false, null, null, engineContext, file, member, line);

    [Conditional(LOGS_ERROR)]
    public static void Error(
        string? message, bool addStackTrace, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Record(LogLevel.Error, message, addStackTrace, null, null, engineContext, file, member, line);

    [Conditional(LOGS_ERROR)]
    public static void Error(
        Exception exception, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Record(LogLevel.Error, null, false, exception, null, engineContext, file, member, line);

    /// <summary>
    /// An argument typed as an exception binds here and not to engineContext. "Save failed" with an
    /// exception that says "Disk full" gives both texts, joined by a line break.
    /// </summary>
    [Conditional(LOGS_ERROR)]
    public static void Error(
        string? message, Exception exception, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Record(LogLevel.Error, message, false, exception, null, engineContext, file, member, line);

    /// <summary>
    /// The level is a run-time value, so any one of the symbols keeps the call: with only
    /// LOGS_ERROR defined, a call with LogLevel.Debug is still compiled and left to LogsSeverity.
    /// Caller details are not filled in by the compiler here.
    /// </summary>
    [Conditional(LOGS_DEBUG), Conditional(LOGS_INFO), Conditional(LOGS_WARNING), Conditional(LOGS_ERROR)]
    public static void Log(
        LogLevel logLevel,
        string? message = "",
        bool addStackTrace = false,
        Exception? exception = null,
        string? tag = null,
        object? engineContext = null,
        string callerFilePath = "",
        string callerMemberName = "",
        int callerLineNumber = 0) =>
        Record(logLevel, message, addStackTrace, exception, tag, engineContext, callerFilePath, callerMemberName, callerLineNumber);

    /// <summary>
    /// Has no Conditional of its own: the symbols are weighed at the public methods, and
    /// TaggedLogManager and the platform handler come here directly.
    /// </summary>
    internal static void Record(
        LogLevel logLevel,
        string? message,
        bool addStackTrace,
        Exception? exception,
        string? tag,
        object? engineContext,
        string callerFilePath,
        string callerMemberName,
        int callerLineNumber)
    {
        // With LogsSeverity at Warning (2), Debug (0) and Info (1) stop here, while Warning and
        // Error (3) pass.
        if (Disabled || logLevel < LogsSeverity || _logger is not { } logger) return;

        // Done before formatting, so that the formatter sees the exception's message; LogInfo
        // would supply it only for a null text.
        if (exception != null) message = string.IsNullOrEmpty(message) ? exception.Message : message + "\n" + exception.Message;

        var text = _formatter == null
            ? message
            : _formatter.FormatLogMessage(logLevel, message, tag, FileName(callerFilePath), callerMemberName, callerLineNumber);
        if (exception != null)
        {
            // Takes the traces from the exception and its inner ones, so addStackTrace plays no
            // part in this branch.
            logger.Log(new LogInfo(exception, text ?? "", engineContext));
            // Writes the queued records on the calling thread instead of leaving them to the age,
            // count or size limit.
            logger.Flush();
            // Sent even when there is a console target, and with the exception's bare message and
            // trace, without the caller's message, the formatter's prefix or the inner traces.
            Notify(exception.Message, exception.StackTrace, EngineLogType.Exception);
            return;
        }

        var stackTrace = addStackTrace ? CaptureStackTrace() : "";
        logger.Log(new LogInfo(logLevel, text, stackTrace, engineContext));
        if (!HasEngineConsoleTarget) Notify(text, stackTrace, EngineLogTypeHelper.GetEngineLogType(logLevel));
    }

    /// <summary>
    /// Runs the callback on the logging thread, before the log call returns. A thread with no
    /// synchronization context counts as not the main one.
    /// </summary>
    private static void Notify(string? text, string? stackTrace, EngineLogType type) =>
        AppCallLogCallback?.Invoke(text ?? "", stackTrace ?? "", type, SynchronizationContext.Current is MainThread { IsCurrent: true });

    /// <summary>The calls that led to the log, without those inside it.</summary>
    private static string CaptureStackTrace()
    {
        // Both traces are made in this method, so the frames counted in the first are those
        // skipped in the second. For a tagged warning they are CaptureStackTrace, Record, Log and
        // Warning: 4 frames, if none is inlined. Only the second trace pays for file names and
        // lines.
        var frames = new StackTrace().GetFrames();
        var own = frames.TakeWhile(static frame =>
            frame.GetMethod()?.DeclaringType is { } type && (type == typeof(LogManager) || type == typeof(TaggedLogManager)));
        return new StackTrace(own.Count(), fNeedFileInfo: true).ToString();
    }

    private static string FileName(string path)
    {
        // The path is of the machine that built the caller, whatever this one is.
        var separator = path.LastIndexOf('/');
        // "C:\src\Menu.cs" has no slash, so the last backslash, at 6, starts the name at 7 and
        // gives "Menu". With no separator at all, -1 + 1 keeps the whole text, as for the class
        // names that the platform handler passes.
        return Path.GetFileNameWithoutExtension(path[((separator < 0 ? path.LastIndexOf('\\') : separator) + 1)..]);
    }

    /// <summary>Brings the platform's own log lines into the manager.</summary>
    private sealed class LogManagerLogHandler : IEngineLogTarget
    {
        public void Write(EngineLogLevel level, string text) => Write(level, text, null);

        /// <summary>A component that still stands somewhere is the caller, by its class and its object.</summary>
        public void Write(EngineLogLevel level, string text, Component? context)
        {
            // A level that has no match here is logged as Error, so LogsSeverity can't drop it.
            var logLevel = level switch
            {
                EngineLogLevel.Debug => LogLevel.Debug,
                EngineLogLevel.Info => LogLevel.Info,
                EngineLogLevel.Warning => LogLevel.Warning,
                _ => LogLevel.Error,
            };
            // The class takes the place of the file and the object's name that of the member,
            // giving "[Door.Gate]" where the formatter shows places. Empty texts make it leave the
            // place out.
            var (type, name) = context.IsGone() ? ("", "") : (context.GetType().Name, context.SceneObject.Name);
            Record(logLevel, text, false, null, null, null, type, name, 0);
        }

        public void WriteException(Exception exception) => Record(LogLevel.Error, null, false, exception, null, null, "", "", 0);

        /// <summary>
        /// The flush goes first, so waiting records are handed over before the platform's former
        /// target closes.
        /// </summary>
        public void Close()
        {
            Flush();
            DefaultEngineLogHandler?.Close();
        }
    }
}
