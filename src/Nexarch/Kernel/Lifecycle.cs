using System.Diagnostics;
using Nexarch.Common.Logging;

namespace Nexarch.Common;

/// <summary>Follows one operation from begin to end and logs its steps with the time since the first; any thread may add one.</summary>
public sealed class Lifecycle(ILog log, LogEntry logEntry)
{
    private readonly List<Step> _steps = [];
    private Stopwatch? _sw;

    public readonly ILog Log = log;
    public readonly LogEntry LogEntry = logEntry;

    public void Begin()
    {
        RegisterStep("Begin");
        if (Log.IsDebugEnabled) Log.Debug($"Begin ({LogEntry})");
    }

    public void RegisterStep(string description) => RegisterStep(description, default);

    public void RegisterStep(string description, Option<LogLevel> writeToLog)
    {
        lock (_steps)
        {
            if (_sw is null)
            {
                _sw = Stopwatch.StartNew();
                _steps.Add(new Step(TimeSpan.Zero, description));
                return;
            }

            _steps.Add(new Step(_sw.Elapsed, description));
        }

        if (writeToLog.TryGetValue(out var level)) LogCompanion.Message(Log, level, $"{description} ({LogEntry})");
    }

    public void End()
    {
        RegisterStep("End");
        _sw!.Stop();
        if (Log.IsDebugEnabled) Log.Debug($"End ({LogEntry.And("elapsed_total", _sw.Elapsed)})");
    }

    public void Error(Exception exception)
    {
        RegisterStep("Error");
        Log.Error("Error", exception);
    }

    /// <summary>One stage of an operation, to be read in a debugger or a dump.</summary>
    public sealed record Step(TimeSpan TimeFromFirstStep, string Description);
}
