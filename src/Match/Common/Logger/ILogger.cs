namespace Tharn.Common.Logger;

/// <summary>Where <see cref="Log"/> writes; called from every thread.</summary>
public interface ILogger
{
    void Debug(string message);

    void Info(string message);

    void Warning(string message);

    void Error(string message);

    void Exception(Exception exception);

    void UploadLog(int logSession, string? playerName, string? build, string? profileId);

    void UploadGameServerLog(string? hostName, string? playerName, string? build, string? profileId);

    /// <summary>Asks a game server for the damage of a match and hands on its answer.</summary>
    void DownloadGameServerDamageLog(Action<string> response, string? hostName, string? gameId);
}
