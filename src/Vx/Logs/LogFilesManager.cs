using Engine;
using VX.Common.Extensions;
using VX.Common.Net;
using VX.Common.Utils;
using VX.Logs.DefaultImplementations;

namespace VX.Logs.Engine;

/// <summary>Names, finds, deletes and uploads the log files, of which each launch writes one.</summary>
public static class LogFilesManager
{
    /// <summary>Filled with the Unix time, so that the files of a product sort by age.</summary>
    public static readonly string LogFileNameFormat = Device.ProductName + "_{0}.log";

    public static readonly string FileNamePattern = string.Format(LogFileNameFormat, "*");

    public static TextFileTarget GetLogFilesTarget(string logsFolder) => new(logsFolder, NewFileName());

    /// <summary>The file of an earlier launch: 0 is the newest. None when there is no such file.</summary>
    public static string? GetLogFilePath(string logsFolder, int sessionOffset = 0)
    {
        var files = GetLastLogFiles(logsFolder);
        return files.ElementAtOrDefault(files.Length - 1 - sessionOffset);
    }

    public static void ClearLogFiles(string logFolder, int skipLastSessionsCount = 2)
    {
        foreach (var file in GetLastLogFiles(logFolder).SkipLast(skipLastSessionsCount))
        {
            File.Delete(file);
        }
    }

    /// <summary>Oldest first.</summary>
    public static string[] GetLastLogFiles(string folder)
    {
        var files = Directory.GetFiles(folder, FileNamePattern);
        Array.Sort(files, StringComparer.Ordinal);
        return files;
    }

    /// <summary>Posts a log file as a form; none when the file is missing.</summary>
    public static NetClient? UploadLogFile(
        string url,
        string filePath,
        string? projectName,
        string? profileName,
        string? profileID,
        Action<NetClient>? onSuccessful = null,
        Action<NetClient>? onError = null,
        Action<NetClient>? onProgress = null)
    {
        if (FileTools.ReadAllBytes(filePath) is not { } bytes)
        {
            return null;
        }

        var fileName = Path.GetRandomFileName() + Path.GetExtension(filePath);
        return UploadLogFile(url, bytes, fileName, projectName, profileName, profileID, onSuccessful, onError, onProgress);
    }

    public static NetClient UploadLogFile(
        string url,
        byte[] bytes,
        string fileName,
        string? projectName,
        string? profileName,
        string? profileID,
        Action<NetClient>? onSuccessful = null,
        Action<NetClient>? onError = null,
        Action<NetClient>? onProgress = null)
    {
        var form = new WebForm();
        form.AddField("Project", projectName ?? "");
        form.AddField("ProfileName", profileName ?? "");
        form.AddField("ProfileID", profileID ?? "");
        form.AddFile("FileLog", bytes, fileName, "application/octet-stream");

        var client = new NetClient(url, form);
        client.OnProgress += onProgress;
        client.OnSuccessful += onSuccessful;
        client.OnError += onError;
        client.SendData();
        return client;
    }

    internal static string NewFileName() => string.Format(LogFileNameFormat, DateTimeExtensions.GetUnixTimeStamp());
}
