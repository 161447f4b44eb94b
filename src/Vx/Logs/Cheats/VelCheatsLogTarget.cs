using VX.Logs.Engine;
using VX.Logs.Infrastructure;

namespace VelCheats.Log;

/// <summary>Keeps records for the log view in the developer tools.</summary>
public class VelCheatsLogTarget : ILogTarget, ILogProvider
{
    private readonly List<LogEntry> _entries = [];

    /// <summary>Raised on the thread that logged.</summary>
    public virtual event Action? Changed;

    /// <summary>As they are now, oldest first.</summary>
    public virtual IReadOnlyList<LogEntry> LogEntries
    {
        get
        {
            lock (_entries)
            {
                return [.. _entries];
            }
        }
    }

    public virtual void Log(List<LogInfo> logInfos)
    {
        lock (_entries)
        {
            foreach (var info in logInfos)
                _entries.Add(new LogEntry(EngineLogTypeHelper.GetEngineLogType(info.LogLevel), info.Message ?? "", info.StackTrace));
        }

        Changed?.Invoke();
    }

    public virtual void Log(LogInfo logInfo) => Log([logInfo]);

    public virtual void Clear()
    {
        Terminate();
        Changed?.Invoke();
    }

    public virtual void Terminate()
    {
        lock (_entries)
        {
            _entries.Clear();
        }
    }
}
