/*
 * Translates between the log manager's levels and the entry types of log views; what has no
 * counterpart falls to a default.
 */
using VX.Logs.Infrastructure;

namespace VX.Logs.Engine;

/// <summary>The kinds of entries as log views number them.</summary>
public enum EngineLogType
{
    Error = 0,
    Assert = 1,
    Warning = 2,
    Log = 3,
    Exception = 4,
}

public static class EngineLogTypeHelper
{
    public static EngineLogType GetEngineLogType(LogLevel logLevel) => logLevel switch
    {
        LogLevel.Warning => EngineLogType.Warning,
        LogLevel.Error => EngineLogType.Error,
        _ => EngineLogType.Log,
    };

    /// <summary>
    /// Assert and Exception both become Error, so translating them there and back yields Error.
    /// </summary>
    public static LogLevel GetLogManagerLogLevel(EngineLogType logType) => logType switch
    {
        EngineLogType.Warning => LogLevel.Warning,
        EngineLogType.Log => LogLevel.Info,
        _ => LogLevel.Error,
    };
}
