using Engine;
using VX.Logs.Infrastructure;

namespace VX.Logs.Engine;

/// <summary>Writes records into the platform's log, past the log manager, which would only bring them back.</summary>
public class EngineConsoleTarget : ILogTarget
{
    public void Log(List<LogInfo> logInfos)
    {
        foreach (var logInfo in logInfos) Log(logInfo);
    }

    public void Log(LogInfo logInfo)
    {
        var text = string.IsNullOrEmpty(logInfo.StackTrace) ? $"{logInfo}" : $"{logInfo}\n{ToEngineFormat(logInfo.StackTrace)}";
        var level = logInfo.LogLevel switch
        {
            LogLevel.Error => EngineLogLevel.Error,
            LogLevel.Warning => EngineLogLevel.Warning,
            _ => EngineLogLevel.Info,
        };

        FallbackLog.Write(level, text);
    }

    /// <summary>The stack trace as the log shows it.</summary>
    public virtual string ToEngineFormat(string stackTrace) => stackTrace;
}
