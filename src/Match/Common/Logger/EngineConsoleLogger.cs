namespace Tharn.Common.Logger;

/// <summary>Writes into the platform's log. Nothing is uploaded or downloaded from here.</summary>
public sealed class EngineConsoleLogger : ILogger, IDisposable
{
    public void Debug(string message) => Console.Out.WriteLine(message);

    public void Info(string message) => Console.Out.WriteLine(message);

    public void Warning(string message) => Console.Error.WriteLine(message);

    public void Error(string message) => Console.Error.WriteLine(message);

    public void Exception(Exception exception) => Console.Error.WriteLine(exception);

    public void UploadLog(int logSession, string? playerName, string? build, string? profileId)
    {
    }

    public void UploadGameServerLog(string? hostName, string? playerName, string? build, string? profileId)
    {
    }

    public void DownloadGameServerDamageLog(Action<string> response, string? hostName, string? gameId)
    {
    }

    public void Dispose()
    {
    }
}
