using Engine;

namespace Tharn.Common.Logger;

/// <summary>Writes into the platform's log. Nothing is uploaded or downloaded from here.</summary>
public sealed class EngineConsoleLogger : ILogger, IDisposable
{
    public void Debug(string message) => EngineLog.Debug(message);

    public void Info(string message) => EngineLog.Info(message);

    public void Warning(string message) => EngineLog.Warning(message);

    public void Error(string message) => EngineLog.Error(message);

    public void Exception(Exception exception) => EngineLog.WriteException(exception);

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
