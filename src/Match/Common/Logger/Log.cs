using System.Runtime.CompilerServices;
using Engine;

namespace Tharn.Common.Logger;

/// <summary>The log of client and server, from any thread. On a server it also counts warnings and errors for the telemetry.</summary>
/// <remarks>Every line knows the place in the code that it comes from; callers leave that to the compiler.</remarks>
public static class Log
{
    /// <summary>In a minute from one place, once lines are limited. As many players come to a full server.</summary>
    private const int MaxInfos = 600;
    private const int MaxOthers = 60;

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
        if (IsDue(place, line, MaxOthers, out var more)) _logger.Debug(message + more);
    }

    public static void Info(string message, [CallerFilePath] string place = "", [CallerLineNumber] int line = 0)
    {
        if (IsDue(place, line, MaxInfos, out var more)) _logger.Info(message + more);
    }

    public static void Warning(string message, [CallerFilePath] string place = "", [CallerLineNumber] int line = 0)
    {
        IncrementWarningsCount();
        if (IsDue(place, line, MaxOthers, out var more)) _logger.Warning(message + more);
    }

    public static void Error(string message, [CallerFilePath] string place = "", [CallerLineNumber] int line = 0)
    {
        IncrementErrorsCount();
        if (IsDue(place, line, MaxOthers, out var more)) _logger.Error(message + more);
    }

    public static void Error(Exception exception, [CallerFilePath] string place = "", [CallerLineNumber] int line = 0) =>
        Error(exception.Message, place, line);

    public static void Exception(Exception exception, [CallerFilePath] string place = "", [CallerLineNumber] int line = 0)
    {
        IncrementErrorsCount();

        // Many places catch whatever comes.
        var kind = exception.GetType().Name;
        if (!IsDue($"{place} {kind}", line, MaxOthers, out var more)) return;
        if (more.Length > 0) _logger.Error(kind + more);
        _logger.Exception(exception);
        try
        {
            CrashReporter?.RecordCustomException(kind, exception.Message, exception.StackTrace);
        }
        catch (Exception)
        {
            // A report that fails must not hide what it was about.
            _logger.Exception(exception);
        }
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

    /// <summary>
    /// For a process that serves strangers: from now on no place in the code says more in a minute than anybody would read. All is counted.
    /// </summary>
    /// <param name="time">Null to end it.</param>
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

    /// <param name="more">To be added to the line.</param>
    private static bool IsDue(string place, int line, int most, out string more)
    {
        var hidden = 0;
        var isDue = _limit?.IsDue((place, line), most, out hidden) ?? true;
        more = RepeatedLines.Describe(hidden);
        return isDue;
    }

    private sealed record Counters(ITime Time, IEventCounter? Warnings, IEventCounter? Errors);
}
