using Engine;

namespace Tharn.Common.Logger;

/// <summary>The log of client and server, from any thread. On a server it also counts warnings and errors for the telemetry.</summary>
public static class Log
{
    private static readonly Lock _lock = new();
    private static readonly EngineConsoleLogger _logger = new();
    private static Counters? _counters;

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
        _logger.Warning(message);
    }

    public static void Error(string message)
    {
        IncrementErrorsCount();
        _logger.Error(message);
    }

    public static void Error(Exception exception) => Error(exception.Message);

    public static void Exception(Exception exception)
    {
        IncrementErrorsCount();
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

    private sealed record Counters(ITime Time, IEventCounter? Warnings, IEventCounter? Errors);
}
