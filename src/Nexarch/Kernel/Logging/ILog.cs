namespace Nexarch.Common.Logging;

/// <summary>How much a message matters.</summary>
public enum LogLevel
{
    Debug = 0,
    Info = 1,
    Warning = 2,
    Error = 3,
}

/// <summary>A log of one name. Callbacks of futures write to it from any thread.</summary>
public interface ILog
{
    bool IsDebugEnabled { get; }

    bool IsInfoEnabled { get; }

    void Debug(string message);

    void Info(string message);

    void Warn(string message);

    void Error(string message);

    void Error(string message, Exception exception);
}

/// <summary>Makes the logs of the framework; a program installs its own with <see cref="LogSetup"/>.</summary>
public interface ILogFactory
{
    ILog Create(string name);
}

/// <summary>The silent log that everybody gets while no factory is installed.</summary>
public sealed class NullLog : ILog
{
    public static readonly NullLog Instance = new();

    private NullLog()
    {
    }

    public bool IsDebugEnabled => false;

    public bool IsInfoEnabled => false;

    public void Debug(string message)
    {
    }

    public void Info(string message)
    {
    }

    public void Warn(string message)
    {
    }

    public void Error(string message)
    {
    }

    public void Error(string message, Exception exception)
    {
    }
}
