using Engine;

namespace Tharn.Common.Logger;

/// <summary>The log of client and server, from any thread. On a server it also counts warnings and errors for the telemetry.</summary>
public static class Log
{
    private static readonly Lock _lock = new();
    private static readonly EngineConsoleLogger _logger = new();
    private static Counters? _counters;
    private static RepeatedErrors? _repeated;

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

    public static void Debug(string message) => _logger.Debug(message);

    public static void Info(string message) => _logger.Info(message);

    public static void Warning(string message)
    {
        IncrementWarningsCount();
        if (IsDue($"Warning {message}", out var more)) _logger.Warning(message + more);
    }

    public static void Error(string message)
    {
        IncrementErrorsCount();
        if (IsDue($"Error {message}", out var more)) _logger.Error(message + more);
    }

    public static void Error(Exception exception) => Error(exception.Message);

    /// <summary>The same trouble is known by its exception, whoever had it.</summary>
    public static void Error(string message, Exception exception)
    {
        IncrementErrorsCount();
        if (!IsDue($"{exception.GetType()} {exception.Message}", out var more)) return;
        _logger.Error(message + more);
        Write(exception);
    }

    public static void Exception(Exception exception)
    {
        IncrementErrorsCount();
        if (IsDue($"{exception.GetType()} {exception.Message}", out _)) Write(exception);
    }

    public static void DebugNetwork(string message)
    {
        if (NetworkDebugging) _logger.Debug(message);
    }

    public static void Fail(string message, bool isError)
    {
        if (isError) Error(message);
        else Warning(message);
    }

    /// <summary>From now on warnings and errors are counted, at the clock's unscaled time.</summary>
    public static void InitializeCounters(ITime time, IEventCounter? warningsCounter, IEventCounter? errorsCounter) =>
        _counters = new Counters(time, warningsCounter, errorsCounter);

    /// <summary>From now on the same trouble is written once a minute, with how often it came. All of it is counted.</summary>
    /// <param name="time">Null to write everything again.</param>
    public static void SayTroubleOnce(TimeProvider? time) => _repeated = time is null ? null : new(time);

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

    private static bool IsDue(string trouble, out string more)
    {
        more = "";
        if (_repeated is not { } repeated) return true;
        if (!repeated.IsDue(trouble, out var hidden)) return false;
        if (hidden > 0) more = $" (and {hidden} more since this was last said)";
        return true;
    }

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
