/*
 * Filters messages by a switch and a threshold of its own, then passes them with a fixed tag to
 * LogManager.Record, where the manager's settings are tested again. Instances come from the static
 * factory methods, which differ only in how they derive the tag. An instance holds no logger, so
 * it can be made before LogManager.Initialize; what it logs until then is dropped.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;
using VX.Logs.Infrastructure;

namespace VX.Logs.Engine;

/// <summary>A small logger for one class or object, which puts a tag before its messages.</summary>
public sealed class TaggedLogManager
{
    /// <summary>
    /// Replaces only a null tag. An empty one is kept, and BuildResultString then prints no
    /// brackets for it.
    /// </summary>
    private const string NoTag = "NULL";

    private readonly string _tag;
    /// <summary>
    /// A copy from the moment of creation. Switching the manager off later still silences this
    /// logger, through Record, but one that was made while the manager was off stays off until
    /// Disabled is set to false.
    /// </summary>
    private bool _disabled = LogManager.Disabled;
    /// <summary>
    /// Copied likewise: if the manager goes from Warning down to Debug later, this logger stays at
    /// Warning until its own LogsSeverity is set.
    /// </summary>
    private LogLevel _logsSeverity = LogManager.LogsSeverity;

    private TaggedLogManager(string? tag) => _tag = tag ?? NoTag;

    /// <summary>Can't be switched on while the manager is off.</summary>
    public bool Disabled
    {
        get => _disabled;
        // Setting false while the manager is off stores true, which remains after the manager is
        // switched on again.
        set => _disabled = value || LogManager.Disabled;
    }

    /// <summary>Can't go below the manager's.</summary>
    public LogLevel LogsSeverity
    {
        get => _logsSeverity;
        // Keeps the higher of the two: with the manager at Warning, Debug becomes Warning and
        // Error stays Error. The comparison is made at the time of setting only.
        set => _logsSeverity = value > LogManager.LogsSeverity ? value : LogManager.LogsSeverity;
    }

    public static TaggedLogManager WithTag(string? tag) => new(tag);

    public static TaggedLogManager ForType<T>() => ForType(typeof(T));

    /// <summary>
    /// Uses the short name, without namespace, so classes of the same name in different namespaces
    /// share a tag.
    /// </summary>
    public static TaggedLogManager ForType(Type? type) => new(type?.Name);

    /// <summary>
    /// Picked by the static type of the argument: a Type held in an object variable lands here and
    /// is tagged with the name of its runtime class, not of the type it describes.
    /// </summary>
    public static TaggedLogManager ForType(object? instance) => new(instance?.GetType().Name);

    /// <summary>
    /// A Door whose text is "Gate 7" gives "Door: Gate 7" with the type name and "Gate 7" without.
    /// The text is read once, so later changes of the object don't reach the tag.
    /// </summary>
    public static TaggedLogManager ForInstance(object? instance, bool addTypeName = false) =>
        new(addTypeName && instance != null ? $"{instance.GetType().Name}: {instance}" : instance?.ToString());

    /// <summary>
    /// The symbol is looked up in the project that makes the call. Caller details are captured here
    /// and handed down, since capturing them further in would name this class.
    /// </summary>
    [Conditional(LogManager.LOGS_DEBUG)]
    public void Debug(
        string? message, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Log(LogLevel.Debug, message, false, null, engineContext, file, member, line);

    [Conditional(LogManager.LOGS_DEBUG)]
    public void Debug(
        string? message, bool addStackTrace, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Log(LogLevel.Debug, message, addStackTrace, null, engineContext, file, member, line);

    [Conditional(LogManager.LOGS_INFO)]
    public void Info(
        string? message, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Log(LogLevel.Info, message, false, null, engineContext, file, member, line);

    [Conditional(LogManager.LOGS_INFO)]
    public void Info(
        string? message, bool addStackTrace, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Log(LogLevel.Info, message, addStackTrace, null, engineContext, file, member, line);

    [Conditional(LogManager.LOGS_WARNING)]
    public void Warning(
        string? message, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Log(LogLevel.Warning, message, false, null, engineContext, file, member, line);

    [Conditional(LogManager.LOGS_WARNING)]
    public void Warning(
        string? message, bool addStackTrace, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Log(LogLevel.Warning, message, addStackTrace, null, engineContext, file, member, line);

    [Conditional(LogManager.LOGS_ERROR)]
    public void Error(
        string? message, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Log(LogLevel.Error, message, false, null, engineContext, file, member, line);

    [Conditional(LogManager.LOGS_ERROR)]
    public void Error(
        string? message, bool addStackTrace, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Log(LogLevel.Error, message, addStackTrace, null, engineContext, file, member, line);

    /// <summary>
    /// The null message lets Record use the exception's text alone.
    /// </summary>
    [Conditional(LogManager.LOGS_ERROR)]
    public void Error(
        Exception exception, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Log(LogLevel.Error, null, false, exception, engineContext, file, member, line);

    [Conditional(LogManager.LOGS_ERROR)]
    public void Error(
        string? message, Exception exception, object? engineContext = null,
        [CallerFilePath] string file = "", [CallerMemberName] string member = "", [CallerLineNumber] int line = 0) =>
        Log(LogLevel.Error, message, false, exception, engineContext, file, member, line);

    /// <summary>
    /// Goes to Record and not to LogManager's public level methods, because those take no tag.
    /// </summary>
    private void Log(
        LogLevel level,
        string? message,
        bool addStackTrace,
        Exception? exception,
        object? engineContext,
        string file,
        string member,
        int line)
    {
        if (!_disabled && level >= _logsSeverity)
            LogManager.Record(level, message, addStackTrace, exception, _tag, engineContext, file, member, line);
    }
}
