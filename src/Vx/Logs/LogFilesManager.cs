using System.ComponentModel;
using System.Diagnostics;
using Engine;
using VX.Common.Extensions;
using VX.Common.Net;
using VX.Common.Utils;
using VX.Logs.DefaultImplementations;

namespace VX.Logs.Engine;

/// <summary>Names, finds, deletes and uploads the log files, of which each launch writes one.</summary>
public static class LogFilesManager
{
    /// <summary>
    /// Filled with the Unix time, so that the files of a product sort by age, and the id of the process, so that two never share one.
    /// </summary>
    public static readonly string LogFileNameFormat = Device.ProductName + "_{0}.log";

    public static readonly string FileNamePattern = string.Format(LogFileNameFormat, "*");

    public static TextFileTarget GetLogFilesTarget(string logsFolder) => new(logsFolder, NewFileName());

    /// <summary>The file of an earlier launch: 0 is the newest. None when there is no such file.</summary>
    public static string? GetLogFilePath(string logsFolder, int sessionOffset = 0)
    {
        var files = GetLastLogFiles(logsFolder);
        return files.ElementAtOrDefault(files.Length - 1 - sessionOffset);
    }

    /// <summary>Deletes all but the newest, those that a running process still writes, and those that this one may not delete.</summary>
    public static void ClearLogFiles(string logFolder, int skipLastSessionsCount = 2)
    {
        foreach (var file in GetLastLogFiles(logFolder).SkipLast(skipLastSessionsCount).Where(file => !IsWritten(file)))
        {
            try
            {
                File.Delete(file);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                // Another user's, who has started the program here before.
            }
        }
    }

    /// <summary>Oldest first. Another user's folder has none for this one.</summary>
    public static string[] GetLastLogFiles(string folder)
    {
        var files = Directory.GetFiles(folder, FileNamePattern, new EnumerationOptions());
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
        if (FileTools.ReadAllBytes(filePath) is not { } bytes) return null;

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

    internal static string NewFileName() =>
        string.Format(LogFileNameFormat, $"{DateTimeExtensions.GetUnixTimeStamp()}_{Environment.ProcessId}");

    /// <summary>Whether the process that began the file still runs, and not only another one with the same id.</summary>
    private static bool IsWritten(string file)
    {
        var parts = Path.GetFileNameWithoutExtension(file).Split('_');
        if (parts.Length < 3 || !int.TryParse(parts[^1], out var processId) || !long.TryParse(parts[^2], out var began)) return false;

        try
        {
            using var process = Process.GetProcessById(processId);
            return new DateTimeOffset(process.StartTime).ToUnixTimeSeconds() <= began + 1;
        }
        catch (Exception exception) when (exception is ArgumentException or InvalidOperationException)
        {
            return false;
        }
        catch (Win32Exception)
        {
            // Somebody else's, and so alive.
            return true;
        }
    }
}
