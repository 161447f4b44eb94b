using Engine;
using VX.Logs.Infrastructure;

namespace VX.Logs.Engine;

/// <summary>Writes records into the platform's log.</summary>
public class EngineConsoleTarget : ILogTarget
{
    public void Log(List<LogInfo> logInfos)
    {
        foreach (var logInfo in logInfos)
        {
            Log(logInfo);
        }
    }

    public void Log(LogInfo logInfo)
    {
        var text = string.IsNullOrEmpty(logInfo.StackTrace) ? $"{logInfo}" : $"{logInfo}\n{ToEngineFormat(logInfo.StackTrace)}";
        switch (logInfo.LogLevel)
        {
            case LogLevel.Error:
                EngineLog.Error(text);
                break;
            case LogLevel.Warning:
                EngineLog.Warning(text);
                break;
            default:
                EngineLog.Info(text);
                break;
        }
    }

    /// <summary>The stack trace as the log shows it.</summary>
    public virtual string ToEngineFormat(string stackTrace) => stackTrace;
}
