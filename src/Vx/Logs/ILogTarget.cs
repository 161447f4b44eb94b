namespace VX.Logs.Infrastructure;

/// <summary>Receives log records: a file, the platform's log, a list on the screen.</summary>
public interface ILogTarget
{
    /// <summary>A batch, oldest first.</summary>
    void Log(List<LogInfo> logInfos);

    void Log(LogInfo logInfo);
}
