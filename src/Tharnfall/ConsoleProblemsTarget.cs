using VX.Logs.Infrastructure;

namespace Tharnfall;

/// <summary>Shows warnings and errors on the terminal, while everything goes into the log file.</summary>
public sealed class ConsoleProblemsTarget : ILogTarget
{
    public void Log(LogInfo logInfo)
    {
        if (logInfo.LogLevel >= LogLevel.Warning) Console.Error.WriteLine(logInfo);
    }

    public void Log(List<LogInfo> logInfos) => logInfos.ForEach(Log);
}
