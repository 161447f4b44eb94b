namespace Nexarch.Common.Logging;

/// <summary>Asks the installed factory for a log. Who keeps one keeps a <see cref="LastingLog"/>.</summary>
public static class LogManager
{
    public static ILogFactory? Factory { get; internal set; }

    public static ILog Create(string logName) => Factory?.Create(logName) ?? NullLog.Instance;

    public static ILog Create<T>() => Create(typeof(T).FullName ?? typeof(T).Name);
}

/// <summary>Installs the process-wide log factory; a program does so before it builds anything that logs.</summary>
public static class LogSetup
{
    public static void SetLogFactory(ILogFactory factory) => LogManager.Factory = Ensure.NotNull(factory, nameof(factory));
}

/// <summary>Writes to a log at a level that is known only at run time.</summary>
public static class LogCompanion
{
    public static void Message(ILog log, LogLevel level, string message)
    {
        switch (level)
        {
            case LogLevel.Debug when log.IsDebugEnabled:
                log.Debug(message);
                break;
            case LogLevel.Info when log.IsInfoEnabled:
                log.Info(message);
                break;
            case LogLevel.Warning:
                log.Warn(message);
                break;
            case LogLevel.Error:
                log.Error(message);
                break;
        }
    }
}
