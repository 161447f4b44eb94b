using System.Runtime.CompilerServices;
using Engine;

namespace Tharn.Common.Logger;

/// <summary>The log of client and server, from any thread. On a server it also counts warnings and errors for the telemetry.</summary>
/// <remarks>Every line knows the place in the code that it comes from; callers leave that to the compiler.</remarks>
public static class Log
{
    private static readonly Lock _lock = new();
    private static readonly EngineConsoleLogger _logger = new();
    private static Counters? _counters;
    private static RepeatedLines? _limit;

    public static ICrashReporter? CrashReporter { get; set; }

    public static GameServerDamageLogProvider? DamageLogProvider { get; set; }

    public static string? ProfileId { get; set; }

    public static string? GameId { get; set; }

    public static string? PlayerName { get; set; }

    public static string? Build { get; set; }

    /// <summary>The host of the game server that the client plays on.</summary>
    public static string? GameServerAddress { get; set; }

    /// <summary>Lets <see cref="DebugNetwork"/> through.</summary>
    public static bool NetworkDebugging { get; set; }

    public static void Debug(string message, [CallerFilePath] string place = "", [CallerLineNumber] int line = 0)
    {
        if (IsDue(place, line, null, out var more)) _logger.Debug(message + more);
    }

    public static void Info(string message, [CallerFilePath] string place = "", [CallerLineNumber] int line = 0)
    {
        if (IsDue(place, line, null, out var more)) _logger.Info(message + more);
    }

    /// <summary>What failed and is tried again, known by its exception: each match asks an absent backend again and again.</summary>
    public static void Info(
        string message, Exception exception, [CallerFilePath] string place = "", [CallerLineNumber] int line = 0)
    {
        if (IsDue(place, line, Describe(exception), out var more)) _logger.Info($"{message} {exception}{more}");
    }

    public static void Warning(string message, [CallerFilePath] string place = "", [CallerLineNumber] int line = 0)
    {
        IncrementWarningsCount();
        if (IsDue(place, line, message, out var more)) _logger.Warning(message + more);
    }

    public static void Error(string message, [CallerFilePath] string place = "", [CallerLineNumber] int line = 0)
    {
        IncrementErrorsCount();
        if (IsDue(place, line, message, out var more)) _logger.Error(message + more);
    }

    public static void Error(Exception exception, [CallerFilePath] string place = "", [CallerLineNumber] int line = 0) =>
        Error(exception.Message, place, line);

    /// <summary>The same trouble is known by its exception, whoever had it.</summary>
    public static void Error(
        string message, Exception exception, [CallerFilePath] string place = "", [CallerLineNumber] int line = 0)
    {
        IncrementErrorsCount();
        if (!IsDue(place, line, Describe(exception), out var more)) return;
        _logger.Error(message + more);
        Write(exception);
    }

    public static void Exception(Exception exception, [CallerFilePath] string place = "", [CallerLineNumber] int line = 0)
    {
        IncrementErrorsCount();
        if (!IsDue(place, line, Describe(exception), out var more)) return;
        if (more.Length > 0) _logger.Error(exception.GetType().Name + more);
        Write(exception);
    }

    public static void DebugNetwork(string message)
    {
        if (NetworkDebugging) _logger.Debug(message);
    }

    public static void Fail(string message, bool isError, [CallerFilePath] string place = "", [CallerLineNumber] int line = 0)
    {
        if (isError) Error(message, place, line);
        else Warning(message, place, line);
    }

    /// <summary>From now on what comes again and again is only counted, as <see cref="RepeatedLines"/> does.</summary>
    /// <param name="time">Null to write everything again.</param>
    public static void LimitLines(TimeProvider? time) => _limit = time is null ? null : new RepeatedLines(time);

    /// <summary>From now on warnings and errors are counted, at the clock's unscaled time.</summary>
    public static void InitializeCounters(ITime time, IEventCounter? warningsCounter, IEventCounter? errorsCounter) =>
        _counters = new Counters(time, warningsCounter, errorsCounter);

    public static void IncrementWarningsCount()
    {
        if (_counters is { Warnings: { } warnings } counters) warnings.Add(counters.Time.UnscaledTime);
    }

    public static void IncrementErrorsCount()
    {
        if (_counters is { Errors: { } errors } counters) errors.Add(counters.Time.UnscaledTime);
    }

    public static void UploadLog(int logSession) => _logger.UploadLog(logSession, PlayerName, Build, ProfileId);

    public static void UploadGameServerLog() => _logger.UploadGameServerLog(GameServerAddress, PlayerName, Build, ProfileId);

    public static void DownloadGameServerDamageLog(Action<string> response) =>
        _logger.DownloadGameServerDamageLog(response, GameServerAddress, GameId);

    public static void UpdateGameDamageLog() => DamageLogProvider?.Update();

    /// <summary>Once, when the program ends.</summary>
    public static void Dispose()
    {
        lock (_lock)
        {
            _logger.Dispose();
        }
    }

    /// <param name="trouble">What makes it the same as another one; null for news.</param>
    /// <param name="more">To be added to the line.</param>
    private static bool IsDue(string place, int line, string? trouble, out string more)
    {
        var hidden = 0;
        var isDue = _limit?.IsDue(place, line, trouble, out hidden) ?? true;
        more = hidden > 0 ? $" (and {hidden} more since this was last said)" : "";
        return isDue;
    }

    private static string Describe(Exception exception) => $"{exception.GetType()} {exception.Message}";

    private static void Write(Exception exception)
    {
        _logger.Exception(exception);
        try
        {
            CrashReporter?.RecordCustomException(exception.GetType().Name, exception.Message, exception.StackTrace);
        }
        catch (Exception)
        {
            // A report that fails must not hide what it was about.
            _logger.Exception(exception);
        }
    }

    private sealed record Counters(ITime Time, IEventCounter? Warnings, IEventCounter? Errors);
}
