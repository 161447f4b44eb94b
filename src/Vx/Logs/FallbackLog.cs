/*
 * Writes text to the handler kept in LogManager.DefaultEngineLogHandler, or, while there is none,
 * to EngineLog by the method for its level.
 */
using Engine;
using VX.Logs.Engine;

namespace VX.Logs;

/// <summary>The platform's log as it was before the log manager took it over.</summary>
internal static class FallbackLog
{
    public static void Write(EngineLogLevel level, string text)
    {
        if (LogManager.DefaultEngineLogHandler is { } handler)
        {
            handler.Write(level, text);
            return;
        }

        switch (level)
        {
            case EngineLogLevel.Error:
                EngineLog.Error(text);
                break;
            case EngineLogLevel.Warning:
                EngineLog.Warning(text);
                break;
            default:
                EngineLog.Info(text);
                break;
        }
    }

    /// <summary>
    /// ToString gives the type, the message, inner exceptions and the stack trace, so all of it
    /// lands in one error entry.
    /// </summary>
    public static void Exception(Exception exception) => Write(EngineLogLevel.Error, exception.ToString());
}
