namespace Velockets.DebugTools;

/// <summary>Where the library reports what went wrong; a program passes an adapter to its own log.</summary>
public interface ILogger
{
    void Info(string message);

    void Warning(string message);

    void Error(string message);

    void Exception(Exception exception);
}

/// <summary>Discards everything.</summary>
public sealed class LoggerStub : ILogger
{
    public void Info(string message)
    {
    }

    public void Warning(string message)
    {
    }

    public void Error(string message)
    {
    }

    public void Exception(Exception exception)
    {
    }
}
