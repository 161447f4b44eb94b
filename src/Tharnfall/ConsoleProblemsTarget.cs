using VX.Logs.Infrastructure;

namespace Tharnfall;

/// <summary>Shows warnings and errors on the terminal, while everything goes into the log file.</summary>
/// <param name="alsoShows">Lines with this text in them are shown as well, whatever their level.</param>
public sealed class ConsoleProblemsTarget(string alsoShows) : ILogTarget
{
    /// <summary>Many clients in one process would say too much.</summary>
    public bool ShowsProblemsOnly { get; set; }

    public void Log(LogInfo logInfo)
    {
        if (logInfo.LogLevel >= LogLevel.Warning) Console.Error.WriteLine(logInfo);
        else if (!ShowsProblemsOnly && logInfo.Message?.Contains(alsoShows, StringComparison.Ordinal) == true)
            Console.WriteLine(logInfo.Message);
    }

    public void Log(List<LogInfo> logInfos) => logInfos.ForEach(Log);
}
